#pragma once

#include "Lobby/Rooms/Chests/ChestPanels.h"
#include "Lobby/Rooms/RoomList/RoomItem.h"
#include "Lobby/Rooms/RoomList/RoomsPanel.h"

struct ObjectForSend;

//! The open rooms of the active game: join one, make one, watch a running game or ask for a quick match. As
//! soon as the server lists the user in a room, the waiting room takes over.
class RoomPanel : public RoomsPanel {
    Q_OBJECT
    QML_ELEMENT
    //! Those of the game that it was opened for, whatever is chosen meanwhile.
    Q_PROPERTY(QString gameName READ gameName NOTIFY shown)
    Q_PROPERTY(QString gameIcon READ gameIcon NOTIFY shown) //!< the server's path
    Q_PROPERTY(RoomItemList* rooms READ rooms CONSTANT)
    Q_PROPERTY(ChestChoicePanel* chestChoicePanel READ chestChoicePanel CONSTANT)
    //! Whether the server has answered since the panel was shown.
    Q_PROPERTY(bool isLoaded READ isLoaded NOTIFY loadedChanged)

public:
    using RoomsPanel::RoomsPanel;

    void GetRooms() override;
    void HandleData(const ObjectForSend& message);
    //! Enters the user's own open rooms in which nobody is: for a server that doesn't let a room's creator in
    //! by itself.
    void CreatePresentAfterCreateRoom();
    Q_INVOKABLE void ShowPanelRunningGame();
    Q_INVOKABLE void ShowPanelCreateRoom();
    Q_INVOKABLE void QuickMatchButtonClick();
    void QuickMatchChoiceChest(int chestId);
    void BackButtonClick() override;
    bool TryHandleHardwareBack() override;
    bool AllowHardwareBack() const override { return true; }

    const QString& gameName() const { return m_gameName; }
    const QString& gameIcon() const { return m_gameIcon; }
    RoomItemList* rooms() { return &m_rooms; }
    ChestChoicePanel* chestChoicePanel() { return &m_chestChoice; }
    bool isLoaded() const { return m_isLoaded; }

    List<std::shared_ptr<Room>> roomsFromServer;

signals:
    void shown();
    void loadedChanged();

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;

private:
    void tell(const char* what) const;
    void setLoaded(bool loaded);
    void RouteUserToRoomFromPresent();

    QString m_gameName, m_gameIcon;
    RoomItemList m_rooms;
    ChestChoicePanel m_chestChoice;
    bool m_isLoaded = false;
};
