#include "Core/Records/Model/SocialMediaReward.h"

#include <algorithm>
#include <tuple>

namespace Velk::Model::SocialMediaReward {

int SocialMediaRewardSort::Compare(const SocialMediaRewardItem& a, const SocialMediaRewardItem& b) {
    const auto order = std::tie(a.claimed, a.order, a.id) <=> std::tie(b.claimed, b.order, b.id);
    return order < 0 ? -1 : order > 0;
}

void SocialMediaRewardSort::Apply(QList<SocialMediaRewardItem>& items) {
    std::stable_sort(items.begin(), items.end(),
                     [](const auto& a, const auto& b) { return Compare(a, b) < 0; });
}

} // namespace Velk::Model::SocialMediaReward
