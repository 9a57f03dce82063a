/*
 * Turns a board into the numbers that the networks read. WriteContact and WriteCrashed write the
 * raw checker counts through BaseInputs, then one block of derived features for each side through
 * Half and the helpers above it; WriteRace has a layout of its own. Each side counts from its own
 * end, 0 being its last point before bearing off and bar the farthest place, so point i of one
 * side is 23 - i of the other. Everything is written at fixed offsets into the caller's span,
 * which must be long enough.
 */
#include "FeatureInputs.h"

#include "HitTables.h"

#include <algorithm>
#include <numeric>

namespace VelkPlyNet {

namespace {

// Both ends are included.
int sumOf(const Side& side, int first, int last) {
    return std::accumulate(side.begin() + first, side.begin() + last + 1, 0);
}

int pointsMade(const Side& side, int first, int last) {
    return static_cast<int>(
        std::count_if(side.begin() + first, side.begin() + last + 1, [](int count) { return count >= 2; }));
}

// Rounds up, for a value of 0 or more: 7 by 2 gives 4.
int ceilDivide(int value, int by) { return (value + by - 1) / by; }

// Estimates the pips that can be played before the position must give way, with i running down
// once through three zones. Five checkers on point 7 and nothing else count 35; filling points 5
// and 4 from them takes off 10 and 8, which leaves 17, and the one spare checker left fills
// nothing more.
int timing(const Side& us, int r) {
    int t = bar * us[bar];
    int spare = us[bar];
    int i = 23;
    for (; i >= 12 && i > r; --i) {
        // Beyond r, a point of exactly two is held back; a lone checker or those above two are
        // spare.
        if (us[i] == 0 || us[i] == 2) continue;
        const int free = us[i] > 2 ? us[i] - 2 : 1;
        spare += free;
        t += i * free;
    }
    // Goes on from where the first loop stopped, which may be above 11 when r is; here every
    // checker is spare.
    for (; i >= 6; --i) {
        spare += us[i];
        t += i * us[i];
    }
    for (; i >= 0; --i) {
        if (us[i] > 2) {
            spare += us[i] - 2;
            t += i * (us[i] - 2);
        } else if (us[i] < 2) {
            const int need = 2 - us[i];
            // Points are filled from the highest down, and one that the spares cannot complete is
            // passed over without using them.
            if (spare < need) continue;
            spare -= need;
            t -= i * need;
        }
    }
    return std::max(t, 0);
}

// Prefers the anchor nearest to 18 from above, then the one nearest to 17 from below, and scales
// its distance: 20 gives 4/6 and 12 gives 2, the same as having none. A backAnchor of -1 skips the
// first loop.
float forwardAnchor(const Side& us, int backAnchor) {
    for (int j = 18; j <= backAnchor; ++j)
        if (us[j] >= 2) return static_cast<float>(24 - j) / 6;
    for (int j = 17; j >= 12; --j)
        if (us[j] >= 2) return static_cast<float>(24 - j) / 6;
    return 2;
}

// Measures how far the checkers behind the average are strung out. Two on point 10 and one on 20
// make 40 pips, so the centre is 14 after rounding up; the one behind is 6 away, and 36 / 400
// gives 0.09.
float moment(const Side& us) {
    const int count = sumOf(us, 0, bar);
    if (count == 0) return 0;
    int pips = 0;
    for (int i = 0; i <= bar; ++i)
        pips += i * us[i];
    const int centre = ceilDivide(pips, count);
    int behind = 0;
    int spread = 0;
    for (int i = centre + 1; i <= bar; ++i) {
        behind += us[i];
        spread += us[i] * (i - centre) * (i - centre);
    }
    return behind == 0 ? 0 : static_cast<float>(ceilDivide(spread, behind)) / 400;
}

//! The pips that checkers on the bar lose to closed points, over all rolls.
int entryLoss(const Side& us, const Side& opp) {
    if (us[bar] == 0) return 0;
    const bool two = us[bar] >= 2;
    int loss = 0;
    for (int i = 0; i <= 5; ++i) {
        const bool closed = opp[i] >= 2;
        // A double loses all four of its moves. Other rolls weigh 2, as each comes up in two
        // orders.
        if (closed) loss += 4 * (i + 1);
        for (int j = i + 1; j <= 5; ++j) {
            const bool otherClosed = opp[j] >= 2;
            if (closed && otherClosed)
                loss += 2 * (i + j + 2);
            else if (closed && two)
                loss += 2 * (i + 1);
            else if (otherClosed && two)
                loss += 2 * (j + 1);
        }
    }
    return loss;
}

// Rates how poorly the other points link up with the rearmost one: 0 when all lie within six pips
// of it, towards 1 as they lie farther off. With two checkers on 23 and points on 17 and 7, the
// reaches are 11 and 0, so the result is 1 - 22 / 44 = 0.5. With fewer than two points it is 0.
float backbone(const Side& us) {
    int anchor = -1; // stays at the first point found
    int weighted = 0;
    int total = 0;
    for (int i = 23; i >= 1; --i) {
        if (us[i] < 2) continue;
        if (anchor < 0) {
            anchor = i;
            continue;
        }
        const int distance = anchor - i;
        const int reach = distance <= 6 ? 11 : distance <= 11 ? 13 - distance : 0;
        weighted += reach * us[anchor];
        total += us[anchor];
    }
    return total == 0 ? 0 : 1 - static_cast<float>(weighted) / static_cast<float>(11 * total);
}

// Gives 0 when no bit is set, so the caller must rule that out first.
int highestBit(unsigned bits, int from) {
    while (from > 0 && !(bits >> from & 1))
        --from;
    return from;
}

//! The hits of one roll: how many checkers and the most pips that one loses.
struct RollHits {
    int count = 0;
    int pips = 0;
    void reach(int lost) { pips = std::max(pips, lost); }
};

using HitMap = std::array<unsigned, Ways.size()>; //!< for each way, the bits of our points it hits from

// Tells whether the points between shooter and blot let the shot through, counted back from the
// blot. Where All is unset, one open stop is enough, as the dice can be played in either order;
// otherwise every stop must be open. A shot by a single die has no stops.
bool wayIsOpen(const Way& way, const Side& opp, int blot) {
    const auto open = [&](int steps) { return !FeatureInputs::OppBlocked(opp, blot - steps); };
    if (!way.All) return open(way.I0) || open(way.I1);
    if (way.Faces == 1) return true;
    for (const int steps : {way.I0, way.I1, way.I2}) {
        if (steps <= 0) break;
        if (!open(steps)) return false;
    }
    return true;
}

HitMap findHits(const Side& us, const Side& opp) {
    HitMap hit{};
    const auto homePoints = std::count_if(us.begin(), us.begin() + 6, [](int count) { return count > 0; });
    // Blots on our two deepest points, 22 and 23 in the enemy's numbering, are passed over while
    // we occupy two home points or fewer.
    for (int blot = homePoints <= 2 ? 21 : 23; blot >= 0; --blot) {
        if (opp[blot] != 1) continue;
        // The blot stands on our point 23 - blot, so this is the first place behind it.
        for (int from = 24 - blot; from <= bar; ++from) {
            // A home point of exactly two is not broken up for a hit.
            if (us[from] == 0 || (from <= 5 && us[from] == 2)) continue;
            // The list for a distance is found at distance - 1. A blot on the enemy's 10 is on our
            // 13; from 18 that is 5 pips, and 18 + 10 - 24 = 4. A negative entry ends the list.
            for (const int way : Combination[from + blot - 24]) {
                if (way < 0) break;
                if (wayIsOpen(Ways[way], opp, blot)) hit[way] |= 1u << from;
            }
        }
    }
    return hit;
}

// A shot that uses several dice may also hit a second blot where it touches down.
bool hitsOnTheWay(const Way& way, const Side& opp, int offset) {
    for (const int steps : {way.I0, way.I1, way.I2}) {
        if (steps <= 0) break;
        if (FeatureInputs::IsBlot(opp, offset + steps)) return true;
    }
    return false;
}

RollHits hitsFromBoard(const std::array<int, 4>& roll, const HitMap& hit, const Side& us, const Side& opp) {
    RollHits result;
    // The fourth place of a roll is filled for doubles alone.
    const bool doubles = roll[3] >= 0;
    int used = -1;
    for (const int index : roll) {
        if (index < 0) break;
        const unsigned bits = hit[index];
        if (bits == 0) continue;
        const Way& way = Ways[index];
        // The farthest shooter hits the blot that has come farthest, which loses the most. The bar
        // is empty here, so the search can start at 23.
        const int from = highestBit(bits, 23);
        // From 18 by 5 pips the blot is on our 13, its own point 10: it had 11 pips to go and now
        // has 25, a loss of 14.
        result.reach(from - way.Pips + 1);
        if (way.Faces == 1) {
            // A second single-die hit counts only if another checker can make it: from another
            // point, or from one that holds two or more.
            if (from != used || us[from] >= 2) ++result.count;
            if (doubles && (bits & ~(1u << from))) ++result.count;
            used = from;
        } else {
            // A combined shot spends several dice on one checker, so it does not add to hits
            // already found.
            result.count = std::max(result.count, 1);
            if (hitsOnTheWay(way, opp, 23 - from)) ++result.count;
        }
    }
    return result;
}

//! With one checker on the bar, a hit from elsewhere needs the other die to enter.
RollHits hitsWithOneOnBar(const std::array<int, 4>& roll, const HitMap& hit, const Side& opp) {
    RollHits result;
    bool entered = false;
    const auto otherEnters = [&](std::size_t position) {
        // Only the first two places can pair one die with the other; an empty partner means there
        // is no second die to enter with.
        if (position > 1 || roll[1 - position] < 0) return false;
        return !FeatureInputs::OppBlocked(opp, Ways[roll[1 - position]].Pips - 1);
    };
    for (std::size_t position = 0; position < roll.size() && roll[position] >= 0; ++position) {
        const unsigned bits = hit[roll[position]];
        const Way& way = Ways[roll[position]];
        if (way.Faces == 1) {
            // Begins at the bar, from which a hit also enters. Of the hits from elsewhere,
            // `entered` lets one count in the whole roll.
            for (int from = bar; from >= 1; --from) {
                if (!(bits >> from & 1)) continue;
                if (from != bar) {
                    if (entered || !otherEnters(position)) break;
                    entered = true;
                }
                ++result.count;
                result.reach(from + 1 - way.Pips);
            }
        } else if (bits >> bar & 1) {
            result.count = std::max(result.count, 1);
            result.reach(bar + 1 - way.Pips);
            if (hitsOnTheWay(way, opp, 1)) ++result.count;
        }
    }
    return result;
}

// With two or more on the bar both dice are needed to enter, so only single-die hits from the bar
// count, at most one a die.
RollHits hitsWithMoreOnBar(const std::array<int, 4>& roll, const HitMap& hit) {
    RollHits result;
    for (int position = 0; position <= 1; ++position) {
        if (roll[position] < 0) continue;
        const Way& way = Ways[roll[position]];
        if (way.Faces != 1 || !(hit[roll[position]] >> bar & 1)) continue;
        ++result.count;
        result.reach(bar + 1 - way.Pips);
    }
    return result;
}

void writeHits(const Side& us, const Side& opp, std::span<float> input, int o) {
    const HitMap hit = findHits(us, opp);
    int pips = 0;
    int one = 0;
    int two = 0;
    // Without a shot no roll can hit, and the three inputs are written as 0.
    if (std::ranges::any_of(hit, [](unsigned bits) { return bits != 0; })) {
        for (const auto& roll : Rolls) {
            const RollHits hits = us[bar] == 0   ? hitsFromBoard(roll, hit, us, opp)
                                  : us[bar] == 1 ? hitsWithOneOnBar(roll, hit, opp)
                                                 : hitsWithMoreOnBar(roll, hit);
            // Of the 36 ordered rolls a double is one and any other pair two.
            const int weight = roll[3] >= 0 ? 1 : 2;
            pips += hits.pips * weight;
            if (hits.count >= 1) one += weight;
            if (hits.count >= 2) two += weight;
        }
    }
    input[o + FeatureInputs::PipLoss] = static_cast<float>(pips) / (12 * 36);
    input[o + FeatureInputs::P1] = static_cast<float>(one) / 36;
    input[o + FeatureInputs::P2] = static_cast<float>(two) / 36;
}

// Turns the fewest escaping rolls from any place in a range into a measure of containment: 9 of 36
// gives 0.75, and its square 0.5625. The first value covers 15 up to the enemy's rearmost checker,
// the second 15 to 23. An empty range leaves 36 and so gives 0.
void writeContainment(const Side& us, int oppBack, std::span<float> input, int o) {
    int least = 36;
    const auto lower = [&](int first, int last) {
        for (int i = first; i <= last; ++i)
            least = std::min(least, FeatureInputs::Escapes(us, i, false));
    };
    lower(15, oppBack);
    const float now = static_cast<float>(36 - least) / 36;
    if (oppBack == bar) {
        // The first pass took in the bar, which does not belong to the second value, so the
        // minimum starts afresh. In the other case it carries over and only the remaining points
        // are added.
        least = 36;
        lower(15, 23);
    } else {
        lower(std::max(15, oppBack + 1), 23);
    }
    const float later = static_cast<float>(36 - least) / 36;
    input[o + FeatureInputs::AContain] = now;
    input[o + FeatureInputs::AContain2] = now * now;
    input[o + FeatureInputs::Contain] = later;
    input[o + FeatureInputs::Contain2] = later * later;
}

} // namespace

// One checker gives 1, 0, 0, 0, two give 0, 1, 0, 0 and five give 0, 0, 1, 1: the first three
// flags exclude each other.
void FeatureInputs::EncodePoint(int nc, std::span<float> input, int o) {
    input[o] = nc == 1 ? 1.0f : 0.0f;
    input[o + 1] = nc == 2 ? 1.0f : 0.0f;
    input[o + 2] = nc >= 3 ? 1.0f : 0.0f;
    input[o + 3] = nc > 3 ? static_cast<float>(nc - 3) / 2 : 0.0f;
}

// The flags add up here, unlike those of a point: two checkers give 1, 1, 0, 0.
void FeatureInputs::EncodeBar(int nc, std::span<float> input, int o) {
    for (int i = 0; i < 3; ++i)
        input[o + i] = nc > i ? 1.0f : 0.0f;
    input[o + 3] = nc > 3 ? static_cast<float>(nc - 3) / 2 : 0.0f;
}

void FeatureInputs::BaseInputs(const Board& board, std::span<float> input) {
    for (int side = 0; side < 2; ++side) {
        // 24 points and the bar at four inputs each fill the 100 of a side.
        for (int i = 0; i < bar; ++i)
            EncodePoint(board[side][i], input, 100 * side + 4 * i);
        EncodeBar(board[side][bar], input, 100 * side + 4 * bar);
    }
}

// Fills three inputs one after the other as checkers leave: four off give 1, 1/3 and 0. The last
// one has no upper limit of its own.
void FeatureInputs::MenOffNonCrashed(const Side& side, std::span<float> input, int o) {
    const int off = checkersPerSide - sumOf(side, 0, bar);
    const auto third = [off](int from) { return static_cast<float>(off - from) / 3; };
    input[o] = off <= 0 ? 0 : off <= 2 ? third(0) : 1;
    input[o + 1] = off <= 2 ? 0 : off <= 5 ? third(3) : 1;
    input[o + 2] = off <= 5 ? 0 : third(6);
}

// The same idea in steps of five: seven off give 1, 0.4 and 0.
void FeatureInputs::MenOffAll(const Side& side, std::span<float> input, int o) {
    const int off = checkersPerSide - sumOf(side, 0, bar);
    const auto fifth = [off](int from) { return static_cast<float>(off - from) / 5; };
    input[o] = off <= 0 ? 0 : off <= 5 ? fifth(0) : 1;
    input[o + 1] = off <= 5 ? 0 : off <= 10 ? fifth(5) : 1;
    input[o + 2] = off <= 10 ? 0 : fifth(10);
}

void FeatureInputs::WriteContact(const Board& board, std::span<float> input) {
    BaseInputs(board, input);
    // Each block carries the other side's borne-off checkers: so the networks learnt it
    MenOffNonCrashed(board[0], input, PruneInputs);
    Half(board[1], board[0], input, PruneInputs);
    MenOffNonCrashed(board[1], input, PruneInputs + MoreInputs);
    Half(board[0], board[1], input, PruneInputs + MoreInputs);
}

void FeatureInputs::WriteCrashed(const Board& board, std::span<float> input) {
    BaseInputs(board, input);
    // Here each block carries the borne-off checkers of the side that it describes, not crossed as
    // for contact.
    MenOffAll(board[1], input, PruneInputs);
    Half(board[1], board[0], input, PruneInputs);
    MenOffAll(board[0], input, PruneInputs + MoreInputs);
    Half(board[0], board[1], input, PruneInputs + MoreInputs);
}

void FeatureInputs::WriteRace(const Board& board, std::span<float> inputs) {
    constexpr int perSide = RaceInputs / 2;
    constexpr int points = 23; // a race has no checker farther back
    for (int s = 0; s < 2; ++s) {
        const Side& side = board[s];
        const int o = s * perSide;
        for (int i = 0; i < points; ++i)
            EncodePoint(side[i], inputs, o + 4 * i);
        const int off = checkersPerSide - sumOf(side, 0, points - 1);
        // One flag for each count from 1 to 14; with none off, all stay 0.
        for (int k = 0; k < 14; ++k)
            inputs[o + 4 * points + k] = off == k + 1 ? 1.0f : 0.0f;
        // Counts the quarters still to cross before home: three checkers on point 8 and one on 14
        // make 3 + 2 = 5, written as 0.5.
        const int crossovers = sumOf(side, 6, 11) + 2 * sumOf(side, 12, 17) + 3 * sumOf(side, 18, 23);
        inputs[o + perSide - 1] = static_cast<float>(crossovers) / 10;
    }
}

void FeatureInputs::Half(const Side& us, const Side& opp, std::span<float> input, int o) {
    const int oppBack = backOf(opp);
    const int r = 23 - oppBack; // where the enemy's rearmost checker stands in our numbering
    int toBreak = 0;
    int freePips = 0;
    for (int t = 0; t <= bar; ++t) {
        // The pips to get just past the enemy's rearmost checker: with r = 5, a checker on 9 needs
        // 5 to reach point 4. With that checker on the bar r is -1, and all of ours count.
        if (t > r) toBreak += us[t] * (t + 1 - r);
        if (t < r) freePips += us[t] * (t + 1);
    }
    input[o + BreakContact] = static_cast<float>(toBreak) / 167;
    input[o + FreePip] = static_cast<float>(freePips) / 100;
    input[o + Timing] = static_cast<float>(timing(us, r)) / 100;

    const int back = backOf(us);
    // The bar is no point to hold, so the search starts at 23 at most; it ends at -1 when no point
    // is made.
    int anchor = std::min(back, 23);
    while (anchor >= 0 && us[anchor] < 2)
        --anchor;
    input[o + BackChequer] = static_cast<float>(back) / 24;
    input[o + BackAnchor] = static_cast<float>(anchor) / 24;
    input[o + ForwardAnchor] = forwardAnchor(us, anchor);

    writeHits(us, opp, input, o);
    input[o + BackEscapes] = static_cast<float>(Escapes(us, oppBack, false)) / 36;
    input[o + BackRescapes] = static_cast<float>(Escapes(us, oppBack, true)) / 36;
    writeContainment(us, oppBack, input, o);

    int mobility = 0;
    for (int i = 6; i <= bar; ++i)
        if (us[i] > 0) mobility += (i - 5) * us[i] * Escapes(opp, i, false);
    input[o + Mobility] = static_cast<float>(mobility) / 3600;
    input[o + Moment2] = moment(us);

    // 294 is the loss against six closed points: 4 * 21 for the doubles and 2 * 105 for the rest.
    input[o + Enter] = static_cast<float>(entryLoss(us, opp)) / 294;
    const int open = 6 - pointsMade(opp, 0, 5);
    // The share of rolls in which at least one die meets a closed point: four open points leave 36
    // - 16 = 20 of 36.
    input[o + Enter2] = static_cast<float>(36 - open * open) / 36;

    input[o + BackBone] = backbone(us);
    const int anchors = pointsMade(us, 18, 23);
    const int men = sumOf(us, 18, bar);
    // At most one of these two inputs is set, by the number of points held in the enemy's home.
    // The checkers counted include those on the bar: five with two points give 0.5.
    input[o + BackG] = anchors >= 2 ? static_cast<float>(men - 3) / 4 : 0;
    input[o + BackG1] = anchors == 1 ? static_cast<float>(men) / 8 : 0;
}

// Looks up how many of the 36 rolls let an enemy checker on its place n get past the points of
// `board`. Bit i is set when the point i + 1 pips ahead of it is closed: for n = 18 the checker
// stands on our 5, and bit 0 is our 6. Up to twelve points ahead count, fewer when the board ends
// sooner, which also keeps the index below 24.
int FeatureInputs::Escapes(const Side& board, int n, bool oneStep) {
    unsigned mask = 0;
    for (int i = 0; i < std::min(n, 12); ++i)
        if (board[24 + i - n] >= 2) mask |= 1u << i;
    return oneStep ? escapes().beyondFirst[mask] : escapes().all[mask];
}

} // namespace VelkPlyNet
