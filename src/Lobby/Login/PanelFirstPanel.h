#pragma once

#include "UI/Panels/PanelBase.h"

//! The two ways in: a one-time code, or as a guest.
class PanelFirstPanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT

public:
    using PanelBase::PanelBase;
    Q_INVOKABLE void ShowOtpPanel();
    Q_INVOKABLE void ShowGuestPanel();
    Q_INVOKABLE void ExitButtonClick();
    //! Back to the menu, as the user of before.
    Q_INVOKABLE void ShowMainMenu();
    Q_INVOKABLE void SetLanguage2English();
    Q_INVOKABLE void SetLanguage2Persian();

protected:
    void onStarted() override;
};

//! What the app does with the user's data. Its text is the view's.
class PanelPrivacyAndSecurity : public PanelBase {
    Q_OBJECT
    QML_ELEMENT

public:
    using PanelBase::PanelBase;
    bool AllowHardwareBack() const override { return true; }
    void BackButtonClick() override;
};
