#pragma once

#include "Core/Records/Game.h"
#include "Host/Frame/Routine.h"
#include "Host/Tasks/Cancellation.h"
#include "Lobby/Rooms/Chests/ChestPanels.h"
#include "UI/Panels/PanelBase.h"

#include <QCoro/QCoroTask>

//! A panel on which the user waits in an online room for its game. Two roads lead to each decision: the
//! server's messages, which each panel reads by itself, and a question every three seconds where the user is.
class RoomWaitPanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the base of the panels that wait for a game")
    //! Those of the game that it was opened for, whatever is chosen meanwhile.
    Q_PROPERTY(QString gameName READ gameName NOTIFY opened)
    Q_PROPERTY(QString gameIcon READ gameIcon NOTIFY opened)    //!< the server's path
    Q_PROPERTY(QVariantMap facts READ facts NOTIFY roomChanged) //!< for RoomBadges
    //! `id`, `name` and `price`; empty as long as there is no room.
    Q_PROPERTY(QVariantMap chest READ chest NOTIFY roomChanged)
    Q_PROPERTY(ChestShowPanel* chestShowPanel READ chestShowPanel CONSTANT)
    Q_PROPERTY(bool isStarting READ isStarting NOTIFY stateChanged)
    Q_PROPERTY(bool isLeaving READ isLeaving NOTIFY stateChanged)

public:
    using PanelBase::PanelBase;

    Q_INVOKABLE void ChestButtonClick();
    bool AllowHardwareBack() const override { return true; }

    const QString& gameName() const { return m_gameName; }
    const QString& gameIcon() const { return m_gameIcon; }
    const QVariantMap& facts() const { return m_facts; }
    const QVariantMap& chest() const { return m_chest; }
    ChestShowPanel* chestShowPanel() { return &m_chestShowPanel; }
    bool isStarting() const { return gameStart; }
    bool isLeaving() const { return m_leaving.isRunning(); }

    std::shared_ptr<Room> currentRoom;
    std::shared_ptr<Present> currentPresent; //!< the user's place in it
    //! How long the user waits for an answer to leaving before the panel lets go by itself.
    double patienceWhenLeaving = 6;

signals:
    void opened();
    void roomChanged();
    void stateChanged();

protected:
    void onShown() override;
    void onHidden() override;

    //! Names the panel in the log.
    virtual QString logName() const = 0;
    //! The server is playing the game of `currentRoom`, which has just come from it.
    virtual void joinMatch() = 0;
    //! Shows the panel before this one.
    virtual void leave() = 0;

    //! Reads `facts` and `chest` from the room.
    void readFacts();
    //! Lets the user go at once when offline, and otherwise when nobody answers for a while.
    void leaveWithoutAnswer();
    //! Shows the table over the lobby, or leaves the room when it cannot be loaded.
    QCoro::Task<> loadGame(std::shared_ptr<Game> game);
    //! Cancelled when the panel is hidden, for answers that come too late.
    host::CancellationToken visit() const { return m_visit.token(); }

    bool gameStart = false; //!< blocks every further start
    bool _seenCurrentRoomMembership = false;
    bool m_wasAnswered = false; //!< the server has said something since the user wanted to leave
    host::RoutineHandle m_leaving;
    ChestShowPanel m_chestShowPanel;

private:
    host::Routine watchRoom();
    QCoro::Task<> checkRoom();
    host::Routine losePatience();

    host::CancellationSource m_visit;
    QString m_gameName, m_gameIcon;
    QVariantMap m_facts, m_chest;
};
