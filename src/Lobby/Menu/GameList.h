#pragma once

#include "Core/Records/Game.h"
#include "Core/Records/UserData.h"

#include <QAbstractListModel>
#include <QtQml/qqmlregistration.h>

//! The games as the main menu shows them: one entry for the two catalogue records of a game, by priority.
QList<GameListForShow> gamesForShow(const List<std::shared_ptr<Game>>& catalogue);

//! The lottery that runs now and counts the game; the last of the list when there are several, else null.
const LotteryModel* runningLottery(const UserData& data, const Game* online);

//! The start cost of a game: the price of its first chest. Nothing for a game without chests.
std::optional<qint64> startCost(const UserData& data, const Game* game);

//! The Persian name of an entry, or the catalogue's where there is none.
QString gameTitle(const GameListForShow& entry);

//! The entries of the main menu's grid. Roles: `title`, `icon` (the server's path), `cover`, `hasLottery`.
class GameList : public QAbstractListModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("comes from the games page")

public:
    //! What lies over a game that cannot be played.
    enum Cover { Open, ComingSoon, InWork, Closed };
    Q_ENUM(Cover)
    static Cover coverOf(std::optional<quint8> state);

    explicit GameList(QObject* parent = nullptr);
    int rowCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;

    void show(const QList<GameListForShow>& entries, const UserData& data);
    const QList<GameListForShow>& entries() const { return m_entries; }

private:
    enum Role { Title = Qt::UserRole, Icon, CoverRole, HasLottery };

    QList<GameListForShow> m_entries;
    QList<bool> m_hasLottery;
};
