#pragma once

#include "Core/Records/Model/Friend.h"
#include "Host/Scene/SceneComponent.h"
#include "Host/Tasks/Cancellation.h"
#include "Network/Api/WebApi/ApiResult.h"

#include <QCoro/QCoroTask>

class FriendApi;

//! The friends service of earlier versions, beside FriendController: it keeps lists of its own, shows
//! nothing, and tells only the log.
class FriendSystemManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int defaultPageSize MEMBER defaultPageSize)

public:
    using SceneComponent::SceneComponent;

    QCoro::Task<> OpenHubAsync();
    QCoro::Task<> RefreshSummaryAsync();
    QCoro::Task<> RefreshFriendsAsync(QString usernameFilter = {}, bool favoritesOnly = false);
    QCoro::Task<> LoadMoreFriendsAsync(QString usernameFilter = {}, bool favoritesOnly = false);
    QCoro::Task<> RefreshIncomingRequestsAsync();
    QCoro::Task<> LoadMoreIncomingRequestsAsync();
    QCoro::Task<> RefreshOutgoingRequestsAsync();
    QCoro::Task<> LoadMoreOutgoingRequestsAsync();
    QCoro::Task<> RefreshBlockedAsync();
    QCoro::Task<> LoadMoreBlockedAsync();
    QCoro::Task<> SearchUsersAsync(QString query, bool resetPaging = true);
    QCoro::Task<> GetRelationshipAsync(int targetUserId);

    QCoro::Task<> SendFriendRequestAsync(int targetUserId);
    QCoro::Task<> AcceptRequestAsync(qint64 requestId);
    QCoro::Task<> RejectRequestAsync(qint64 requestId);
    QCoro::Task<> CancelRequestAsync(qint64 requestId);
    QCoro::Task<> UnfriendAsync(int friendUserId);
    QCoro::Task<> SetFavoriteAsync(int friendUserId, bool value);
    QCoro::Task<> SetMuteAsync(int friendUserId, bool value);
    QCoro::Task<> BlockAsync(int targetUserId);
    QCoro::Task<> UnblockAsync(int targetUserId);

    int defaultPageSize = 30;
    std::optional<Velk::Model::Friend::FriendSummaryDto> _summary;
    QList<Velk::Model::Friend::FriendDto> _friends;
    QList<Velk::Model::Friend::FriendRequestDto> _incomingRequests, _outgoingRequests;
    QList<Velk::Model::Friend::BlockedUserDto> _blockedUsers;
    QList<Velk::Model::Friend::UserSearchResultDto> _searchResults;

protected:
    void onCreated() override;
    void onDestroyed() override;

private:
    using Cursor = std::optional<qint64>;
    bool CanCallApi() const;
    //! Logs what went wrong. An answer without a value counts as a failure.
    template <class T>
    static bool HandleResult(const ApiResult<T>& result, const char16_t* actionName);
    template <class T>
    QCoro::Task<> act(std::function<QCoro::Task<ApiResult<T>>()> call, const char16_t* actionName,
                      std::function<QString(const ApiResult<T>&)> line);
    template <class Row, class Page, class Id, class RowText>
    static void append(QList<Row>& list, Cursor& cursor, const Page& page, const char* title, Id id,
                       RowText text);

    std::shared_ptr<FriendApi> _friendApi;
    std::optional<host::CancellationSource> _cts;
    Cursor _friendsBefore, _incomingBefore, _outgoingBefore, _blockedBefore, _searchBefore;
    QString _activeSearchQuery;
};
