#pragma once

#include "Core/Records/Game.h"
#include "Lobby/Rooms/Chests/ChestPanels.h"
#include "UI/Panels/PanelBase.h"

#include <QCoro/QCoroTask>

//! The settings of a room before there is one. For the online entry of a game they become a room of the
//! server's, for the offline entry a table with bots. The active game says which.
class RoomConfigPanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString gameName READ gameName NOTIFY opened)
    Q_PROPERTY(QString gameIcon READ gameIcon NOTIFY opened) //!< the server's path
    Q_PROPERTY(bool isOnline READ isOnline NOTIFY opened)
    Q_PROPERTY(int opponents READ opponents NOTIFY changed)
    Q_PROPERTY(bool isStarting READ isStarting NOTIFY changed)
    //! `id`, `name` and `price` of the stake; empty when there is none to choose.
    Q_PROPERTY(QVariantMap chest READ chest NOTIFY changed)
    // Choices: `options`, numbers, and the `index` of the chosen one. Empty when the game has no such setting
    Q_PROPERTY(QVariantMap players READ players NOTIFY changed)
    Q_PROPERTY(QVariantMap turnTime READ turnTime NOTIFY changed) //!< in seconds
    Q_PROPERTY(QVariantMap rounds READ rounds NOTIFY changed)
    Q_PROPERTY(QVariantMap minPlayers READ minPlayers NOTIFY changed)
    Q_PROPERTY(QVariantMap difficulty READ difficulty NOTIFY changed)
    //! Who may come in: `isPrivate` and the lowest `level`; empty when the game has no such settings.
    Q_PROPERTY(QVariantMap admission READ admission NOTIFY changed)
    //! Whether `bots`, `chat`, `voice` and `show` are on; empty when the game has no such settings.
    Q_PROPERTY(QVariantMap switches READ switches NOTIFY changed)
    Q_PROPERTY(ChestChoicePanel* chestChoicePanel READ chestChoicePanel CONSTANT)
    //! Sends the room that was made last again, with some of its settings changed.
    Q_PROPERTY(bool reconfigPanel MEMBER reconfigPanel)

public:
    using PanelBase::PanelBase;

    Q_INVOKABLE void EnterChestItemButtonClick();
    void EnterChestItemChange(int chestId);
    Q_INVOKABLE void MaxPlayerNumberItemChange(int index);
    Q_INVOKABLE void TimeItemChange(int index);
    Q_INVOKABLE void RoundNumberItemChange(int index);
    Q_INVOKABLE void MinPlayerNumberItemChange(int index);
    Q_INVOKABLE void DifficultyGradeItemChange(int index);
    Q_INVOKABLE void RoomLevelItemSliderChange(float value);
    Q_INVOKABLE void PrivateItemChange(bool on) { change(&Room::IsPrivate, on); }
    Q_INVOKABLE void BotItemChange(bool on) { change(&Room::IsBot, on); }
    Q_INVOKABLE void ChatItemChange(bool on) { change(&Room::IsChat, on); }
    Q_INVOKABLE void VoiceItemChange(bool on) { change(&Room::IsVoice, on); }
    Q_INVOKABLE void ShowItemChange(bool on) { change(&Room::IsShow, on); }
    //! Makes the room, or begins the game with bots.
    Q_INVOKABLE void ConfirmButtonClick();
    Q_INVOKABLE void BackButtonClick() override;
    bool AllowHardwareBack() const override { return true; }
    bool TryHandleHardwareBack() override;

    QString gameName() const;
    QString gameIcon() const { return game ? game->Icon : QString(); }
    bool isOnline() const { return hasMode(TypeRunGame::MultiplayerOnlineRealtime); }
    int opponents() const;
    bool isStarting() const { return m_isStarting; }
    QVariantMap chest() const;
    QVariantMap players() const;
    QVariantMap turnTime() const;
    QVariantMap rounds() const;
    QVariantMap minPlayers() const;
    QVariantMap difficulty() const;
    QVariantMap admission() const;
    QVariantMap switches() const;
    ChestChoicePanel* chestChoicePanel() { return &m_chestChoicePanel; }

    std::shared_ptr<Game> game; //!< its `room` is the one under construction
    bool reconfigPanel = false;
    //! Until the form is closed, it also has what is otherwise left to the game's defaults: who may come in
    //! and the fewest players, or the strength of the bots.
    bool showsAllItems = false;

signals:
    void opened();
    void changed();

protected:
    void onShown() override;
    void onHidden() override;

private:
    enum Item {
        Stake = 1,
        Players = 2,
        TurnTime = 4,
        Rounds = 8,
        Switches = 16,
        Admission = 32,
        MinPlayers = 64,
        Difficulty = 128
    };

    void tell(const char* suffix) const;
    void InitializePanel();
    void makeRoom();
    void chooseDefaults();
    bool hasMode(TypeRunGame mode) const { return game && game->GameMode == quint8(mode); }
    //! The settings that the game has in this mode, as a set of Item.
    int items() const;
    void change(std::optional<bool> Room::*setting, bool on);
    void noteChoice();

    void ConfirmOnline();
    QCoro::Task<> ConfirmOffline();

    bool m_isStarting = false;
    bool m_isLoading = false; //!< the table is on its way and can't be stopped
    int m_visit = 0;          //!< counts the openings, so that a start that comes too late is known
    ChestChoicePanel m_chestChoicePanel;
};
