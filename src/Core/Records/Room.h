#pragma once

#include "Core/Records/User.h"

struct Game;
struct UserData;

//! A user's place in a room. Shared and changed in place: hold it by std::shared_ptr.
struct Present {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(qint64, RoomId) = 0;
    FIELD(int, UserId) = 0;
    FIELD(std::optional<quint8>, ChairNumber);
    FIELD(std::optional<bool>, IsSeat);
    FIELD(std::optional<bool>, IsReady);
    FIELD(std::optional<DateTime>, EnterRoomDateTime);
    FIELD(std::optional<DateTime>, ExitRoomDateTime);
    FIELD(std::optional<DateTime>, BlockPlayerDateTime); //!< when the player was blocked from the room
    FIELD(std::optional<int>, Score);
    FIELD(std::optional<quint8>, GameResult); //!< how the game ended for the user
    FIELD(std::optional<quint8>, TeamNumber);
    FIELD(std::optional<bool>, IsLottery); //!< the game counts for a lottery
    FIELD(std::shared_ptr<::User>, user);
};

//! The settings that a new room of a game starts with, encoded as in Room.
struct RoomConfigDefault {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(std::optional<int>, GameId);
    FIELD(std::optional<int>, RoomLevel);
    FIELD(std::optional<bool>, IsPrivate);
    FIELD(std::optional<bool>, IsChat);
    FIELD(std::optional<bool>, IsVoice);
    FIELD(std::optional<bool>, IsShow);
    FIELD(std::optional<int>, MinPlayerNumber);
    FIELD(std::optional<int>, MaxPlayerNumber);
    FIELD(std::optional<quint8>, GameMode);
    FIELD(std::optional<quint8>, DifficultyGrade);
    FIELD(std::optional<qint16>, GameType);
    FIELD(std::optional<int>, GameRound);
    FIELD(std::optional<int>, ChestId);
    FIELD(std::optional<int>, GameLengthId);
    FIELD(std::optional<bool>, IsBot);
    FIELD(std::optional<bool>, IsQuickMatch);
    FIELD(std::optional<quint8>, StarterChairNum);
};

//! A game room. Shared and changed in place: hold it by std::shared_ptr.
struct Room {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(int, GameId) = 0;
    FIELD(int, CreatorUserId) = 0;
    FIELD(std::optional<int>, RoomLevel); //!< lowest player level admitted
    FIELD(std::optional<bool>, IsPrivate);
    FIELD(std::optional<bool>, IsChat);
    FIELD(std::optional<bool>, IsVoice);
    FIELD(std::optional<bool>, IsShow);
    FIELD(std::optional<DateTime>, CreateRoomDateTime);
    FIELD(std::optional<DateTime>, CloseRoomDateTime);
    FIELD(std::optional<DateTime>, StartGameDateTime);
    FIELD(std::optional<DateTime>, EndGameDateTime);
    FIELD(std::optional<int>, MinPlayerNumber);    //!< bit n set for n players
    FIELD(std::optional<int>, MaxPlayerNumber);    //!< bit n set for n players: the number of seats
    FIELD(std::optional<quint8>, GameMode);        //!< TypeRunGame flags
    FIELD(std::optional<quint8>, DifficultyGrade); //!< one grade, not a bit set
    FIELD(std::optional<qint16>, GameType);
    FIELD(std::optional<int>, GameRound);       //!< a number, not a bit set
    FIELD(std::optional<quint8>, SeatCounter);  //!< seated presents
    FIELD(std::optional<quint8>, ReadyCounter); //!< ready presents
    FIELD(std::optional<int>, StarterUserId);
    FIELD(std::optional<int>, AdminUserId);
    FIELD(std::optional<int>, ChestId); //!< entry stake
    FIELD(std::optional<int>, GameLengthId);
    FIELD(std::optional<bool>, IsBot); //!< bots may fill the seats
    FIELD(std::optional<bool>, IsQuickMatch);
    FIELD(std::optional<quint8>, StarterChairNum); //!< chair that starts
    FIELD(List<std::shared_ptr<::Present>>, Presents);
    FIELD(std::shared_ptr<::User>, CreatorUser);

    //! A new room of the signed-in user with the game's default settings. Throws std::out_of_range for a game
    //! without defaults: check UserData::RoomDefaultsOf() first where the game is not sure to have them.
    static std::shared_ptr<::Room> CreateRoom(const ::Game& game, const ::UserData& userData);
    //! All settings of a game but who may fill its seats.
    void TakeDefaults(const RoomConfigDefault& defaults);
};

//! When the server lets bots into quick matches of a game.
struct QuickMatchConfig {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(int, GameId) = 0;
    FIELD(std::optional<int>, BaseTimeToStartWithBot);
    FIELD(std::optional<int>, TimeToStartWithBotPerUserCount);
    FIELD(std::optional<int>, BaseTimeToAddAhumanBot);
    FIELD(std::optional<int>, TimeToAddAhumanBotPerUserCount);
    FIELD(std::optional<bool>, CalculateTimesBaseOnUserInThisGame);
    FIELD(std::optional<bool>, RegionConsider);
    FIELD(std::optional<bool>, PlatformConsider);
    FIELD(std::optional<qint64>, MinUserLevel);
    FIELD(std::optional<qint64>, MaxUserLevel);
};
