/*
 * Loads friends, requests, blocked users and search results page by page, changes them on the
 * server, and announces each result by a signal. Reads go through load(), where a newer request
 * for the same thing cancels the older. Changes go through act() or toggle(), which share
 * _actionInFlight, so that one runs at a time and others are refused. After an await each of them
 * checks its token, because forget() may have emptied everything for another account. onCreated()
 * has to run first, as it supplies the API objects.
 */
#include "FriendController.h"

#include "Core/App/VelkManager.h"
#include "FriendErrorParser.h"
#include "Host/Scene/Scenes.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/AccountChange.h"
#include "Network/Api/WebApiClient/FriendApi.h"
#include "Network/Api/WebApiClient/UserReportsApi.h"
#include "Network/Socket/Services/SocketService.h"

#include <algorithm>

using namespace Velk::Model::Friend;

// Null when there are no scenes, so callers must test the result.
FriendController* FriendController::find() {
    auto* scenes = host::Scenes::instance();
    return scenes ? scenes->find<FriendController>() : nullptr;
}

void FriendController::onCreated() {
    VelkManager* root = VelkManager::Instance();
    // Without a root the API pointers stay null, and the loading and changing methods then return
    // without doing anything.
    if (!root) return;
    _friendApi = root->friendApi ? root->friendApi : std::make_shared<FriendApi>(root);
    _reportsApi = std::make_shared<UserReportsApi>(root);
    connect(&AccountChange::instance(), &AccountChange::happened, this, &FriendController::forget);
    Network::onEachConnection(this, [this] {
        // A hidden controller skips this, since onShown() loads afresh anyway. OnReconnected is
        // sent without waiting for the summary.
        if (!isShown()) return;
        host::detach(LoadSummaryAsync(), QStringLiteral("friends"));
        emit OnReconnected();
    });
}

void FriendController::forget() {
    // Has to come before the clearing: the cancelled tokens keep late answers from filling the
    // emptied lists with the previous account's rows.
    endPending();
    Summary.reset();
    CurrentRelationship.reset();
    const auto empty = [](auto& list) {
        list.clear();
        list.cursor.reset();
        // True together with isLoaded false means that nothing is known yet, so the loaders don't
        // take the list for finished.
        list.hasMore = true;
        list.isLoaded = false;
    };
    empty(Friends);
    empty(Incoming);
    empty(Outgoing);
    empty(Blocked);
    empty(SearchResults);
    emit OnForgotten();
    emit OnSummaryLoaded();
}

void FriendController::onShown() { host::detach(OpenHubAsync(), QStringLiteral("friends")); }

void FriendController::endPending() {
    // Cancelling comes first, so that when the gate opens each old action already finds its token
    // cancelled and leaves the gate alone.
    CancelPending();
    _actionInFlight = false;
    changeBusy(-_busyCount);
}

void FriendController::changeBusy(int by) {
    const bool wasBusy = IsBusy();
    // A load that was cancelled still takes off its one when it ends. After the count was set to
    // 0, the floor keeps it from becoming -1.
    _busyCount = std::max(0, _busyCount + by);
    if (wasBusy != IsBusy()) emit busyChanged();
}

static void cancel(std::optional<host::CancellationSource>& source) {
    // The source is emptied before cancel() runs, so code that this wakes up finds it empty and
    // can't cancel it again.
    if (auto pending = std::exchange(source, std::nullopt)) pending->cancel();
}

void FriendController::CancelPending() {
    // A new source has to be added here, or forget() would leave its request running.
    for (Source* source : {&_summaryCts, &Friends.cts, &Incoming.cts, &Outgoing.cts, &Blocked.cts,
                           &SearchResults.cts, &_relationshipCts, &_actionCts, &_reportReasonsCts})
        cancel(*source);
}

