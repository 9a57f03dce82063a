#pragma once

#include "Lobby/Rooms/RoomList/RoomItem.h"
#include "Lobby/Rooms/RoomList/RoomsPanel.h"

struct ObjectForSend;

//! The games of the active kind that are being played now, to watch one of them.
class RunningGamePanel : public RoomsPanel {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(RoomItemList* rooms READ rooms CONSTANT)
    //! Whether the server has ever answered for this game.
    Q_PROPERTY(bool isLoaded READ isLoaded NOTIFY loadedChanged)

public:
    using RoomsPanel::RoomsPanel;

    void GetRooms() override;
    void ProcessMessage(const ObjectForSend& message);
    Q_INVOKABLE void RoomPanelBackButon();
    Q_INVOKABLE void RefreshListButton();
    void BackButtonClick() override { RoomPanelBackButon(); }
    bool AllowHardwareBack() const override { return true; }

    RoomItemList* rooms() { return &m_rooms; }
    bool isLoaded() const { return !roomsFromServer.isNull(); }

    //! The last list; null until the server has answered. It outlasts hiding, until another game is chosen.
    List<std::shared_ptr<Room>> roomsFromServer;

signals:
    void loadedChanged();

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;

private:
    RoomItemList m_rooms{true};
    int m_gameId = 0;
};
