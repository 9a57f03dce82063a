#pragma once

#include <QObject>

namespace gamelogic {

//! The enumerations of MafiaLogic: its phases and teams travel as numbers.
struct MafiaLogicTypes {
    Q_GADGET
public:
    enum class GameState : int {
        none = -1,
        DayTalking = 0,
        Vote = 1,
        Vindication = 2,
        FinalVote = 3,
        Execution = 4,
        Night = 5,
        Inquiry = 6,
        FinishGame = 7,
    };
    Q_ENUM(GameState)
    enum class GameTeams : int { None = -1, Good = 0, Bad = 1 };
    enum class MafiaNightAct : int { none = 0, Shoot = 1, Negotiation = 2 };
};

//! The enumerations of Mafia_Player.
struct Mafia_PlayerTypes {
    enum class PlayerRole : int {
        None = -1,
        Citizen = 0,
        Armored = 1,
        Sniper = 2,
        Reporter = 3,
        Detective = 4,
        Doctor = 5,
        Mafia = 6,
        Negotiator = 7,
        Godfather = 8,
    };
    enum class PlayerHealthState : int { Dead = 0, Alive = 1 };
    enum class PlayerGameState : int {
        none = 0,
        Speaking = 1,
        Mute = 2,
        GettingVote = 3,
        Accused = 4,
        Killed = 7,
        KilledByShot = 8,
    };
    enum class PlayerTarget : int { none = 0, Red = 1, Green = 2 };
};

enum class NightEffect : int {
    None = 0,
    Killed = 1, //!< shot by the Bad team
    KilledBySniper = 2,
    Healed = 3,
    Reported = 4,
    Investigated = 5,
    Negotiated = 6,
};

//! When a role's night action is answered.
enum class EffectMode : int { RealTime = 0, AtTheEndOfTheNight = 1, WithoutEffect = 2 };

} // namespace gamelogic
