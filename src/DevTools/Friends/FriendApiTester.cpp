/*
 * Lets a developer fire single calls of the friends and reports API and read the answers in the
 * log. Creation picks the two clients, then registers the tests: first those that read lists, then
 * those that act on a user, a request or a report. A test is a lambda that starts the call and
 * hands its task to make, together with a label and a function that logs the result. The inputs
 * come from the object's properties at the moment a test runs, so values changed in QML count for
 * the next run without registering anything again.
 */
#include "DevTools/Friends/FriendApiTester.h"

#include "Core/App/VelkManager.h"
#include "Network/Api/WebApiClient/FriendApi.h"
#include "Network/Api/WebApiClient/UserReportsApi.h"

using namespace Velk::Model::Friend;

// Caps the rows that go to the log, not those that are asked for: a page of 25 logs count=25 and
// then rows 0 to 9.
static constexpr int ShownRows = 10;

// Without a VelkManager both clients stay null, yet the tests are still registered. Each of them
// then ends in there() when it is run, so the list looks the same either way.
void FriendApiTester::onCreated() {
    setFeature("Friend");
    if (VelkManager* root = VelkManager::Instance()) {
        // Prefers the client that the app itself uses, so that the tests work on the same object;
        // a separate one is made if the app has none.
        _friendApi = root->friendApi ? root->friendApi : std::make_shared<FriendApi>(root);
        _reportsApi = std::make_shared<UserReportsApi>(root);
    }
    addLists();
    addActions();
    // Comes after both groups are added, so that whoever listens finds the list complete.
    emit ready();
}

//! Ends a test whose client or answer is missing.
template <class T>
static const T& there(const T& value) {
    // Used at two moments: on a client while the call is being started, and on an answer inside
    // the function that logs it. The reference handed back is the argument's own, so it is good
    // for as long as that argument lives.
    if (!value) throw std::runtime_error("nothing is there");
    return value;
}

// The names stand in the order of the enum's numbers, so a new status has to be added at the
// matching place.
static QString nameOf(RelationshipStatus status) {
    static const char* const names[] = {"None", "RequestSent", "RequestReceived", "Friends", "Blocked"};
    // The cast to size_t lets one comparison cover both ends, as a negative number turns into a
    // huge one. Status 3 gives "Friends"; an unknown 7 gives "7" and doesn't read past the table.
    return size_t(status) < std::size(names) ? QString::fromLatin1(names[size_t(status)])
                                             : QString::number(int(status));
}

// A missing user gives a bare ":", which keeps the row's shape. The username goes in last, so a
// "%1" inside it stays as it is.
static QString person(const std::optional<FriendBaseUser>& user) {
    return user ? QStringLiteral("%1:%2").arg(user->userId).arg(user->username) : QStringLiteral(":");
}

// Page is whatever can be tested for presence and then has items, hasMore and pageSize. A missing
// page is no failure here: it logs count=0, leaves the other two fields empty and prints no rows.
// rowText turns one item into its line, which is how lists with different rows share this code.
template <class Page, class RowText>
void FriendApiTester::showPage(const QString& label, const Page& page, RowText rowText) {
    const qsizetype count = page ? page->items.size() : 0;
    VelkLog::Log(QStringLiteral("[Friend] %1 ok: count=%2, hasMore=%3, pageSize=%4")
                     .arg(label, text(count), page ? text(page->hasMore) : QString(),
                          page ? text(page->pageSize) : QString()));
    // The type is spelled out because ShownRows is an int and count a qsizetype, and std::min
    // won't deduce one type from two.
    for (qsizetype i = 0; i < std::min<qsizetype>(ShownRows, count); ++i)
        VelkLog::Log(QStringLiteral("  [%1] %2").arg(text(i), rowText(page->items[i])));
}

