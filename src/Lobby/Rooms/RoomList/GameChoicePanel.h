#pragma once

#include "UI/Panels/PanelBase.h"
#include "UI/Sound/SoundManager.h"

//! The page on which the user chooses the game whose rooms to see.
class GameChoicePanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT

public:
    using PanelBase::PanelBase;
    void BackButtonClick() override {
        PanelBase::BackButtonClick();
        SoundManager::playEffect(SoundType::BackButton);
    }
    bool AllowHardwareBack() const override { return true; }
};
