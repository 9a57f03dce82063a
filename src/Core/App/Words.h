#pragma once

#include <QObject>
#include <QVariantMap>
#include <QtQml/qqmlregistration.h>

//! The texts of pages that follow the chosen language, by their entries: `text: Words.menu.shop`.
class Words : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    //! The main menu and the settings.
    Q_PROPERTY(QVariantMap menu READ menu NOTIFY changed)

public:
    explicit Words(QObject* parent = nullptr);
    const QVariantMap& menu() const { return m_menu; }

signals:
    void changed();

private:
    void read();

    QVariantMap m_menu;
};
