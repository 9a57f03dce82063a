#include "Games/Kit/Cards/HandLayout.h"

#include <algorithm>

std::vector<double> HandLayout::places(const std::vector<bool>& playable, bool parted) const {
    const int held = int(playable.size());
    parted = parted && mayPart(int(std::count(playable.begin(), playable.end(), true)), held);
    std::vector<int> taken;
    taken.reserve(playable.size());
    int count = 0;
    for (int i = 0; i < held; ++i) {
        taken.push_back(count++);
        if (parted && playable[i] && (partsAfterLast || i < held - 1)) ++count;
    }
    const double step = pitchOf(count);
    std::vector<double> places;
    places.reserve(taken.size());
    for (const int slot : taken)
        places.push_back((slot - (count - 1) / 2.0) * step);
    return places;
}
