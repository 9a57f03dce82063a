#pragma once

#include "Mlp.h"
#include "PlyNetBoard.h"

#include "GameLogic/Random.h"

#include <array>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

namespace gamelogic {

//! The move chooser of the backgammon bots: two networks, one for positions with contact and one for races,
//! give the six ways a game can end. One for the whole process; any thread may call any of it.
class OutcomeNetEngine {
public:
    //! A chosen play in the lines of the rules model: board 0..23, bars and trays -1 and 24.
    struct Play {
        bool HasMove = false;
        float Equity = 0; //!< the mover's expected points after the play, -3..3
        float Win = 0;    //!< the mover's chance to win after the play
        std::vector<int> Die;
        std::vector<int> FromLine;
        std::vector<int> ToLine;
    };

    //! The position as the side to move, x, sees it: index 1..24 is x's point of that number, positive for
    //! x's checkers and negative for o's; 25 is x's bar, 0 is o's bar (negative).
    using Pips = std::array<int, 26>;

    static constexpr int contactInputs = 202;
    static constexpr int raceInputs = 186;
    static constexpr const char* WeightsFolder = "BackGammonBotTrain_outcome";

    //! The play for a roll; counts are by line 0..23. An empty play when there is no legal move or a die is
    //! out of range. `difficulty` is 0 (easy), 50 (normal) or 100 (hard, always the best move); the two
    //! lower ones draw among the close moves, from `random` or else from the process's own generator.
    //! Throws the errors of the loaders when the networks are missing and cannot be read.
    static Play Choose(const std::array<int, 24>& whitePoints, int whiteBar,
                       const std::array<int, 24>& blackPoints, int blackBar, int die1, int die2,
                       bool whiteToMove, int difficulty = 100, Random* random = nullptr);

    //! What the position is worth to the side that is about to roll: its expected points, -3..3.
    static float BeforeRoll(const std::array<int, 24>& whitePoints, int whiteBar,
                            const std::array<int, 24>& blackPoints, int blackBar, bool whiteToMove);

    //! Both networks are loaded.
    static bool IsReady();

    //! Installs both networks from the bytes of "contact.onnx" and "race.onnx". After an error the ones
    //! installed before stay.
    static void UseWeights(const QByteArray& contact, const QByteArray& race);

    struct Value {
        float equity = 0;
        float win = 0;
    };

    // The steps of a decision
    static Pips ToPips(const std::array<int, 24>& whitePoints, int whiteBar,
                       const std::array<int, 24>& blackPoints, int blackBar, bool whiteToMove);
    static VelkPlyNet::Board PipsToPlyNet(const Pips& pips);
    static Pips PlyNetToPips(const VelkPlyNet::Board& board);
    static std::array<int, 2> Off(const Pips& pips); //!< x's and o's borne-off checkers
    static Pips Switch(const Pips& pips);
    static Value Exact(const Pips& pips, int xOff, int oOff);
    static bool IsContact(const Pips& pips);
    static std::array<float, contactInputs> ContactInputs(const Pips& pips, int xOff, int oOff);
    static std::array<float, raceInputs> RaceInputs(const Pips& pips, int xOff, int oOff);
    //! The chosen index, the likelier the closer its equity is to `best`, the lowest; `draw` is in [0, 1).
    static int PickWithinGap(const std::vector<float>& equities, float best, int difficulty, double draw);

private:
    using Net = std::shared_ptr<const Mlp>;
    struct Nets {
        Net contact;
        Net race;
    };

    static Nets EnsureNets();
    static std::string Resolve(const std::string& fileName);
    static Value Evaluate(const Nets& nets, const Pips& pips, int xOff, int oOff);
    static double drawFrom(Random* random);

    static std::mutex Gate;
    static Nets installed; //!< guarded by Gate
};

} // namespace gamelogic