void FriendController::HandleFailure(const ApiOutcome& result) {
    std::optional<Response> error;
    // A cancelled request was replaced or given up on purpose, so the user hears nothing of it.
    if (result.ErrorKind() == ApiErrorKind::Cancelled) return;
    // An id of 0 goes with errors for which no server code was read. Otherwise the parsed title is
    // used, then the raw error text if the title is null, and at last a fixed text if that is null
    // too.
    if (result.ErrorKind() == ApiErrorKind::Auth)
        emit OnError(0, QStringLiteral("Authentication failed"));
    else if (FriendErrorParser::TryParse(result, error))
        emit OnError(error->id, error->title.isNull() ? result.Error() : error->title);
    else
        emit OnError(0, result.Error().isNull() ? QStringLiteral("Unknown error") : result.Error());
}

void FriendController::NotifyRelationshipChanged() {
    VelkLog::Log("NotifyRelationshipChanged");
    emit OnRelationshipChanged();
}

// Loading

template <class Send, class Apply>
FriendController::Done FriendController::load(Source& source, Send send, Apply apply) {
    // One source stands for one kind of data, so a second load ends the first and the later
    // request wins.
    cancel(source);
    source.emplace();
    // This copy stays with its own request. After the wait, source may already hold the token of a
    // newer load, which would tell nothing about this one.
    const host::CancellationToken token = source->token();
    changeBusy(1);
    const auto result = co_await whileAlive(this, send(token));
    // An answer that comes after the screen was hidden is dropped, even a good one, and the caller
    // gets false.
    const bool isWanted = isShown() && !token.isCancelled();
    if (isWanted) {
        if (result.IsSuccess())
            apply(result.Value());
        else
            HandleFailure(result);
    }
    // Reached on success, failure and cancellation alike, to match the +1 above.
    changeBusy(-1);
    co_return isWanted&& result.IsSuccess();
}

// Loads one page into a list: with reset the first page replaces the rows, without it the next one
// is added. cursorOf works out from the new rows where the following page begins, and loaded is
// the signal to send at the end.
template <class T, class Send, class CursorOf>
QCoro::Task<> FriendController::loadPage(Paged<T>& list, bool reset, Send send, CursorOf cursorOf,
                                         void (FriendController::*loaded)()) {
    // What is known stays until there is something newer
    auto loading = load(list.cts, send, [this, &list, reset, cursorOf, loaded](const auto& page) {
        if (loaded == &FriendController::OnIncomingLoaded) VelkLog::Log("ApplyIncomingPage");
        // The clearing waits for the answer, so a failed reload leaves the old rows, cursor and
        // flags as they were.
        if (reset) {
            list.clear();
            list.cursor.reset();
            list.isLoaded = true;
        }
        // No page or null items end the paging. After a reset the list is then empty but counts as
        // loaded.
        if (!page || page->items.isNull()) {
            list.hasMore = false;
        } else {
            list.append(page->items);
            list.hasMore = page->hasMore;
            // The old cursor is passed along so that cursorOf can keep it when the page brought no
            // rows.
            list.cursor = cursorOf(page->items, list.cursor);
        }
        // Sent last, so listeners find rows, hasMore and cursor already in agreement.
        emit(this->*loaded)();
    });
    co_await std::move(loading);
}

QCoro::Task<> FriendController::LoadSummaryAsync() {
    // Other methods await this after a change, to bring the summary into line with what the server
    // now holds.
    if (!_friendApi) co_return;
    co_await load(
        _summaryCts, [this](const auto& token) { return _friendApi->GetSummaryAsync(token); },
        [this](const auto& summary) {
            Summary = summary;
            emit OnSummaryLoaded();
        });
}

//! Favourites come first on every page, out of the order in which friendships are counted.
static std::optional<qint64> FindLastNonFavoriteFriendshipId(const QList<FriendDto>& items) {
    // Searching from the end finds the last ordinary friendship. For the ids 90 and 12 as
    // favourites, then 57 and 55, the cursor becomes 55. If the page holds favourites alone, the
    // last of them, 12, has to serve.
    for (auto row = items.rbegin(); row != items.rend(); ++row)
        if (!row->isFavorite) return row->id;
    return items.isEmpty() ? std::nullopt : std::optional<qint64>(items.last().id);
}

