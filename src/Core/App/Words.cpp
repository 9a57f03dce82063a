#include "Core/App/Words.h"

#include "Core/App/VelkLocalization.h"

Words::Words(QObject* parent) : QObject(parent) {
    connect(&LanguageChange::instance(), &LanguageChange::happened, this, &Words::read);
    read();
}

void Words::read() {
    m_menu = VelkLocalization::texts(QStringLiteral("Menu"));
    emit changed();
}
