#pragma once

#include "Lobby/Rooms/Shared/RoomSound.h"
#include "UI/Panels/PanelBase.h"

//! The page on which the user chooses the game whose rooms to see.
class GameChoicePanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT

public:
    using PanelBase::PanelBase;
    void BackButtonClick() override {
        PanelBase::BackButtonClick();
        lobby::play(SoundType::BackButton);
    }
    bool AllowHardwareBack() const override { return true; }
};
