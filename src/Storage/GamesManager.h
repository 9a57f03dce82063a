#pragma once

#include "Core/Records/Game.h"

#include <QCoro/QCoroTask>

#include <functional>

class FileManager;
struct UserData;

//! The game being played, its room, and the catalogue of games.
class GamesManager {
public:
    using Games = List<std::shared_ptr<Game>>;

    std::shared_ptr<Game> ActiveGame; //!< set by the game choice and room screens, read by every game
    std::shared_ptr<Room> ActiveRoom; //!< set by the room and quick-match screens, read by every game
    Games ServerGames;                //!< the catalogue as stored on the device; null until it is loaded
    std::optional<UserGameLevel> gameLevel; //!< the user's progress in the current game

    std::shared_ptr<Game> GetActiveGame() const { return ActiveGame; }
    std::shared_ptr<Room> GetActiveRoom() const { return ActiveRoom; }

    //! The stored catalogue or, without one, the server's, which `getAllGames` asks for and which is not
    //! kept.
    QCoro::Task<Games> GetListServerGame(std::function<QCoro::Task<Games>()> getAllGames) const;

    //! Stores the signed-in user, whose record holds the progress in the games. False if that fails.
    static bool SaveGameData(FileManager& files, const UserData& userData);

    //! Replaces the catalogue with the one that the app was built with.
    void CreateManuallServerGame();
};
