#pragma once

#include "platform/Accounts/Accounts.h"
#include "platform/Games/Catalogue.h"

namespace platform {

struct GamesState {
    Q_GADGET
    FIELD(QList<UserGameLevel>, levels); //!< of those who have played here
};

//! The game catalogue over the web, and everyone's progress in each game.
class Games {
public:
    Games(Server& server, Accounts& accounts);

    //! Played games, wins, experience and score of a user in one game, by its online id.
    UserGameLevel progress(int user, int onlineId) const;
    //! Counts a finished game. `hasStayed`: the user was there at its end.
    void addResult(int user, int onlineId, bool hasWon, int experience, int score, bool hasStayed = true);

    //! Called when a result is about to change somebody's progress in a game.
    void beforeResult(std::function<void(int user, int onlineId)> callback) {
        m_beforeResult = std::move(callback);
    }
    //! Called when somebody has played a game to its end for the first time.
    void onFirstFinished(std::function<void(int user)> callback) { m_firstFinished = std::move(callback); }

private:
    const UserGameLevel* stored(int user, int onlineId) const;
    static qint64 keyOf(int user, int onlineId) { return qint64(user) << 32 | onlineId; }

    GameConfigResponse getConfig(const Call&) const { return catalogue::gameConfig(); }
    QList<GameLength> getLengths(const Call& call) const;
    ChestConfig getChests(const Call&) const { return catalogue::chests(); }
    List<Chest> getChestList(const Call&) const { return catalogue::chests().Chests; }
    List<ChestDetail> getChestDetails(const Call&) const { return catalogue::chests().ChestDetails; }
    List<ChestDetailsWeight> getChestWeights(const Call&) const {
        return catalogue::chests().ChestDetailsWeights;
    }
    List<ChestGame> getChestGames(const Call&) const { return catalogue::chests().ChestGames; }
    QList<UserGameLevel> getLevels(const Call& call) const;
    //! How many have a higher score in a game.
    qint64 countAbove(qint64 score, int onlineId) const;

    Accounts& m_accounts;
    GamesState m_state;
    std::function<void(int, int)> m_beforeResult = [](int, int) {};
    std::function<void(int)> m_firstFinished = [](int) {};
    QHash<qint64, qsizetype> m_places;          //!< of the stored levels
    mutable QHash<int, QList<qint64>> m_scores; //!< of all users by game, falling; made anew after a result
};

} // namespace platform
