/*
 * Lets one member at a time own the screen and, on release, offers it to the members in order of
 * registration until one takes it.
 */
#include "UI/Popups/PopupExclusionGroup.h"

#include <algorithm>

void PopupExclusionGroup::Register(PopupExclusionMember* member) {
    if (member && std::find(members.begin(), members.end(), member) == members.end())
        members.push_back(member);
}

void PopupExclusionGroup::Unregister(PopupExclusionMember* member) { std::erase(members, member); }

bool PopupExclusionGroup::TryAcquire(PopupExclusionMember* owner) {
    if (!currentOwner) currentOwner = owner;
    // True again for the member that already owns it.
    return currentOwner == owner;
}

void PopupExclusionGroup::Release(PopupExclusionMember* owner) {
    if (!owner || currentOwner != owner) return;
    currentOwner = nullptr;
    // A copy, as showing a request may change the list.
    const auto offered = members;
    for (PopupExclusionMember* member : offered)
        if (IsBusy() || member->TryPumpQueue()) return;
}
