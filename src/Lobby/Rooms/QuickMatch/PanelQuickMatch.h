#pragma once

#include "Host/Frame/Routine.h"
#include "Lobby/Rooms/Chests/ChestPanels.h"
#include "Lobby/Rooms/QuickMatch/QuickMatchPresentItem.h"
#include "Lobby/Rooms/Shared/LobbyRooms.h"
#include "Network/Api/WebApiClient/CurrentRoomCheck.h"
#include "UI/Panels/PanelBase.h"

#include <QCoro/QCoroTask>

#include <vector>

//! The wait for opponents: the request for a quick match is sent, and this shows the room that the server
//! puts the user in until its game starts. Two roads lead to each decision: the server's messages, and a
//! question every three seconds where the user is.
class PanelQuickMatch : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString gameName READ gameName NOTIFY opened)
    Q_PROPERTY(QString gameIcon READ gameIcon NOTIFY opened) //!< the server's path
    //! As many QuickMatchPresentItem as the room has seats.
    Q_PROPERTY(QObjectList seats READ seats NOTIFY seatsChanged)
    Q_PROPERTY(int playersMissing READ playersMissing NOTIFY roomChanged)
    Q_PROPERTY(QVariantMap facts READ facts NOTIFY roomChanged) //!< for RoomBadges
    //! `id`, `name` and `price`; empty as long as there is no room.
    Q_PROPERTY(QVariantMap chest READ chest NOTIFY roomChanged)
    Q_PROPERTY(ChestShowPanel* chestShowPanel READ chestShowPanel CONSTANT)
    //! The server lets the user start with bots now.
    Q_PROPERTY(bool canStartWithBots READ canStartWithBots NOTIFY stateChanged)
    Q_PROPERTY(bool isStarting READ isStarting NOTIFY stateChanged)
    Q_PROPERTY(bool canGoBack READ canGoBack NOTIFY stateChanged)
    Q_PROPERTY(bool isLeaving READ isLeaving NOTIFY stateChanged)
    //! Where the stakes fly to; the view sets it.
    Q_PROPERTY(QQuickItem* chestImage READ chestImage WRITE setChestImage NOTIFY chestImageChanged)

public:
    using PanelBase::PanelBase;

    Q_INVOKABLE void BackButtonClick() override;
    Q_INVOKABLE void ShopButtonClick();
    Q_INVOKABLE void ChestButtonClick();
    Q_INVOKABLE void StartWithBotButtonClick();
    bool AllowHardwareBack() const override { return true; }
    bool TryHandleHardwareBack() override;

    //! Asks for bots after a while, unless the game starts or the panel is hidden before.
    void FillFullBot();
    void CancelFillFullBot() { m_fillWithBots.stop(); }

    QString gameName() const;
    QString gameIcon() const;
    QObjectList seats() const;
    int playersMissing() const;
    const QVariantMap& facts() const { return m_facts; }
    const QVariantMap& chest() const { return m_chest; }
    ChestShowPanel* chestShowPanel() { return &m_chestShowPanel; }
    bool canStartWithBots() const { return m_canStartWithBots; }
    bool isStarting() const { return gameStart; }
    bool canGoBack() const { return !gameStart; }
    bool isLeaving() const { return m_leaving.isRunning(); }
    QQuickItem* chestImage() const { return m_chestImage; }
    void setChestImage(QQuickItem* image);

    double WaitTimeToFillFullBot = 10; //!< in seconds
    //! How long the user waits for an answer to leaving before the panel lets go by itself.
    double patienceWhenLeaving = 6;

signals:
    void opened();
    void roomChanged();
    void seatsChanged();
    void stateChanged();
    void chestImageChanged();

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;

private:
    void tell(const char* suffix) const;
    void handle(const ObjectForSend& message);
    void showRefusal(const QString& reason);
    void updateRoom(const lobby::RoomUpdate& update);
    //! Finds out which room the message is about; false when the user has no place yet.
    bool findOwnPresent(const lobby::RoomUpdate& update);
    void showRoom();
    void fillSeats();
    QCoro::Task<> findUser(int userId);
    void inviteToStartWithBots();

    host::Routine watchRoom();
    //! True when the watch has nothing left to do.
    QCoro::Task<bool> checkRoom();
    void startChestTutorial();

    //! True when the game starts now or did before.
    bool StartQuickMatchAsync();
    void flyStakes();
    host::Routine loadAfterFlight(std::shared_ptr<Game> game);
    QCoro::Task<> loadGame(std::shared_ptr<Game> game);

    host::Routine leaveWithoutAnswer();
    void forgetRoom();
    void leave();

    std::shared_ptr<Present> currentPresent;
    std::shared_ptr<Room> currentRoom;
    std::vector<std::unique_ptr<QuickMatchPresentItem>> quickMatchPresentItems; //!< only grows
    int m_seatCount = 0;
    QHash<int, std::shared_ptr<User>> m_users; //!< those looked up; null while asking
    bool thisDataIsForThisRoom = false;
    bool gameStart = false; //!< blocks every further start
    bool _seenCurrentRoomMembership = false;
    bool m_canStartWithBots = false;
    bool m_wasAnswered = false; //!< the server has said something since the user wanted to leave
    int m_visit = 0;            //!< counts the openings, so that late answers are known
    host::RoutineHandle m_fillWithBots, m_leaving;

    QVariantMap m_facts, m_chest;
    ChestShowPanel m_chestShowPanel;
    QPointer<QQuickItem> m_chestImage;
};
