#pragma once

#include "Lobby/Rooms/Shared/RoomWaitPanel.h"
#include "Lobby/Rooms/Waiting/PresentItem.h"

#include <vector>

struct ObjectForSend;

//! Somebody who came into the room.
struct WatchingRoomUsers {
    int UserId;
    QString UserName;
    QString UserAvatar;
    bool operator==(const WatchingRoomUsers&) const = default;
};

//! The waiting room of an online room, from entering it to the start of its game.
//!
//! Whoever opens it gives it the room first: `panel->Init(room)`, then shows PanelPresentRoom103.
class PresentRoomPanel : public RoomWaitPanel {
    Q_OBJECT
    QML_ELEMENT
    //! As many PresentItem as the room has seats.
    Q_PROPERTY(QObjectList seats READ seats NOTIFY seatsChanged)
    Q_PROPERTY(PresentItem* ownSeat READ ownSeat NOTIFY roomChanged) //!< null while standing
    Q_PROPERTY(int takenSeats READ takenSeats NOTIFY roomChanged)
    Q_PROPERTY(QString adminName READ adminName NOTIFY roomChanged)
    Q_PROPERTY(bool hasTeams READ hasTeams NOTIFY roomChanged)
    Q_PROPERTY(bool isMenuOpen READ isMenuOpen NOTIFY stateChanged)

public:
    using RoomWaitPanel::RoomWaitPanel;

    void Init(std::shared_ptr<Room> room) { currentRoom = std::move(room); }
    //! Asks for the rooms of the game; the answer brings this one up to date.
    void GetRooms();
    //! Asks the server to take the user out. The answer leads back to the room list.
    void ExitRoom();

    Q_INVOKABLE void BackButtonClick() override;
    Q_INVOKABLE void MenuButtonClick();
    Q_INVOKABLE void MenuBackgroundCloseButtonClick() { setMenuOpen(false); }
    Q_INVOKABLE void MenuItemPresentListButtonClick();
    Q_INVOKABLE void MenuItemFillFullBotButtonClick();
    bool TryHandleHardwareBack() override;

    bool IsLocalUserSeated() const;

    QObjectList seats() const;
    PresentItem* ownSeat() const;
    int takenSeats() const;
    QString adminName() const;
    bool hasTeams() const;
    bool isMenuOpen() const { return m_isMenuOpen; }

    QList<WatchingRoomUsers> watchingUsers;

signals:
    void seatsChanged();

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;
    QString logName() const override { return QStringLiteral("PresentRoom"); }
    void joinMatch() override { StartPresentMatch(); }
    void leave() override { RouteUserToExitRoomFromPresent(); }

private:
    void handle(const ObjectForSend& message);
    void showRefusal(const QString& reason);
    void noteComing();
    void noteGoing();
    static std::unique_ptr<PresentItem> CreateNewPresentitem(const std::shared_ptr<Room>& room, int index);
    void UpdateUiLocal();
    void setMenuOpen(bool open);

    void CheckVoiceStreamState();
    void LeaveVoiceIfNeeded();

    //! True when the game starts now or did before, or when there is no table for it and the room is left.
    bool StartPresentMatch();
    void RouteUserToExitRoomFromPresent();
    //! The server says that the user is out.
    void goBackOut();

    std::vector<std::unique_ptr<PresentItem>> presentPlayerItems; //!< by chair; only grows
    int m_seatCount = 0;
    bool isLocalUserSeatedInVoice = false;
    double lastVoiceJoinAttemptTime = 0;
    bool m_isMenuOpen = false;
};
