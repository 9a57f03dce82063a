/*
 * By default a shown panel that allows the hardware key treats it like its own back button, which
 * asks the UiManager to go back.
 */
#include "UI/Panels/PanelBase.h"

#include "Core/App/VelkLocalization.h"
#include "UI/Panels/UiManager.h"

void PanelBase::BackButtonClick() {
    if (uiManager) uiManager->GoBack();
}

bool PanelBase::TryHandleHardwareBack() {
    if (!AllowHardwareBack() || !isShown()) return false;
    BackButtonClick();
    return true;
}

QString PanelBase::Translate(const QString& tabelName, const QString& entityText) const {
    return VelkLocalization::Translate(tabelName, entityText);
}
