/*
 * Runs a whole game of Mafia in the console, with a simple player in every seat and no person
 * taking part. Each pass of the main loop opens a phase or turn, tells the opening to all players,
 * and lets them act until none has a request left or the speaker ends his turn. If nobody ended
 * the turn, the host closes the phase itself. Players learn of events only through the messages
 * passed on by tell, though they are also given the logic when asked for their next move.
 */
#include "GameLogic/Mafia/MafiaSimplePlayer.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QRandomGenerator>

#include <iostream>

using namespace gamelogic;
using GameState = MafiaLogic::GameState;
using enum MessageCodes::TodoEnum;

namespace {

const char* roleName(Mafia_Player::PlayerRole role) {
    // Indexed by the number of the role, so the order must match the enum, and a new role needs
    // its name here. The same holds for the two tables below.
    static constexpr const char* names[] = {"Citizen", "Armored", "Sniper",     "Reporter", "Detective",
                                            "Doctor",  "Mafia",   "Negotiator", "Godfather"};
    return role == Mafia_Player::PlayerRole::None ? "?" : names[int(role)];
}

const char* phaseName(GameState phase) {
    static constexpr const char* names[] = {"talk",       "vote",  "defence", "final vote",
                                            "last words", "night", "inquiry", "end"};
    return phase == GameState::none ? "?" : names[int(phase)];
}

const char* effectName(NightEffect effect) {
    static constexpr const char* names[] = {"nothing", "shoots",       "snipes",    "heals",
                                            "reports", "investigates", "negotiates"};
    return names[int(effect)];
}

//! Hosts one game and prints it. Seats are numbered from 1, as at the table.
class Evening {
public:
    explicit Evening(quint64 seed) : m_random(seed), m_logic(m_random, false) {
        // One player for each seat, in the order of the logic, all drawing on the generator that
        // also serves the game.
        for (const auto& player : m_logic._logic.Players())
            m_players.emplace_back(player->Index, m_random);
    }

    void play() {
        for (const auto& player : m_logic._logic.Players())
            std::cout << "seat " << player->Index + 1 << ": " << roleName(player->Role) << '\n';
        // A negative team means that nobody has won yet; 0 is the city.
        while (m_logic.GetWinnerTeam() < 0)
            playPhase();
        std::cout << "\n" << (m_logic.GetWinnerTeam() == 0 ? "The city wins" : "The Mafia wins") << '\n';
    }

private:
    void playPhase() {
        const MafiaMessage opening = openMafiaPhase(m_logic);
        const GameState phase = m_logic._logic.gameState;
        // A phase can take several passes, one for each turn, so the heading is printed only when
        // the phase changes.
        if (phase != m_phase)
            std::cout << "\n"
                      << phaseName(phase) << " of day " << int(m_logic.GetDayNubmer()) + 1 << " ("
                      << m_logic._logic.LivingCount() << " alive)\n";
        m_phase = phase;
        tell(opening);
        const int length = m_logic.GetTimeLength();
        // Only openings that belong to one seat carry a turn. Adding 1 gives the seat number and
        // also makes an int of a small index, which the stream might otherwise print as a
        // character.
        if (opening.action.Turn)
            std::cout << "  seat " << *opening.action.Turn + 1 << ", " << length << " ms\n";

        // The turn has then been ended and its deaths reported, so it must not be ended a second
        // time below.
        if (letPlayersAct()) return;
        switch (phase) {
        case GameState::Night:
            m_logic.EndNight();
            break;
        case GameState::Inquiry: {
            // The result is fetched and told to the players before EndInquiry closes the phase.
            // The counts of the dead are printed only when the result has IsCurrect set.
            const auto result = m_logic.GetInquiryResult();
            MafiaMessage answer{Mafia_Server_InquiryResult, MafiaAction(m_logic)};
            answer.action.inquiryResult = result;
            tell(answer);
            if (result.IsCurrect)
                std::cout << "  dead so far: " << int(result.CitizenDeadsCount) << " of the city, "
                          << int(result.MafiaDeadsCount) << " of the Mafia\n";
            m_logic.EndInquiry();
            break;
        }
        default:
            // Phases without an ending of their own close by ending the current turn.
            m_logic.EndPlayerTurn(quint8(m_logic.GetCurrentTurn()));
        }
        // Comes after the phase is closed, so that deaths brought about by its end are printed
        // too.
        reportDeaths();
    }

