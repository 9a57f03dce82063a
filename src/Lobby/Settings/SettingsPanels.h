#pragma once

#include "UI/Panels/PanelBase.h"

#include <QCoro/QCoroTask>

//! The settings' first page: the version, and the ways to the others.
class PanelSettingApplication : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString version READ version CONSTANT)

public:
    using PanelBase::PanelBase;
    Q_INVOKABLE void ShowPanelSound();
    Q_INVOKABLE void ShowPanelLanguage();
    Q_INVOKABLE void ShowPanelHelp();
    Q_INVOKABLE void ShowPrivacyAndSecurity();
    static QString version();
    bool AllowHardwareBack() const override { return true; }
};

//! Asks for the signed-in user's record anew each time it is shown. Back leads to the settings.
class UserSettingsPanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the base of the pages that show the user's settings")

public:
    using PanelBase::PanelBase;
    void BackButtonClick() override;
    bool AllowHardwareBack() const override { return true; }

protected:
    void onShown() override;
    virtual void showUser() {}
    //! Whether the page shows what is not saved yet.
    virtual bool isEdited() const { return false; }

private:
    QCoro::Task<> readUser();
};

//! The switches for music and sounds.
class PanelSoundSetting : public UserSettingsPanel {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool music MEMBER music NOTIFY changed)
    Q_PROPERTY(bool soundEffect MEMBER soundEffect NOTIFY changed)

public:
    using UserSettingsPanel::UserSettingsPanel;
    void InitPanel(UiManager* manager) override;
    //! Puts the switches into force, here and at the server.
    Q_INVOKABLE void SaveDate();

    bool music = true, soundEffect = true;

signals:
    void changed();

protected:
    void showUser() override;
    bool isEdited() const override;
};

//! The app's language.
class PanelLanguageSetting : public UserSettingsPanel {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QStringList locales READ locales CONSTANT)
    Q_PROPERTY(int selectedLocale READ selectedLocale NOTIFY localeChanged)

public:
    using UserSettingsPanel::UserSettingsPanel;
    Q_INVOKABLE void LocaleSelected(int index);
    static QStringList locales();
    static int selectedLocale();

    int indexSelectedLanguage = -1; //!< the last one that was chosen here

signals:
    void localeChanged();
};