QCoro::Task<> FriendController::LoadFriendsAsync(bool reset, QString usernameFilter) {
    if (!_friendApi) co_return;
    if (reset) {
        // Kept for the pages that follow: without reset the filter passed in is ignored, so that
        // all pages belong to the same search.
        _friendsUsernameFilter = usernameFilter;
    } else if (!Friends.hasMore || !Friends.cursor) {
        // Without a cursor the request would ask for the first page again and add its rows twice.
        Friends.hasMore = false;
        co_return;
    }
    const auto before = reset ? std::nullopt : Friends.cursor;
    // An empty page gives a null cursor here, unlike with lastId(), and the next call without
    // reset then stops at the test above.
    auto loading = loadPage(
        Friends, reset,
        [this, before](const auto& token) {
            return _friendApi->GetFriendsAsync(before, FriendLimits::DefaultPageSize, false,
                                               _friendsUsernameFilter, token);
        },
        [](const auto& items, const auto&) { return FindLastNonFavoriteFriendshipId(items); },
        &FriendController::OnFriendsLoaded);
    co_await std::move(loading);
}

//! The id of a page's last row; an empty page leaves the cursor.
template <class Id>
static auto lastId(Id id) {
    // The lists name their ids differently, so the caller says which field counts. With the
    // request ids 40, 38 and 35 on a page, the next one is asked for before 35.
    return [id](const auto& items, std::optional<qint64> cursor) {
        return items.isEmpty() ? cursor : std::optional<qint64>(id(items.last()));
    };
}

QCoro::Task<> FriendController::LoadIncomingAsync(bool reset) {
    // Without reset a finished list sends no request. With reset hasMore is ignored, so the list
    // can be read again from the start.
    if (!_friendApi || (!reset && !Incoming.hasMore)) co_return;
    const auto before = reset ? std::nullopt : Incoming.cursor;
    auto loading = loadPage(
        Incoming, reset,
        [this, before](const auto& token) {
            return _friendApi->GetIncomingRequestsAsync(before, FriendLimits::DefaultPageSize, token);
        },
        lastId([](const auto& row) { return row.requestId; }), &FriendController::OnIncomingLoaded);
    co_await std::move(loading);
}

QCoro::Task<> FriendController::LoadOutgoingAsync(bool reset) {
    // Outgoing has a source of its own, so this can run beside LoadIncomingAsync() without either
    // cancelling the other.
    if (!_friendApi || (!reset && !Outgoing.hasMore)) co_return;
    const auto before = reset ? std::nullopt : Outgoing.cursor;
    auto loading = loadPage(
        Outgoing, reset,
        [this, before](const auto& token) {
            return _friendApi->GetOutgoingRequestsAsync(before, FriendLimits::DefaultPageSize, token);
        },
        lastId([](const auto& row) { return row.requestId; }), &FriendController::OnOutgoingLoaded);
    co_await std::move(loading);
}

QCoro::Task<> FriendController::LoadBlockedAsync(bool reset) {
    if (!_friendApi || (!reset && !Blocked.hasMore)) co_return;
    const auto before = reset ? std::nullopt : Blocked.cursor;
    auto loading = loadPage(
        Blocked, reset,
        [this, before](const auto& token) {
            return _friendApi->GetBlockedAsync(before, FriendLimits::DefaultPageSize, token);
        },
        lastId([](const auto& row) { return row.id; }), &FriendController::OnBlockedLoaded);
    co_await std::move(loading);
}

