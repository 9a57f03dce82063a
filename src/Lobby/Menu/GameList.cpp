#include "Lobby/Menu/GameList.h"

#include "Core/App/VelkLocalization.h"
#include "Core/Records/Helper.h"
#include "Core/Records/Utility.h"

#include <algorithm>

//! Takes over a value that is set and lower.
template <class T>
static void lower(std::optional<T>& value, const std::optional<T>& other) {
    if (value && other && *other < *value) value = other;
}

QList<GameListForShow> gamesForShow(const List<std::shared_ptr<Game>>& catalogue) {
    const auto isOnline = [](const Game& game) {
        return game.GameMode == quint8(TypeRunGame::MultiplayerOnlineRealtime);
    };
    QList<std::shared_ptr<Game>> games;
    for (const auto& game : catalogue)
        if (game && (isOnline(*game) || game->GameMode == quint8(TypeRunGame::MultiplayerOfflineBot)) &&
            (!game->State || *game->State > 0))
            games.append(game);
    std::stable_sort(games.begin(), games.end(), [](const auto& a, const auto& b) { return a->Id < b->Id; });
    // An absent priority is the lowest
    std::stable_sort(games.begin(), games.end(),
                     [](const auto& a, const auto& b) { return a->Priority < b->Priority; });

    QList<GameListForShow> entries;
    for (const auto& game : games) {
        auto entry = std::find_if(entries.begin(), entries.end(),
                                  [&](const GameListForShow& other) { return other.Name == game->Name; });
        if (entry == entries.end()) {
            entries.append({.Id = game->Id,
                            .Name = game->Name,
                            .Icon = game->Icon,
                            .Banner = game->Banner,
                            .State = game->State,
                            .Priority = game->Priority});
            entry = entries.end() - 1;
        }
        (isOnline(*game) ? entry->gameOnline : entry->gameOffline) = game;
        lower(entry->State, game->State);
        lower(entry->Priority, game->Priority);
    }
    return entries;
}

const LotteryModel* runningLottery(const UserData& data, const Game* online) {
    if (!online) return nullptr;
    const DateTime now = Utility::GetUtcNow();
    const LotteryModel* running = nullptr;
    for (const LotteryModel& lottery : data.lotteryModel)
        if (lottery.startDateTime && lottery.endDateTime && *lottery.startDateTime < now &&
            now < *lottery.endDateTime && lottery.IncludesGame(online->Id))
            running = &lottery;
    return running;
}

std::optional<qint64> startCost(const UserData& data, const Game* game) {
    const auto chests = Helper::GetChestListFromChestGameList(
        Helper::GetChestGameListFromGame(game, data.chestGame), data.chest);
    if (chests.isEmpty()) return {};
    return chests.first().Price.value_or(0);
}

QString gameTitle(const GameListForShow& entry) {
    if (VelkLocalization::selectedLocale() != 0) {
        const QString translated = VelkLocalization::Translate(QStringLiteral("StingTabel"),
                                                               entry.Name + QStringLiteral("GameName"));
        if (!translated.isEmpty()) return translated;
    }
    const QString persian = Helper::GetFarsiGameName(entry.Id);
    return persian.isEmpty() ? entry.Name : persian;
}

GameList::GameList(QObject* parent) : QAbstractListModel(parent) {
    connect(&LanguageChange::instance(), &LanguageChange::happened, this, [this] {
        if (!m_entries.isEmpty()) emit dataChanged(index(0), index(rowCount() - 1), {Title});
    });
}

GameList::Cover GameList::coverOf(std::optional<quint8> state) {
    switch (state.value_or(0)) {
    case 1:
        return Open;
    case 2:
        return ComingSoon;
    case 3:
        return InWork;
    default:
        return Closed;
    }
}

int GameList::rowCount(const QModelIndex& parent) const {
    return parent.isValid() ? 0 : int(m_entries.size());
}

QHash<int, QByteArray> GameList::roleNames() const {
    return {{Title, "title"}, {Icon, "icon"}, {CoverRole, "cover"}, {HasLottery, "hasLottery"}};
}

QVariant GameList::data(const QModelIndex& index, int role) const {
    if (!checkIndex(index, CheckIndexOption::IndexIsValid)) return {};
    const GameListForShow& entry = m_entries[index.row()];
    switch (role) {
    case Title:
        return gameTitle(entry);
    case Icon:
        return entry.Icon;
    case CoverRole:
        return coverOf(entry.State);
    case HasLottery:
        return m_hasLottery[index.row()];
    default:
        return {};
    }
}

void GameList::show(const QList<GameListForShow>& entries, const UserData& data) {
    beginResetModel();
    m_entries = entries;
    m_hasLottery.clear();
    for (const GameListForShow& entry : entries)
        m_hasLottery.append(runningLottery(data, entry.gameOnline.get()) != nullptr);
    endResetModel();
}
