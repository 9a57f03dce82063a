#pragma once

#include <QObject>
#include <QString>
#include <QStringList>
#include <QVariantMap>

//! Tells whoever shows translated texts that another language was chosen.
class LanguageChange : public QObject {
    Q_OBJECT

public:
    static LanguageChange& instance();

signals:
    void happened();
};

//! The app's texts in its languages. Tables are the files assets/localization/<table>.json:
//! { "<entry>": ["<Persian>", "<English>"], ... }. Index 0 is Persian, 1 English.
class VelkLocalization {
public:
    //! Selects a language and remembers the choice on the app root.
    void SetLanguage(int index);
    static void SetDefaultLanguage(int index);
    //! Makes the languages the options of a DropDown, with the selected one chosen.
    void SetLocalizations(QObject* dropdown) const;
    //! The entry's text in the selected language; where that is missing, the Persian one, else "".
    QString TranslateText(const QString& tabelName, const QString& entityText) const;
    static QString Translate(const QString& tabelName, const QString& entityText);

    //! All entries of a table.
    static QVariantMap texts(const QString& tabelName);

    static QStringList locales();
    static int selectedLocale();
};