QCoro::Task<> FriendController::SearchAsync(QString query, bool reset) {
    if (!_friendApi) co_return;
    // Trimmed before the length is tested, so blanks can't make up the minimum.
    query = query.trimmed();
    if (query.size() < FriendLimits::SearchMinLength) {
        // An earlier search may still be running, and its answer would fill the list under a text
        // that is now too short.
        cancel(SearchResults.cts);
        SearchResults.clear();
        SearchResults.hasMore = false;
        SearchResults.cursor.reset();
        _lastSearchQuery = query;
        emit OnSearchLoaded();
        co_return;
    }
    // A further page is loaded only for the text that the present rows belong to; otherwise the
    // results of two searches would mix.
    if (reset)
        _lastSearchQuery = query;
    else if (!SearchResults.hasMore || query != _lastSearchQuery)
        co_return;
    const auto before = reset ? std::nullopt : SearchResults.cursor;
    auto loading = loadPage(
        SearchResults, reset,
        [this, before](const auto& token) {
            return _friendApi->SearchUsersAsync(_lastSearchQuery, before, FriendLimits::DefaultPageSize,
                                                token);
        },
        [](const auto& items, std::optional<qint64> cursor) {
            if (items.isEmpty()) return cursor;
            // The next page is asked for by the last user's id. A last row without a user gives a
            // null cursor.
            const auto& user = items.last().user;
            return user ? std::optional<qint64>(user->userId) : std::nullopt;
        },
        &FriendController::OnSearchLoaded);
    co_await std::move(loading);
}

FriendController::Done FriendController::LoadRelationshipAsync(int userId) {
    // Users share one source, so asking about a second user drops the question about the first. On
    // false CurrentRelationship still holds what was there before, so look at the result before
    // reading it.
    if (!_friendApi) co_return false;
    auto loading = load(
        _relationshipCts,
        [this, userId](const auto& token) { return _friendApi->GetRelationshipAsync(userId, token); },
        [this](const auto& relationship) {
            CurrentRelationship = relationship;
            emit OnRelationshipLoaded();
        });
    co_return co_await std::move(loading);
}

QCoro::Task<> FriendController::LoadReportReasonsAsync() {
    // These come from the reports API, so they don't depend on _friendApi.
    if (!_reportsApi) co_return;
    co_await load(
        _reportReasonsCts, [this](const auto& token) { return _reportsApi->GetReasonsAsync(token); },
        [this](const auto& reasons) {
            ReportReasons = reasons;
            emit OnReportReasonsLoaded();
        });
}

// Rows

FriendDto* FriendController::FindFriend(int userId) {
    // The pointer leads into Friends and is good only until that list changes; look it up again
    // after each co_await.
    const auto found = std::find_if(Friends.begin(), Friends.end(), [userId](const auto& row) {
        return row.user && row.user->userId == userId;
    });
    return found == Friends.end() ? nullptr : &*found;
}

template <class T>
static void removeUser(QList<T>& list, int userId) {
    // Rows without a user never match and stay.
    list.removeIf([userId](const T& row) { return row.user && row.user->userId == userId; });
}
static void removeRequest(QList<FriendRequestDto>& list, qint64 requestId) {
    list.removeIf([requestId](const auto& row) { return row.requestId == requestId; });
}

void FriendController::UpsertFriend(const std::optional<FriendDto>& friendship) {
    // Without a user the row couldn't be matched with an existing one, so nothing is done.
    if (!friendship || !friendship->user) return;
    // The old row goes first, so a friend is never listed twice.
    removeUser(Friends, friendship->user->userId);
    // A favourite goes to the front, as on the server's pages, and anyone else to the end.
    Friends.insert(friendship->isFavorite ? 0 : Friends.size(), *friendship);
    emit OnFriendsLoaded();
}

// Actions

template <class Send, class Apply>
FriendController::Done FriendController::act(Send send, Apply apply) {
    // A refused action returns false without OnError, so the caller can't tell it from a failed
    // one by the result alone.
    if (!_friendApi || _actionInFlight) co_return false;
    cancel(_actionCts);
    _actionCts.emplace();
    const host::CancellationToken token = _actionCts->token();
    // Set before the first suspension, so that a second click during the wait meets a closed gate.
    _actionInFlight = true;
    changeBusy(1);
    const auto result = co_await whileAlive(this, send(token));
    if (token.isCancelled()) co_return false; // endPending() has opened the gate
    const bool isDone = result.IsSuccess();
    // The gate stays closed until apply has ended, including the summary it may load. apply lives
    // in this coroutine's frame, so what its lambda has captured outlasts the lambda's own waits.
    if (isDone)
        co_await apply(result.Value());
    else
        HandleFailure(result);
    // forget() may also have run during apply. The gate may by then belong to a newer action, so
    // it is left alone, but the result still says that the server did its part.
    if (token.isCancelled()) co_return isDone;
    _actionInFlight = false;
    changeBusy(-1);
    co_return isDone;
}

