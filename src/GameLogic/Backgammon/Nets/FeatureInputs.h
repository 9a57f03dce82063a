#pragma once

#include "PlyNetBoard.h"

#include <array>
#include <span>

namespace VelkPlyNet {

//! Turns a board into the inputs of the ply-net networks. The networks were trained on exactly these numbers:
//! every position, order and scale is binding, the odd ones too. Vectors must be zeroed by the caller.
class FeatureInputs {
public:
    static constexpr int ContactInputs = 250;
    static constexpr int RaceInputs = 214;
    static constexpr int PruneInputs = 200;
    static constexpr int MoreInputs = 25; //!< of each side, after the 200 of the points

    //! Positions inside a side's block of `MoreInputs`; the first three tell of borne-off checkers.
    enum More {
        BreakContact = 3,
        BackChequer = 4,
        BackAnchor = 5,
        ForwardAnchor = 6,
        PipLoss = 7,
        P1 = 8,
        P2 = 9,
        BackEscapes = 10,
        AContain = 11,
        AContain2 = 12,
        Contain = 13,
        Contain2 = 14,
        Mobility = 15,
        Moment2 = 16,
        Enter = 17,
        Enter2 = 18,
        Timing = 19,
        BackBone = 20,
        BackG = 21,
        BackG1 = 22,
        FreePip = 23,
        BackRescapes = 24
    };

    static void BaseInputs(const Board& board, std::span<float> input);
    static void WriteContact(const Board& board, std::span<float> input);
    static void WriteCrashed(const Board& board, std::span<float> input);
    static void WriteRace(const Board& board, std::span<float> inputs);

    static void EncodePoint(int nc, std::span<float> input, int o);
    static void EncodeBar(int nc, std::span<float> input, int o);
    static void MenOffNonCrashed(const Side& side, std::span<float> input, int o);
    static void MenOffAll(const Side& side, std::span<float> input, int o);
    //! What `us` has to hope and fear from `opp`: positions o + 3 to o + 24.
    static void Half(const Side& us, const Side& opp, std::span<float> input, int o);

    //! Of the 36 rolls, those with which an enemy checker `n` points behind `board`'s far end gets past the
    //! points that `board` holds ahead of it.
    static int Escapes(const Side& board, int n, bool oneStep);
    static bool IsBlot(const Side& opp, int idx) { return idx >= 0 && idx <= 24 && opp[idx] == 1; }
    static bool OppBlocked(const Side& opp, int idx) { return idx < 0 || idx > 24 || opp[idx] >= 2; }
};

} // namespace VelkPlyNet
