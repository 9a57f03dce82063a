#include "platform/Rooms/Seats.h"

#include <bit>

namespace platform::seats {

int count(const ::Room& room) { return std::bit_width(unsigned(room.MaxPlayerNumber.value_or(1))) - 1; }

std::shared_ptr<::Present> of(const ::Room& room, int user) {
    for (const auto& present : room.Presents)
        if (present->UserId == user && isHere(*present)) return present;
    return nullptr;
}

std::shared_ptr<::Present> on(const ::Room& room, int chair) {
    for (const auto& present : room.Presents)
        if (isSeated(*present) && present->ChairNumber == chair) return present;
    return nullptr;
}

int firstFree(const ::Room& room) {
    for (int chair = 0; chair < count(room); ++chair)
        if (!on(room, chair)) return chair;
    return -1;
}

bool areAllReady(const ::Room& room) {
    for (int chair = 0; chair < count(room); ++chair) {
        const auto present = on(room, chair);
        if (!present || !isReady(*present)) return false;
    }
    return true;
}

} // namespace platform::seats