FriendController::Done FriendController::SendRequestAsync(int targetUserId) {
    return act(
        [this, targetUserId](const auto& token) { return _friendApi->SendRequestAsync(targetUserId, token); },
        [this](const auto answer) -> QCoro::Task<> {
            emit OnRequestSent(answer);
            // When the server accepts at once, the friendship comes with the answer and needs no
            // reload of the list.
            if (answer && answer->autoAccepted) UpsertFriend(answer->friend_);
            co_await whileAlive(this, LoadSummaryAsync());
        });
}

FriendController::Done FriendController::AcceptRequestAsync(qint64 requestId) {
    return act(
        [this, requestId](const auto& token) { return _friendApi->AcceptRequestAsync(requestId, token); },
        [this, requestId](const auto answer) -> QCoro::Task<> {
            // Sent before the row is removed, so directly connected listeners can still find the
            // request in Incoming.
            emit OnRequestResponded(answer);
            removeRequest(Incoming, requestId);
            if (answer) UpsertFriend(answer->friend_);
            co_await whileAlive(this, LoadSummaryAsync());
        });
}

FriendController::Done FriendController::RejectRequestAsync(qint64 requestId, int otherUserId) {
    return act(
        [this, requestId](const auto& token) { return _friendApi->RejectRequestAsync(requestId, token); },
        [this, requestId, otherUserId](const auto answer) -> QCoro::Task<> {
            emit OnRequestResponded(answer);
            removeRequest(Incoming, requestId);
            // suggestBlock must be present and true. A user id of 0 means that the sender isn't
            // known, and then nobody is suggested.
            if (answer && answer->suggestBlock == true && otherUserId) emit OnSuggestBlock(otherUserId);
            co_await whileAlive(this, LoadSummaryAsync());
        });
}

FriendController::Done FriendController::RejectRequestAsync(qint64 requestId) {
    // The caller has only the request id, so the sender is looked up among the loaded rows. If it
    // isn't there, 0 is passed and the rejection goes ahead without a suggestion to block.
    for (const auto& row : Incoming)
        if (row.requestId == requestId && row.user) return RejectRequestAsync(requestId, row.user->userId);
    return RejectRequestAsync(requestId, 0);
}

FriendController::Done FriendController::CancelRequestAsync(qint64 requestId) {
    return act(
        [this, requestId](const auto& token) { return _friendApi->CancelRequestAsync(requestId, token); },
        [this, requestId](const auto&) -> QCoro::Task<> {
            // Removed before the signal, so listeners already see the list without it.
            removeRequest(Outgoing, requestId);
            emit OnRequestCancelled();
            co_await whileAlive(this, LoadSummaryAsync());
        });
}

FriendController::Done FriendController::UnfriendAsync(int friendUserId) {
    return act(
        [this, friendUserId](const auto& token) { return _friendApi->UnfriendAsync(friendUserId, token); },
        [this, friendUserId](const auto&) -> QCoro::Task<> {
            // Matched by the user's id, not by that of the friendship.
            removeUser(Friends, friendUserId);
            emit OnUnfriended();
            co_await whileAlive(this, LoadSummaryAsync());
        });
}

FriendController::Done FriendController::BlockAsync(int targetUserId) {
    return act(
        [this, targetUserId](const auto& token) { return _friendApi->BlockAsync(targetUserId, token); },
        [this, targetUserId](const auto&) -> QCoro::Task<> {
            // A block ends the friendship and the requests in both directions, so the user leaves
            // all three lists. Blocked isn't touched here and shows the user after its next load.
            removeUser(Friends, targetUserId);
            removeUser(Incoming, targetUserId);
            removeUser(Outgoing, targetUserId);
            emit OnBlockedUser();
            co_await whileAlive(this, LoadSummaryAsync());
        });
}

