#pragma once

#include "Core/Records/User.h"

//! The people of the older pages, by how the user stands with them. All lists are null at first.
struct RelationshipData {
    Q_GADGET
    FIELD(List<::Friend>, GetListFromServer);
    FIELD(List<::Friend>, Friends);
    FIELD(List<::Friend>, BlockedLists);
    FIELD(List<::Friend>, Requests);
    FIELD(List<::Friend>, Favorites);
    FIELD(List<::Friend>, Mutes);
    FIELD(List<::Friend>, SendRequests);
};
