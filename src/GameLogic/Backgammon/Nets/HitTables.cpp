#include "HitTables.h"

#include <bit>

namespace VelkPlyNet {

EscapeTable::EscapeTable() {
    for (unsigned mask = 0; mask < all.size(); ++mask) {
        const int first = std::countr_zero(mask);
        for (int a = 0; a < 6; ++a) {
            for (int b = 0; b <= a; ++b) {
                const int landing = a + b + 1;
                const bool blocked = (mask >> landing & 1) || ((mask >> a & 1) && (mask >> b & 1));
                if (blocked) continue;
                const int weight = a == b ? 1 : 2;
                all[mask] += weight;
                if (mask != 0 && landing > first) beyondFirst[mask] += weight;
            }
        }
    }
}

const EscapeTable& escapes() {
    static const EscapeTable table;
    return table;
}

} // namespace VelkPlyNet
