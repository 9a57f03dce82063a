/*
 * Maps a game id and two digits to a location number through a table of bases.
 */
#include "Core/Records/MessageCodes.h"

#include <array>

int MessageCodes::locationOf(int gameId, int lastTwoDigits) {
    static constexpr std::array Bases{1200, 1600, 1800, 2000, 1400, 2200, 2400, 2600, 2800,
                                      3000, 3200, 3400, 3600, 3800, 4000, 4200, 4400};
    if (gameId < 1 || gameId > int(Bases.size()) * 2) return 0;
    // Ids 9 and 10 share index 4: with digits 5 both give 1405.
    const int base = Bases[(gameId - 1) / 2];
    // Peers expect these three without the digits
    const bool isBare = base == 3000 || base == 3200 || base == 3800;
    return isBare ? base : base + lastTwoDigits;
}
