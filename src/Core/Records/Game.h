#pragma once

#include "Core/Records/Field.h"
#include "Core/Records/Room.h"

//! Flags of the ways to run a game.
enum class TypeRunGame : int {
    Single = 1,
    MultiplayerOfflineBot = 2,
    MultiplayerOfflineGroup = 4,
    MultiplayerOnlineLocal = 8,
    MultiplayerOnlineTurnbase = 16,
    MultiplayerOnlineRealtime = 32,
    All = 63,
};

//! How long the turns of a game last; Room::GameLengthId picks a row. All times in milliseconds.
struct GameLength {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(int, GameId) = 0;
    FIELD(int, LengthTime) = 0;
    FIELD(std::optional<int>, MinLengthTime);
    FIELD(std::optional<int>, MaxLengthTime);
    FIELD(std::optional<int>, BotMinLengthTime);
    FIELD(std::optional<int>, BotMaxLengthTime);
    FIELD(std::optional<int>, FirstLengthTime);
    FIELD(std::optional<int>, EveryActionLengthTime);
    FIELD(std::optional<int>, EndTurnLengthTime);
    FIELD(std::optional<int>, EndRoundLengthTime);
};

//! An entry of the game catalogue. Each game has two: an odd id for online play and the next, even one for
//! offline play. Shared and changed in place: hold it by std::shared_ptr.
struct Game {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(QString, Name); //!< also the name of the game's scene
    FIELD(std::optional<quint8>, MarketPlatform);
    FIELD(std::optional<int>, MinAppVersionToRun);
    FIELD(std::optional<int>, MaxAppVersionToRun);
    FIELD(std::optional<quint8>, GameMode);        //!< TypeRunGame: 32 online, 2 offline against bots
    FIELD(std::optional<quint8>, DifficultyGrade); //!< bit n set: grade n is allowed
    FIELD(std::optional<int>, PlayerNumber);       //!< bit n set: n players are allowed
    FIELD(std::optional<qint16>, GameType);
    FIELD(std::optional<int>, GameRound); //!< bit n set: n rounds are allowed
    FIELD(QString, Icon);                 //!< relative server path, as are the next two
    FIELD(QString, Background);
    FIELD(QString, Banner);
    FIELD(std::optional<quint8>, State);
    FIELD(std::optional<int>, Priority);
    FIELD(std::optional<int>, Chest);
    FIELD(QList<::GameLength>, gameLengths);
    FIELD(std::shared_ptr<::Room>, room); //!< being configured or played for this entry
    FIELD(List<int>, Round);
    FIELD(QList<std::shared_ptr<::User>>, players);
    FIELD(std::shared_ptr<::User>, user) = std::make_shared<::User>();

    //! A user's progress in all games, as `users`, a UserApi, fetches it; null when that fails.
    template <class Api>
    static auto GetUserGameLevels(Api& users, const ::User& of) {
        return users.GetUserGameLevels(of.Id);
    }
    //! The same of the signed-in user.
    template <class Api>
    static auto GetUserGames(Api& users) {
        return users.GetCurrentUserGameLevels();
    }
};

//! One icon of the main menu: both catalogue entries of a game.
struct GameListForShow {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(QString, Name);
    FIELD(QString, Icon);
    FIELD(QString, Banner);
    FIELD(std::optional<quint8>, State);
    FIELD(std::optional<int>, Priority);
    FIELD(std::shared_ptr<::Game>, gameOnline);
    FIELD(std::shared_ptr<::Game>, gameOffline);
};