FriendController::Done FriendController::UnblockAsync(int targetUserId) {
    return act(
        [this, targetUserId](const auto& token) { return _friendApi->UnblockAsync(targetUserId, token); },
        [this, targetUserId](const auto&) -> QCoro::Task<> {
            // Only this list changes; the user doesn't return to Friends, and the summary isn't
            // loaded again.
            removeUser(Blocked, targetUserId);
            emit OnUnblocked();
            co_return;
        });
}

FriendController::Done FriendController::SubmitReportAsync(int reportedUserId, quint8 reasonCode,
                                                           ReportSourceType sourceType, QString sourceId,
                                                           QString description) {
    // act() tests _friendApi but not this API, so it is tested here. A running action is refused
    // before the length is looked at, so no error is sent for it.
    if (!_reportsApi || _actionInFlight) co_return false;
    // A text of exactly the maximum passes; one character more is refused without asking the
    // server.
    if (description.size() > UserReportLimits::DescriptionMaxLength) {
        emit OnError(
            UserReportErrorCodes::DescriptionTooLong,
            QStringLiteral("Description max %1 characters").arg(UserReportLimits::DescriptionMaxLength));
        co_return false;
    }
    auto reporting = act(
        [=, this](const auto& token) {
            return _reportsApi->SubmitReportAsync(reportedUserId, reasonCode, sourceType, sourceId,
                                                  description, token);
        },
        [this](const auto answer) -> QCoro::Task<> {
            emit OnReportSubmitted(answer);
            co_return;
        });
    co_return co_await std::move(reporting);
}

//! The flag changes at once, and back when the server refuses.
template <class Send, class Apply>
FriendController::Done FriendController::toggle(int userId, bool value, bool FriendDto::*flag, Send send,
                                                Apply apply) {
    if (!_friendApi || _actionInFlight) co_return false;
    // Looks the row up on each call, because a reload during the wait may have replaced or dropped
    // it. Without a row nothing happens.
    const auto set = [this, userId, flag](bool to) {
        if (FriendDto* row = FindFriend(userId)) row->*flag = to;
    };
    const FriendDto* row = FindFriend(userId);
    // Null when the friend isn't loaded, and then there is nothing to put back later.
    const auto previous = row ? std::optional<bool>(row->*flag) : std::nullopt;
    set(value);
    cancel(_actionCts);
    _actionCts.emplace();
    const host::CancellationToken token = _actionCts->token();
    _actionInFlight = true;
    // Unlike act(), this leaves the busy count alone, as the new value is already in the row.
    const auto result = co_await whileAlive(this, send(token));
    // The row may have been loaded anew in the meantime
    if (result.IsSuccess()) {
        set(value);
        co_await apply();
    } else {
        // If isMuted was false and the server refuses true, it becomes false again. This happens
        // on a cancelled request too, but HandleFailure() stays silent then.
        if (previous) set(*previous);
        HandleFailure(result);
    }
    // After a cancellation endPending() has already opened the gate, and a newer action may have
    // closed it again.
    if (!token.isCancelled()) _actionInFlight = false;
    co_return result.IsSuccess();
}

FriendController::Done FriendController::SetFavoriteAsync(int friendUserId, bool value) {
    // Only the flag changes: the row keeps its place in Friends until the list is loaded again.
    // The signal comes after the summary has been dealt with.
    return toggle(
        friendUserId, value, &FriendDto::isFavorite,
        [=, this](const auto& token) { return _friendApi->SetFavoriteAsync(friendUserId, value, token); },
        [this]() -> QCoro::Task<> {
            co_await whileAlive(this, LoadSummaryAsync());
            emit OnFriendsLoaded();
        });
}

FriendController::Done FriendController::SetMuteAsync(int friendUserId, bool value) {
    // The summary isn't loaded again here, so the signal follows the server's answer directly.
    return toggle(
        friendUserId, value, &FriendDto::isMuted,
        [=, this](const auto& token) { return _friendApi->SetMuteAsync(friendUserId, value, token); },
        [this]() -> QCoro::Task<> {
            emit OnFriendsLoaded();
            co_return;
        });
}