    //! True when the speaker has ended his turn himself.
    bool letPlayersAct() {
        for (MafiaSimplePlayer& player : m_players) {
            // A player is asked again until he has no request left, and only then comes the next
            // seat. Answers go out at once, so later requests can already build on them.
            while (const auto request = player.Next(m_logic)) {
                if (request->todo == Mafia_Client_EndTalkTurnedPlayer) {
                    // The turn in the request is read without a check, so a player who ends his
                    // turn must fill it in.
                    m_logic.EndPlayerTurn(*request->action.Turn);
                    reportDeaths();
                    return true;
                }
                // A request without an answer is neither told nor printed, and the same player is
                // simply asked again.
                if (const auto answer = answerMafiaRequest(m_logic, request->todo, request->action)) {
                    tell(*answer);
                    print(*request, *answer);
                }
            }
        }
        return false;
    }

    void tell(const MafiaMessage& message) {
        for (MafiaSimplePlayer& player : m_players)
            player.Hear(message);
    }

    void print(const MafiaMessage& request, const MafiaMessage& answer) {
        // Each request that gets an answer must name its seat in Turn. The target fields are read
        // only for the kinds of answer that belong to them.
        const int seat = *request.action.Turn + 1;
        if (answer.todo == Mafia_Server_SendVote) std::cout << "    vote of seat " << seat << '\n';
        if (answer.todo == Mafia_Server_PlayerSelectTarget)
            std::cout << "    points at seat " << *request.action.SelectedPlayerIndexForTarget + 1 << '\n';
        if (answer.todo == Mafia_Server_SendNightActResult && answer.action.ActResult)
            std::cout << "  seat " << seat << ' ' << effectName(answer.action.ActResult->Effect) << " seat "
                      << *request.action.NightTarget + 1
                      << (answer.action.ActResult->IsActDone ? "" : " (refused)") << '\n';
    }

    void reportDeaths() {
        for (const auto& player : m_logic._logic.Players()) {
            // The list of known dead lets this run after every turn and still print each death
            // once.
            if (player->IsAlive() || m_dead.contains(player->Index)) continue;
            m_dead.append(player->Index);
            std::cout << "  seat " << player->Index + 1 << " is dead: " << roleName(player->Role) << '\n';
        }
    }

    // Declared first because the logic and the players are constructed with it, and members are
    // built in the order of their declaration.
    SeededRandom m_random;
    MafiaLogicInterface m_logic;
    std::vector<MafiaSimplePlayer> m_players;
    QList<quint8> m_dead;
    GameState m_phase = GameState::none;
};

} // namespace

int main(int argc, char** argv) {
    QCoreApplication app(argc, argv);
    QCommandLineParser options;
    options.setApplicationDescription(QStringLiteral("Watch a game of Mafia, from the roles to the winner"));
    options.addHelpOption();
    options.addOption({QStringLiteral("seed"), QStringLiteral("Repeats a game"), QStringLiteral("number")});
    // Needs the application object, and ends the program itself for the help option or an unknown
    // one.
    options.process(app);
    // Text that is not a number converts to 0 and plays the game of seed 0; without the option
    // each run draws a new seed.
    const quint64 seed = options.isSet(QStringLiteral("seed"))
                             ? options.value(QStringLiteral("seed")).toULongLong()
                             : QRandomGenerator::global()->generate64();
    Evening(seed).play();
    return 0;
}
