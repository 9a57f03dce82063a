#pragma once

#include "Lobby/Rooms/QuickMatch/QuickMatchPresentItem.h"
#include "Lobby/Rooms/Shared/LobbyRooms.h"
#include "Lobby/Rooms/Shared/RoomWaitPanel.h"

#include <vector>

//! The wait for opponents: the request for a quick match is sent, and this shows the room that the server
//! puts the user in until its game starts.
class PanelQuickMatch : public RoomWaitPanel {
    Q_OBJECT
    QML_ELEMENT
    //! As many QuickMatchPresentItem as the room has seats.
    Q_PROPERTY(QObjectList seats READ seats NOTIFY seatsChanged)
    Q_PROPERTY(int playersMissing READ playersMissing NOTIFY roomChanged)
    //! The server lets the user start with bots now.
    Q_PROPERTY(bool canStartWithBots READ canStartWithBots NOTIFY stateChanged)
    //! Where the stakes fly to; the view sets it.
    Q_PROPERTY(QQuickItem* chestImage READ chestImage WRITE setChestImage NOTIFY chestImageChanged)

public:
    using RoomWaitPanel::RoomWaitPanel;

    Q_INVOKABLE void BackButtonClick() override;
    Q_INVOKABLE void ShopButtonClick();
    Q_INVOKABLE void StartWithBotButtonClick();
    bool TryHandleHardwareBack() override;

    //! Asks for bots after a while, unless the game starts or the panel is hidden before.
    void FillFullBot();
    void CancelFillFullBot();

    QObjectList seats() const;
    int playersMissing() const;
    bool canStartWithBots() const { return m_canStartWithBots; }
    QQuickItem* chestImage() const { return m_chestImage; }
    void setChestImage(QQuickItem* image);

    double WaitTimeToFillFullBot = 10; //!< in seconds

signals:
    void seatsChanged();
    void chestImageChanged();

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;
    QString logName() const override { return QStringLiteral("QuickMatch"); }
    void joinMatch() override;
    void leave() override;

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

    void startChestTutorial();

    void StartQuickMatchAsync();
    void flyStakes();
    host::Routine loadAfterFlight(std::shared_ptr<Game> game);
    void forgetRoom();

    std::vector<std::unique_ptr<QuickMatchPresentItem>> quickMatchPresentItems; //!< only grows
    int m_seatCount = 0;
    QHash<int, std::shared_ptr<User>> m_users; //!< those looked up; null while asking
    bool thisDataIsForThisRoom = false;
    bool m_wantsOut = false; //!< since the panel was shown
    bool m_canStartWithBots = false;
    host::RoutineHandle m_fillWithBots;
    QPointer<QQuickItem> m_chestImage;
};
