#pragma once

#include "Core/Records/Field.h"

namespace Velk::Model::Inbox {

//! A block of a message's content.
struct InboxContentDto {
    Q_GADGET
    FIELD(int, type) = 0; //!< kind of block
    FIELD(QString, value);
    FIELD(QString, link);
};

struct InboxItemDto {
    Q_GADGET
    FIELD(qint64, id) = 0;
    FIELD(QString, title);
    FIELD(int, category) = 0;
    FIELD(QString, description);
    FIELD(DateTime, createdAt);
    FIELD(bool, isRead) = false;
    FIELD(List<InboxContentDto>, listItem);
};

} // namespace Velk::Model::Inbox
