#pragma once

#include "Core/Records/Room.h"
#include "UI/Panels/PanelBase.h"

#include <QVariantList>

struct ObjectForSend;

//! The people in the user's room, players and viewers, as a sheet above the waiting room. Closes when the
//! user is out of the room.
class PresentListPanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    //! `user`, `name`, `score` and `isSeated`, in the room's order; bots are left out.
    Q_PROPERTY(QVariantList people READ people NOTIFY changed)

public:
    using PanelBase::PanelBase;

    //! To be called after showing it.
    void Init(std::shared_ptr<Room> room);
    Q_INVOKABLE void BackButtonClick() override;
    bool AllowHardwareBack() const override { return true; }

    const QVariantList& people() const { return m_people; }

signals:
    void changed();

protected:
    void onCreated() override;
    void onShown() override;

private:
    void handle(const ObjectForSend& message);
    void redraw();

    std::shared_ptr<Room> currentRoom;
    QVariantList m_people;
};
