#pragma once

#include "Core/Records/Field.h"

//! Opens the private chat with a user.
struct InstantConversationRequest {
    Q_GADGET
    FIELD(int, targetUserId) = 0;
    FIELD(std::optional<qint64>, gameId);
    FIELD(std::optional<qint64>, roomId);
};

struct AddConversationMemberRequest {
    Q_GADGET
    FIELD(int, targetUserId) = 0;
    FIELD(quint8, role) = 0;
};

struct DeleteConversationResponse {
    Q_GADGET
    FIELD(bool, deletedForEveryone) = false; //!< rather than only for the one who asked
};
