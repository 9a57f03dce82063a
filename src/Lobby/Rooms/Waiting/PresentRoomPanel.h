#pragma once

#include "Host/Frame/Routine.h"
#include "Lobby/Rooms/Chests/ChestPanels.h"
#include "Lobby/Rooms/Waiting/PresentItem.h"
#include "UI/Panels/PanelBase.h"

#include <vector>

struct ObjectForSend;

//! Somebody who came into the room.
struct WatchingRoomUsers {
    int UserId;
    QString UserName;
    QString UserAvatar;
    bool operator==(const WatchingRoomUsers&) const = default;
};

//! The waiting room of an online room, from entering it to the start of its game. Two roads lead to each
//! decision: the server's messages, and a question every three seconds where the user is.
//!
//! Whoever opens it gives it the room first: `panel->Init(room)`, then shows PanelPresentRoom103.
class PresentRoomPanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString gameName READ gameName NOTIFY opened)
    Q_PROPERTY(QString gameIcon READ gameIcon NOTIFY opened) //!< the server's path
    //! As many PresentItem as the room has seats.
    Q_PROPERTY(QObjectList seats READ seats NOTIFY seatsChanged)
    Q_PROPERTY(PresentItem* ownSeat READ ownSeat NOTIFY roomChanged) //!< null while standing
    Q_PROPERTY(int takenSeats READ takenSeats NOTIFY roomChanged)
    Q_PROPERTY(QString adminName READ adminName NOTIFY roomChanged)
    Q_PROPERTY(bool hasTeams READ hasTeams NOTIFY roomChanged)
    Q_PROPERTY(QVariantMap facts READ facts NOTIFY roomChanged) //!< for RoomBadges
    Q_PROPERTY(QVariantMap chest READ chest NOTIFY roomChanged) //!< `id`, `name` and `price`
    Q_PROPERTY(ChestShowPanel* chestShowPanel READ chestShowPanel CONSTANT)
    Q_PROPERTY(bool isMenuOpen READ isMenuOpen NOTIFY stateChanged)
    Q_PROPERTY(bool isStarting READ isStarting NOTIFY stateChanged)
    Q_PROPERTY(bool isLeaving READ isLeaving NOTIFY stateChanged)

public:
    using PanelBase::PanelBase;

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
    //! Store, support and the room's configuration can't be reached from here yet.
    Q_INVOKABLE void MenuItemComingButtonClick();
    Q_INVOKABLE void ChestButtonClick();
    bool AllowHardwareBack() const override { return true; }
    bool TryHandleHardwareBack() override;

    bool IsLocalUserSeated() const;

    QString gameName() const;
    QString gameIcon() const;
    QObjectList seats() const;
    PresentItem* ownSeat() const;
    int takenSeats() const;
    QString adminName() const;
    bool hasTeams() const;
    const QVariantMap& facts() const { return m_facts; }
    const QVariantMap& chest() const { return m_chest; }
    ChestShowPanel* chestShowPanel() { return &m_chestShowPanel; }
    bool isMenuOpen() const { return m_isMenuOpen; }
    bool isStarting() const { return gameStart; }
    bool isLeaving() const { return m_leaving.isRunning(); }

    std::shared_ptr<Room> currentRoom;
    std::shared_ptr<Present> currentPresent; //!< the user's place in it
    QList<WatchingRoomUsers> watchingUsers;
    //! How long the user waits for an answer to leaving before the panel lets go by itself.
    double patienceWhenLeaving = 6;

signals:
    void opened();
    void roomChanged();
    void seatsChanged();
    void stateChanged();

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;

private:
    void handle(const ObjectForSend& message);
    void showRefusal(const QString& reason);
    void noteComing();
    void noteGoing();
    void UpdateUiLocal();
    void setMenuOpen(bool open);

    host::Routine watchRoom();
    //! True when the watch has nothing left to do.
    QCoro::Task<bool> checkRoom();

    void CheckVoiceStreamState();
    void LeaveVoiceIfNeeded();

    //! True when the game starts now or did before, or when there is no table for it and the room is left.
    bool StartPresentMatch();
    QCoro::Task<> loadGame(std::shared_ptr<Game> game);
    host::Routine leaveWithoutAnswer();
    void RouteUserToExitRoomFromPresent();

    std::vector<std::unique_ptr<PresentItem>> presentPlayerItems; //!< by chair; only grows
    int m_seatCount = 0;
    bool gameStart = false; //!< blocks every further start
    bool _seenCurrentRoomMembership = false;
    bool isLocalUserSeatedInVoice = false;
    double lastVoiceJoinAttemptTime = 0;
    bool m_isMenuOpen = false;
    bool m_wasAnswered = false; //!< the server has said something since the user wanted to leave
    int m_visit = 0;            //!< counts the openings, so that late answers are known
    host::RoutineHandle m_leaving;

    QVariantMap m_facts, m_chest;
    ChestShowPanel m_chestShowPanel;
};
