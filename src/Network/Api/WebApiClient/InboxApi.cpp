#include "Network/Api/WebApiClient/InboxApi.h"

#include "Network/Api/WebApiClient/ApiRoutes.h"

using Velk::Model::Inbox::InboxItemDto;

QCoro::Task<List<InboxItemDto>> InboxApi::GetInboxItems() {
    return Get<List<InboxItemDto>>(ApiRoutes::InBoxBase);
}

QCoro::Task<std::optional<InboxItemDto>> InboxApi::GetInboxItemDetail(qint64 id) {
    return Get<InboxItemDto>(ApiRoutes::GetInboxItem(id));
}
