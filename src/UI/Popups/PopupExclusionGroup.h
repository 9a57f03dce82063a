#pragma once

#include <vector>

//! A kind of popup that takes turns with others.
class PopupExclusionMember {
public:
    virtual ~PopupExclusionMember() = default;
    //! Shows the next waiting request if it can; true when it did.
    virtual bool TryPumpQueue() = 0;
};

//! Keeps dialogs and banners apart: one kind at a time holds the screen, for as long as it has any to show.
class PopupExclusionGroup {
public:
    //! Members are offered the screen in this order.
    void Register(PopupExclusionMember* member);
    void Unregister(PopupExclusionMember* member);

    bool TryAcquire(PopupExclusionMember* owner);
    //! Offers the screen to the members. Ignored unless this one holds the group.
    void Release(PopupExclusionMember* owner);

    bool IsBusy() const { return currentOwner; }
    bool IsOwnedBy(const PopupExclusionMember* owner) const { return currentOwner == owner; }

private:
    PopupExclusionMember* currentOwner = nullptr;
    std::vector<PopupExclusionMember*> members;
};
