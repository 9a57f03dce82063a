/*
 * Tells the attribution tracker who is signed in, once per user. A sync first makes sure that the
 * user record has an id, then settles which id counts, and then hands id and consent over in a
 * detached task. The remembered id holds back repeated calls, and a failure clears it.
 */
#include "Lobby/Startup/AttributionHandOver.h"

#include "Core/App/VelkManager.h"
#include "Domain/Attribution/VelkTracker.h"
#include "Host/Tasks/Detach.h"
#include "Logging/ExceptionName.h"
#include "Logging/VelkLog.h"

static std::shared_ptr<UserData> userData() {
    const VelkManager* root = VelkManager::Instance();
    return root ? root->userData : nullptr;
}

// Creates a bare user record if there is none yet. An id that is already set stays, even if the
// token has another.
void AttributionHandOver::EnsureLoggedInUserIdFromToken() {
    const auto data = userData();
    if (!data || !data->token) return;
    if (!data->user) data->user = std::make_shared<User>();
    if (data->user->Id == 0) data->user->Id = data->token->UserId;
}

// The token's id wins over the record's; 0 means that neither has one.
int AttributionHandOver::ResolveLoggedInUserId() {
    const auto data = userData();
    if (!data) return 0;
    if (data->token && data->token->UserId != 0) return data->token->UserId;
    return data->user ? data->user->Id : 0;
}

void AttributionHandOver::SyncAttributionForLoggedInUser() {
    EnsureLoggedInUserIdFromToken();
    const int userId = ResolveLoggedInUserId();
    if (userId == 0) {
        VelkLog::Warning("Attribution sync skipped because the logged-in user ID is unavailable");
        return;
    }
    if (userId == attributionSyncedUserId) return;
    // Noted before the task starts, so that another call during the transfer doesn't begin a
    // second one.
    attributionSyncedUserId = userId;
    host::detach(SyncAttributionCoreAsync(userId), "attribution");
}

QCoro::Task<> AttributionHandOver::SyncAttributionCoreAsync(int userId) {
    try {
        const ConsentSettings consent = VelkAttributionConsentGate::Resolve();
        if (!VelkAttributionConsentGate::HasStoredDecision())
            VelkLog::Warning("Attribution consent has no stored decision; applying legacy parity "
                             "(Analytics+Attribution granted). Wire a privacy prompt and call "
                             "VelkAttributionConsentGate.SetDecision to replace this assumption.");
        // Each step is awaited before the next, so the flush comes only after both the user and
        // the consent have been handed over.
        co_await VelkTracker::SetUserId(QString::number(userId));
        co_await VelkTracker::SetConsent(consent);
        co_await VelkTracker::FlushAsync();
        VelkLog::Info(QString("Attribution hub: state=%1 providers=%2")
                          .arg(nameOf(VelkTracker::GetStatus().State), VelkTracker::DescribeProviders()));
    } catch (const std::exception& error) {
        // Forgets the user, so that the next call tries again instead of taking the sync for done.
        attributionSyncedUserId = 0;
        VelkLog::Warning("Attribution sync failed (" + exceptionName(error) + ")");
    }
}
