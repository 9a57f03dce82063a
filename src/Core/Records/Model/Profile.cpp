#include "Core/Records/Model/Profile.h"

#include <algorithm>
#include <tuple>

namespace Velk::Model::Profile {

bool ProfilePictureItem::IsEquipped(const QString& currentAvatar) const {
    return !imageUrl.isEmpty() && imageUrl.compare(currentAvatar, Qt::CaseInsensitive) == 0;
}

static auto sortKey(const ProfilePictureItem& item) {
    return std::tuple(item.basePrice.value_or(0), item.displayOrder, item.id);
}

int ProfilePictureSort::Compare(const ProfilePictureItem& a, const ProfilePictureItem& b) {
    const auto order = sortKey(a) <=> sortKey(b);
    return order < 0 ? -1 : order > 0;
}

void ProfilePictureSort::Apply(QList<ProfilePictureItem>& items) {
    std::stable_sort(items.begin(), items.end(),
                     [](const auto& a, const auto& b) { return Compare(a, b) < 0; });
}

} // namespace Velk::Model::Profile
