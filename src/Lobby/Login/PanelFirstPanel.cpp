/*
 * Handles the first sign-in panel's buttons and the privacy panel's back button. Choosing a way in
 * or a language logs an event, then switches the panel or sets the language. Return targets come
 * from SignInPanel::wayBack, so they depend on whether the game list is there yet.
 */
#include "Lobby/Login/PanelFirstPanel.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkLocalization.h"
#include "Core/Device/AppDevice.h"
#include "Lobby/Login/SignInPanel.h"
#include "UI/Panels/UiManager.h"

static void tellStart(const char* name) {
    AnalyticsManager::LogEvent(QString("SocialNetwork:PanelFirst:") + name);
}

void PanelFirstPanel::onStarted() { AnalyticsManager::LogEvent("VelkGameStart"); }

void PanelFirstPanel::ShowOtpPanel() {
    tellStart("BtnRegister");
    uiManager->ShowPanel(PanelType::PanelGetOtpCode12);
}

void PanelFirstPanel::ShowGuestPanel() {
    tellStart("BtnGuestEnter");
    uiManager->ShowPanel(PanelType::PanelGuest15);
}

void PanelFirstPanel::ExitButtonClick() { appDevice().state->quit(); }

void PanelFirstPanel::ShowMainMenu() { uiManager->ShowPanel(SignInPanel::wayBack()); }

void PanelFirstPanel::SetLanguage2English() {
    tellStart("BtnSetLanguage2English");
    VelkLocalization().SetLanguage(1);
}

void PanelFirstPanel::SetLanguage2Persian() {
    tellStart("BtnSetLanguage2Persian");
    VelkLocalization().SetLanguage(0);
}

// This class is no SignInPanel, so it repeats that choice: PanelBase handles the way to the main
// menu, an explicit switch the one to the loading panel.
void PanelPrivacyAndSecurity::BackButtonClick() {
    if (SignInPanel::wayBack() == PanelType::PanelMainMenu20)
        PanelBase::BackButtonClick();
    else
        uiManager->ShowPanel(SignInPanel::wayBack());
}
