#pragma once

#include "Core/Records/Model/Friend.h"
#include "Core/Records/Model/UserReport.h"
#include "Host/Scene/SceneComponent.h"
#include "Host/Tasks/Cancellation.h"
#include "Network/Api/WebApi/ApiResult.h"
#include "UI/Pages/FriendHooks.h"

#include <QCoro/QCoroTask>

class FriendApi;
class UserReportsApi;

//! All that the app knows of the user's friends, for every screen: lists, requests, blocked people, search
//! results, and the relationship with one other user. Screens call it, read its lists and listen to its
//! signals.
//!
//! Lists come in pages. A new load of a list replaces the one that is under way. Actions exclude each other:
//! one that comes while another runs does nothing. Each tells whether it succeeded; why not comes through
//! OnError.
class FriendController : public host::SceneComponent, public FriendHooks {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isBusy READ IsBusy NOTIFY busyChanged)

public:
    using FriendDto = Velk::Model::Friend::FriendDto;
    using FriendRequestDto = Velk::Model::Friend::FriendRequestDto;
    using BlockedUserDto = Velk::Model::Friend::BlockedUserDto;
    using UserSearchResultDto = Velk::Model::Friend::UserSearchResultDto;
    using FriendSummaryDto = Velk::Model::Friend::FriendSummaryDto;
    using RelationshipDto = Velk::Model::Friend::RelationshipDto;
    using ReportReasonDto = Velk::Model::Friend::ReportReasonDto;
    using ReportSourceType = Velk::Model::Friend::ReportSourceType;
    using Done = QCoro::Task<bool>;

    using SceneComponent::SceneComponent;
    //! The first one in the loaded scenes, or null.
    static FriendController* find();

    QCoro::Task<> OpenHubAsync() { return LoadSummaryAsync(); }
    QCoro::Task<> LoadSummaryAsync();
    QCoro::Task<> LoadFriendsAsync(bool reset = true, QString usernameFilter = {});
    QCoro::Task<> LoadIncomingAsync(bool reset = true) override;
    QCoro::Task<> LoadOutgoingAsync(bool reset = true);
    QCoro::Task<> LoadBlockedAsync(bool reset = true);
    //! Texts that are too short find nobody.
    QCoro::Task<> SearchAsync(QString query, bool reset = true);
    QCoro::Task<> LoadMoreFriendsAsync() { return LoadFriendsAsync(false); }
    QCoro::Task<> LoadMoreIncomingAsync() { return LoadIncomingAsync(false); }
    QCoro::Task<> LoadMoreOutgoingAsync() { return LoadOutgoingAsync(false); }
    QCoro::Task<> LoadMoreBlockedAsync() { return LoadBlockedAsync(false); }
    QCoro::Task<> LoadMoreSearchAsync() { return SearchAsync(_lastSearchQuery, false); }
    //! Tells whether CurrentRelationship is the answer.
    Done LoadRelationshipAsync(int userId);
    QCoro::Task<> LoadReportReasonsAsync();

    Done SendRequestAsync(int targetUserId);
    Done AcceptRequestAsync(qint64 requestId);
    Done RejectRequestAsync(qint64 requestId, int otherUserId);
    Done RejectRequestAsync(qint64 requestId);
    Done CancelRequestAsync(qint64 requestId);
    Done UnfriendAsync(int friendUserId);
    Done SetFavoriteAsync(int friendUserId, bool value);
    Done SetMuteAsync(int friendUserId, bool value);
    Done BlockAsync(int targetUserId);
    Done UnblockAsync(int targetUserId);
    Done SubmitReportAsync(int reportedUserId, quint8 reasonCode, ReportSourceType sourceType,
                           QString sourceId = {}, QString description = {});

    //! For screens that have changed a relationship: the lists that are shown load anew.
    void NotifyRelationshipChanged();
    bool IsBusy() const { return _busyCount > 0; }
    FriendDto* FindFriend(int userId);
    const QString& lastSearch() const { return _lastSearchQuery; }

    std::optional<FriendSummaryDto> Summary;
    std::optional<RelationshipDto> CurrentRelationship;
    QList<ReportReasonDto> ReportReasons;

    //! Rows as far as they are loaded.
    template <class T>
    struct Paged : QList<T> {
        using QList<T>::operator=;
        bool hasMore = true;
        bool isLoaded = false;        //!< the server has told them, be they none
        std::optional<qint64> cursor; //!< none: the first page
        std::optional<host::CancellationSource> cts;
    };
    Paged<FriendDto> Friends;
    Paged<FriendRequestDto> Incoming, Outgoing;
    Paged<BlockedUserDto> Blocked;
    Paged<UserSearchResultDto> SearchResults;

signals:
    void busyChanged();
    void OnSummaryLoaded();
    void OnFriendsLoaded();
    void OnIncomingLoaded();
    void OnOutgoingLoaded();
    void OnBlockedLoaded();
    void OnSearchLoaded();
    void OnRelationshipLoaded();
    void OnRequestSent(const std::optional<Velk::Model::Friend::SendFriendRequestResult>& answer);
    void OnRequestResponded(const std::optional<Velk::Model::Friend::RespondFriendRequestResult>& answer);
    void OnRequestCancelled();
    void OnUnfriended();
    void OnBlockedUser();
    void OnUnblocked();
    void OnReportSubmitted(const std::optional<Velk::Model::Friend::SubmitUserReportResult>& answer);
    void OnReportReasonsLoaded();
    //! The other one keeps asking.
    void OnSuggestBlock(int userId);
    void OnError(int code, const QString& message);
    void OnRelationshipChanged();
    //! The connection is there (again): what is shown may be old.
    void OnReconnected();
    //! Another user has signed in, and nothing is known any more.
    void OnForgotten();

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override { endPending(); }
    void onDestroyed() override { CancelPending(); }

private:
    using Source = std::optional<host::CancellationSource>;
    template <class Send, class Apply>
    Done load(Source& source, Send send, Apply apply);
    //! A page of a list; `cursorOf` tells where the next one begins.
    template <class T, class Send, class CursorOf>
    QCoro::Task<> loadPage(Paged<T>& list, bool reset, Send send, CursorOf cursorOf,
                           void (FriendController::*loaded)());
    template <class Send, class Apply>
    Done act(Send send, Apply apply);
    template <class Send, class Apply>
    Done toggle(int userId, bool value, bool FriendDto::*flag, Send send, Apply apply);
    void UpsertFriend(const std::optional<FriendDto>& friendship);
    void forget();
    void changeBusy(int by);
    void CancelPending();
    //! Cancels all that runs, and lets the next action through.
    void endPending();
    void HandleFailure(const ApiOutcome& result);

    std::shared_ptr<FriendApi> _friendApi;
    std::shared_ptr<UserReportsApi> _reportsApi;
    Source _summaryCts, _relationshipCts, _actionCts, _reportReasonsCts;
    QString _lastSearchQuery, _friendsUsernameFilter;
    int _busyCount = 0;
    bool _actionInFlight = false;
};