// Registers the tests that fetch something. They hold this and read the filter, the query and the
// target only when run, so the object has to outlive them.
void FriendApiTester::addLists() {
    // Being a constant expression, it can be used in the lambdas below without being captured.
    constexpr int size = FriendLimits::DefaultPageSize;
    // Shared by the incoming and outgoing lists, which have the same row type. The tests capture
    // it by copy, since they run long after this function has returned.
    const auto requestRow = [](const FriendRequestDto& row) {
        return QStringLiteral("req=%1 user=%2").arg(text(row.requestId), person(row.user));
    };
    addTest("Test GET Summary", "TestGetSummary", [this] {
        return make(there(_friendApi)->GetSummaryAsync(), "SUMMARY", [](const auto& result) {
            const auto& summary = there(result.Value());
            VelkLog::Log(QStringLiteral("[Friend] SUMMARY ok: friends=%1, incoming=%2, favorites=%3")
                             .arg(summary->friendCount)
                             .arg(summary->incomingRequestCount)
                             .arg(summary->favoriteCount));
        });
    });
    addTest("Test GET Friends", "TestGetFriends", [this] {
        // A filter of nothing but spaces counts as none and becomes a null string. Any other goes
        // out untrimmed, so " ali" keeps its leading space.
        const QString filter = friendsUsernameFilter.trimmed().isEmpty() ? QString() : friendsUsernameFilter;
        return make(there(_friendApi)->GetFriendsAsync({}, size, false, filter), "FRIENDS",
                    [](const auto& result) {
                        showPage("FRIENDS", result.Value(), [](const FriendDto& row) {
                            return QStringLiteral("%1 fav=%2 mute=%3 id=%4")
                                .arg(person(row.user), text(row.isFavorite), text(row.isMuted), text(row.id));
                        });
                    });
    });
    addTest("Test GET Incoming", "TestGetIncoming", [this, requestRow] {
        return make(there(_friendApi)->GetIncomingRequestsAsync({}, size), "INCOMING",
                    [requestRow](const auto& result) { showPage("INCOMING", result.Value(), requestRow); });
    });
    addTest("Test GET Outgoing", "TestGetOutgoing", [this, requestRow] {
        return make(there(_friendApi)->GetOutgoingRequestsAsync({}, size), "OUTGOING",
                    [requestRow](const auto& result) { showPage("OUTGOING", result.Value(), requestRow); });
    });
    addTest("Test GET Blocked", "TestGetBlocked", [this] {
        return make(there(_friendApi)->GetBlockedAsync({}, size), "BLOCKED", [](const auto& result) {
            showPage("BLOCKED", result.Value(), [](const BlockedUserDto& row) {
                return QStringLiteral("id=%1 user=%2").arg(text(row.id), person(row.user));
            });
        });
    });
    addTest("Test GET Search", "TestSearch", [this] {
        return make(there(_friendApi)->SearchUsersAsync(searchQuery, {}, size), "SEARCH",
                    [](const auto& result) {
                        showPage("SEARCH", result.Value(), [](const UserSearchResultDto& row) {
                            return QStringLiteral("%1 rel=%2 pending=%3")
                                .arg(person(row.user), nameOf(row.relationship), text(row.pendingRequestId));
                        });
                    });
    });
    addTest("Test GET Relationship", "TestRelationship", [this] {
        return make(
            there(_friendApi)->GetRelationshipAsync(targetUserId), "RELATIONSHIP", [](const auto& result) {
                // Unlike the lists, a relationship has no sensible empty form, so a missing answer
                // ends the test.
                const auto& found = there(result.Value());
                VelkLog::Log(
                    QStringLiteral("[Friend] RELATIONSHIP ok: user=%1 status=%2 fav=%3 mute=%4 pending=%5")
                        .arg(person(found->user), nameOf(found->status), text(found->isFavorite),
                             text(found->isMuted), text(found->pendingRequestId)));
            });
    });
}

