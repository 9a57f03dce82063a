#pragma once

#include <QCoro/QCoroTask>

//! The list of conversations, for those who open one elsewhere.
class ConversationHooks {
public:
    virtual ~ConversationHooks() = default;
    //! Reads the list of conversations anew: one was opened or changed elsewhere.
    virtual void refresh() = 0;
};

//! Opens the conversation with a user, from the game at hand if there is one, and tells whether that worked.
QCoro::Task<bool> openDirectMessage(int userId);
