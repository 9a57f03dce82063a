#pragma once

#include <QList>
#include <QString>

//! What is to know of a game besides its rules. Each tells it in its own src/GameLogic/<Game>/Facts.cpp:
//!
//!     static const GameFacts::Registered uno({.onlineId = GameIds::Uno, .name = "UNO", ...});
//!
//! With that the menu, the server and the pictures have it, in every program that links the rules.
struct GameFacts {
    //! Pieces from a folder of `assets` before a ground that runs from one colour to another.
    struct Banner {
        unsigned top = 0, bottom = 0; //!< 0xrrggbb
        const char* folder = "";
        QList<const char*> pieces;
    };

    int onlineId;                    //!< odd; the offline entry of the catalogue has the next one
    const char* name;                //!< in the catalogue, and that of the app's scene
    const char16_t* title = nullptr; //!< Persian, for a game that Helper::GetFarsiGameName has no name for
    const char* art;                 //!< its icon is assets/games/<art>.svg
    Banner banner = {};
    int place = 1000; //!< in the menu, from the top; games with the same one follow by id
    QList<int> players;
    QList<int> rounds = {}; //!< to choose from
    int usualPlayers;
    int usualRounds = 0;
    bool isOnline = true;  //!< otherwise there is only the offline entry
    bool isOffline = true; //!< otherwise that entry is announced only
    bool hasVoice = false;
    //! The game's messages have the codes from the first to the last.
    int firstCode = 0, lastCode = 0;
    bool hasMessage(int code) const { return code >= firstCode && code <= lastCode; }

    //! In the order of the menu.
    static const QList<GameFacts>& all();
    //! By either id; null for a game that this program doesn't have.
    static const GameFacts* find(int gameId);

    class Registered {
    public:
        explicit Registered(const GameFacts& facts);
    };
};
