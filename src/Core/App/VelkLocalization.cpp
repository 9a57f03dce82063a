/*
 * Looks up texts in JSON tables from the app's resources, in one selected language that the whole
 * process shares. A table is read on first use and then kept with all its languages. The language
 * is applied at each lookup, so a switch needs no reload, but whoever shows texts has to ask again
 * when LanguageChange fires.
 */
#include "Core/App/VelkLocalization.h"

#include "Core/App/VelkManager.h"

#include <QFile>
#include <QHash>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

static int s_selected = 0;

LanguageChange& LanguageChange::instance() {
    static LanguageChange change;
    return change;
}

QStringList VelkLocalization::locales() { return {"فارسی", "English"}; }
int VelkLocalization::selectedLocale() { return s_selected; }

void VelkLocalization::SetLanguage(int index) { SetDefaultLanguage(index); }

void VelkLocalization::SetDefaultLanguage(int index) {
    Q_ASSERT(index >= 0 && index < locales().size());
    if (VelkManager* root = VelkManager::Instance()) root->SelectedLanguageByUser = index;
    // The new index is stored before the signal goes out, so listeners already get the new texts.
    // Choosing the same language again emits nothing.
    if (std::exchange(s_selected, index) != index) emit LanguageChange::instance().happened();
}

void VelkLocalization::SetLocalizations(QObject* dropdown) const {
    const int selected = s_selected; // whoever listens to the drop-down may choose meanwhile
    dropdown->setProperty("options", locales());
    dropdown->setProperty("currentIndex", selected);
}

// The reference points into the hash, so use it only until another table is loaded.
static const QJsonObject& table(const QString& name) {
    static QHash<QString, QJsonObject> loaded;
    const auto found = loaded.constFind(name);
    if (found != loaded.constEnd()) return *found;
    QFile file(":/assets/localization/" + name + ".json");
    QJsonObject entries;
    // A file that cannot be opened leaves an empty table, which is kept too: it is not tried
    // again.
    if (file.open(QIODevice::ReadOnly)) entries = QJsonDocument::fromJson(file.readAll()).object();
    return *loaded.insert(name, entries);
}

static QString chosen(const QJsonValue& entry) {
    const QJsonArray texts = entry.toArray();
    // With index 1, ["a", "b"] gives "b" and ["a"] gives "a"; an unknown entry acts as an empty
    // array and gives "".
    const QString text = texts.at(s_selected).toString();
    return text.isEmpty() ? texts.at(0).toString() : text;
}

QString VelkLocalization::Translate(const QString& tabelName, const QString& entityText) {
    return chosen(table(tabelName).value(entityText));
}

QVariantMap VelkLocalization::texts(const QString& tabelName) {
    const QJsonObject& entries = table(tabelName);
    QVariantMap texts;
    for (auto entry = entries.begin(); entry != entries.end(); ++entry)
        texts.insert(entry.key(), chosen(entry.value()));
    return texts;
}

QString VelkLocalization::TranslateText(const QString& tabelName, const QString& entityText) const {
    return Translate(tabelName, entityText);
}
