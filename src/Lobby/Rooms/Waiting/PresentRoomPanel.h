#pragma once

#include "Core/Records/Room.h"
#include "UI/Panels/PanelBase.h"

//! The waiting room of an online room, from entering it to the start of its game.
//!
//! Whoever opens it gives it the room first: `panel->Init(room)`, then shows PanelPresentRoom103.
class PresentRoomPanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT

public:
    using PanelBase::PanelBase;

    void Init(std::shared_ptr<Room> room) { currentRoom = std::move(room); }
    bool AllowHardwareBack() const override { return true; }

    std::shared_ptr<Room> currentRoom;
};
