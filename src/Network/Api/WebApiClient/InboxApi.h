#pragma once

#include "Core/Records/Model/Inbox.h"
#include "Network/Api/WebApi/WebApiBase.h"

//! The inbox. Null on failure.
class InboxApi : public WebApiBase {
public:
    explicit InboxApi(ApiContext app) : WebApiBase(std::move(app)) {}

    Value<List<Velk::Model::Inbox::InboxItemDto>> GetInboxItems();
    //! The message with its content.
    Value<Velk::Model::Inbox::InboxItemDto> GetInboxItemDetail(qint64 id);
};
