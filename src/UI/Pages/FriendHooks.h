#pragma once

#include <QCoro/QCoroTask>

//! What other areas ask of the friends; found among the components, as those in Neighbours.h.
class FriendHooks {
public:
    virtual ~FriendHooks() = default;
    //! Reads those who ask for friendship again, from the first page or the next.
    virtual QCoro::Task<> LoadIncomingAsync(bool reset = true) = 0;
};
