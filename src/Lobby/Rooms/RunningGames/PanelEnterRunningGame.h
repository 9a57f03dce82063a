#pragma once

#include "Core/Records/Room.h"
#include "UI/Panels/PanelBase.h"

#include <QAbstractListModel>
#include <QCoro/QCoroTask>

struct ObjectForSend;

//! The players of a running game, as roles `player` and `playerName`.
class RunningGamePlayers : public QAbstractListModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("belongs to its panel")

public:
    using QAbstractListModel::QAbstractListModel;
    void show(QList<std::shared_ptr<User>> players);
    const QList<std::shared_ptr<User>>& players() const { return m_players; }

    int rowCount(const QModelIndex& parent = {}) const override {
        return parent.isValid() ? 0 : int(m_players.size());
    }
    QVariant data(const QModelIndex& index, int role) const override;
    QHash<int, QByteArray> roleNames() const override { return {{Player, "player"}, {Name, "playerName"}}; }

private:
    enum Role { Player = Qt::UserRole, Name };
    QList<std::shared_ptr<User>> m_players;
};

//! Asks whether to watch a running game, over the list of those, and leads to its table.
class PanelEnterRunningGame : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString gameStartTimeNumberText READ gameStartTimeNumberText NOTIFY filled) //!< "15:05"
    Q_PROPERTY(QString gameLevelNumberText READ gameLevelNumberText NOTIFY filled)         //!< may be empty
    Q_PROPERTY(int viewerCount READ viewerCount NOTIFY filled)
    Q_PROPERTY(RunningGamePlayers* players READ players CONSTANT)

public:
    using PanelBase::PanelBase;

    void SetData(const std::shared_ptr<Room>& room);
    void ProcessMessage(const ObjectForSend& message);
    Q_INVOKABLE void RunningGameEnterConfirmButtonClick();
    Q_INVOKABLE void RunningGameEnterCloseButton() { object()->setActive(false); }
    void BackButtonClick() override { RunningGameEnterCloseButton(); }
    bool AllowHardwareBack() const override { return true; }

    const QString& gameStartTimeNumberText() const { return m_startTime; }
    const QString& gameLevelNumberText() const { return m_level; }
    int viewerCount() const { return m_viewerCount; }
    RunningGamePlayers* players() { return &m_players; }

    std::shared_ptr<Room> currentRoom;

signals:
    void filled();

protected:
    void onCreated() override;

private:
    QCoro::Task<> showPlayers();
    QCoro::Task<> enterGame(std::shared_ptr<Room> room);

    QString m_startTime, m_level;
    int m_viewerCount = 0;
    RunningGamePlayers m_players;
    bool m_isEntering = false; //!< a table is being loaded
};