// Registers the calls that act on targetUserId or requestId, and the two for reports. Most of them
// change data on the server, and the outcome depends on what ran before: a request has to exist
// before it can be accepted, rejected or cancelled.
void FriendApiTester::addActions() {
    addTest("Test POST Send Request", "TestSendRequest", [this] {
        return make(there(_friendApi)->SendRequestAsync(targetUserId), "SEND", [](const auto& result) {
            const auto& answer = there(result.Value());
            // The request's id is logged but not stored in requestId, so it has to be entered
            // there before a test that needs it.
            const auto& friendship = answer->friend_;
            VelkLog::Log(
                QStringLiteral("[Friend] SEND ok: autoAccepted=%1, requestId=%2, friendUser=%3")
                    .arg(text(answer->autoAccepted), text(answer->requestId),
                         friendship && friendship->user ? text(friendship->user->userId) : QString()));
        });
    });
    addTest("Test PUT Accept Request", "TestAcceptRequest", [this] {
        return make(there(_friendApi)->AcceptRequestAsync(requestId), "ACCEPT",
                    [](const auto&) { VelkLog::Log("[Friend] ACCEPT ok: friendUser=<redacted>"); });
    });
    addTest("Test PUT Reject Request", "TestRejectRequest", [this] {
        return make(there(_friendApi)->RejectRequestAsync(requestId), "REJECT", [](const auto& result) {
            // A missing value is accepted here and leaves suggestBlock empty, whereas there()
            // would end the test.
            VelkLog::Log(QStringLiteral("[Friend] REJECT ok: suggestBlock=%1")
                             .arg(result.Value() ? text(result.Value()->suggestBlock) : QString()));
        });
    });
    // Describes a call that answers without a value, so that one loop can register all of them.
    // std::function is needed because each lambda has a type of its own and they couldn't share an
    // array otherwise.
    struct Plain {
        const char *caption, *name, *label;
        std::function<QCoro::Task<ApiResult<NoValue>>()> call;
    };
    // The client is checked inside each call, so a missing one shows up when the test is run and
    // not while this table is built.
    const Plain plain[] = {
        {"Test DELETE Cancel Request", "TestCancelRequest", "CANCEL",
         [this] { return there(_friendApi)->CancelRequestAsync(requestId); }},
        {"Test DELETE Unfriend", "TestUnfriend", "UNFRIEND",
         [this] { return there(_friendApi)->UnfriendAsync(targetUserId); }},
        {"Test PUT Favorite true", "TestFavoriteTrue", "FAVORITE=true",
         [this] { return there(_friendApi)->SetFavoriteAsync(targetUserId, true); }},
        {"Test PUT Mute true", "TestMuteTrue", "MUTE=true",
         [this] { return there(_friendApi)->SetMuteAsync(targetUserId, true); }},
        {"Test POST Block", "TestBlock", "BLOCK",
         [this] { return there(_friendApi)->BlockAsync(targetUserId); }},
        {"Test DELETE Unblock", "TestUnblock", "UNBLOCK",
         [this] { return there(_friendApi)->UnblockAsync(targetUserId); }},
    };
    // The table is gone once this function returns, so each test takes copies of the call and the
    // label. The inner lambda copies the label once more, because it runs after the answer has
    // come. With no value to show, the log gets the HTTP status.
    for (const Plain& test : plain)
        addTest(test.caption, test.name, [this, call = test.call, label = QString::fromLatin1(test.label)] {
            return make(call(), label, [label](const auto& result) {
                VelkLog::Log(QStringLiteral("[Friend] %1 ok: http=%2").arg(label, text(result.HttpStatus())));
            });
        });
    addTest("Test GET Report Reasons", "TestReportReasons", [this] {
        return make(there(_reportsApi)->GetReasonsAsync(), "REASONS", [](const auto& result) {
            QString line = QStringLiteral("[Friend] REASONS ok:");
            // Puts all reasons on one line: code 1 with the label "Spam" adds " [1:Spam]".
            for (const ReportReasonDto& reason : result.Value())
                line += QStringLiteral(" [%1:%2]").arg(text(reason.code), reason.label);
            VelkLog::Log(line);
        });
    });
    addTest("Test POST Submit Report (Profile)", "TestSubmitReport", [this] {
        // The API takes the reason as a byte, so the int is cut to its low eight bits: 1 stays 1,
        // but 257 would also go out as 1. Keep reportReasonCode between 0 and 255.
        return make(there(_reportsApi)
                        ->SubmitReportAsync(targetUserId, quint8(reportReasonCode), ReportSourceType::Profile,
                                            {}, reportDescription),
                    "REPORT", [](const auto& result) {
                        // An answer without a value still logs a line, with both fields left
                        // empty.
                        const auto& answer = result.Value();
                        VelkLog::Log(QStringLiteral("[Friend] REPORT ok: success=%1, wasDuplicate=%2")
                                         .arg(answer ? text(answer->success) : QString(),
                                              answer ? text(answer->wasDuplicate) : QString()));
                    });
    });
}
