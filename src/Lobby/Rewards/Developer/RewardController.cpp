/*
 * Runs the load and claim requests of a reward page and turns their outcome into state, panels and
 * signals. Showing the page starts LoadAsync(), and claim() starts ClaimAsync(). Both open with
 * begin(), which cancels the previous request and hands out a token, and leave through a scope
 * guard that calls end() with it. After the wait an answer counts only if the page is still shown
 * and the token not cancelled; then the subclass applies it, or HandleFailure() reports the error.
 */
#include "Lobby/Rewards/Developer/RewardController.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/VelkApi.h"

using host::CancellationToken;

void RewardController::onShown() { host::detach(LoadAsync(), tag()); }

void RewardController::onHidden() {
    CancelPending();
    _claimInFlight = m_isBusy = false;
}

CancellationToken RewardController::begin() {
    // The old source has to be cancelled before it is replaced, or the request that holds its
    // token would run on.
    CancelPending();
    _cts = host::CancellationSource();
    m_isBusy = true;
    if (loadingPanel) loadingPanel->setActive(true);
    RefreshClaimButton();
    return _cts.token();
}

//! A request that was cancelled leaves the state to the one after it.
void RewardController::end(const CancellationToken& token) {
    if (token.isCancelled() && isShown()) return;
    _claimInFlight = m_isBusy = false;
    if (loadingPanel) loadingPanel->setActive(false);
    RefreshClaimButton();
}

void RewardController::RefreshClaimButton() {
    if (claimButton) claimButton->setEnabled(hasClaim() && !_claimInFlight && !m_isBusy);
}

QCoro::Task<> RewardController::LoadAsync() {
    const CancellationToken token = begin();
    // The guard can outlive the controller, so it goes through a Ref and checks it.
    const auto done = qScopeGuard([self = host::Ref<RewardController>(this), token] {
        if (self) self->end(token);
    });
    auto asking = ask(false, token);
    const ApiOutcome result = co_await whileAlive(this, std::move(asking));
    if (isShown() && !token.isCancelled()) {
        if (result.IsSuccess()) {
            ApplyAnswer();
            if (unavailablePanel) unavailablePanel->setActive(false);
            tellLoaded();
        } else {
            HandleFailure(result);
        }
    }
}

void RewardController::claim() { host::detach(ClaimAsync(), tag()); }

QCoro::Task<> RewardController::ClaimAsync() {
    if (!hasClaim() || _claimInFlight || m_isBusy) co_return;
    _claimInFlight = true;
    const CancellationToken token = begin();
    const auto done = qScopeGuard([self = host::Ref<RewardController>(this), token] {
        if (self) self->end(token);
    });
    auto asking = ask(true, token);
    const ApiOutcome result = co_await whileAlive(this, std::move(asking));
    if (isShown() && !token.isCancelled()) {
        if (result.IsSuccess()) {
            ApplyAnswer();
            if (unavailablePanel) unavailablePanel->setActive(false);
            // The guard is still open here, so the button stays disabled until the wallet has been
            // read.
            if (tellClaimed()) co_await whileAlive(this, RefreshMainUnitsAsync());
        } else {
            HandleFailure(result);
            if (isOutdated(RewardErrorParser::GetErrorId(result).value_or(0))) {
                // LoadAsync() cancels this claim's token and then clears the flags itself; this
                // method's own end() finds its token cancelled and does nothing while the page is
                // shown.
                _claimInFlight = false;
                co_await whileAlive(this, LoadAsync());
            }
        }
    }
}

void RewardController::HandleFailure(const ApiOutcome& result) {
    if (result.ErrorKind() == ApiErrorKind::Cancelled) return;
    std::optional<Response> error;
    if (result.ErrorKind() == ApiErrorKind::Auth) {
        emit OnError(0, "Authentication failed");
    } else if (!RewardErrorParser::TryParse(result, error)) {
        emit OnError(0, result.Error().isEmpty() ? "Unknown error" : result.Error());
    } else {
        // An unavailable feature is told twice: by its own signal and then by OnError().
        if (isUnavailable(error->id)) {
            if (unavailablePanel) unavailablePanel->setActive(true);
            emit OnFeatureUnavailable();
        }
        emit OnError(error->id, error->title.isEmpty() ? result.Error() : error->title);
    }
}

QCoro::Task<> RewardController::RefreshMainUnitsAsync() {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->velkApi || !root->userData || !root->userData->user) co_return;
    const std::shared_ptr<UserData> data = root->userData;
    const int user = data->user->Id;
    // Built before the wait, so the catch needs nothing of the controller.
    const QString failed = tag() + " MainUnit refresh failed: ";
    try {
        auto reading = root->velkApi->GetUserMainUnits(user);
        const List<UserMainUnit> wallet = co_await std::move(reading);
        // The account may have changed during the wait; another user's wallet must not be
        // overwritten with this answer.
        if (!wallet.isNull() && data->user && data->user->Id == user) data->userMainUnit = wallet;
    } catch (const std::exception& error) {
        VelkLog::Warning(failed + QString::fromUtf8(error.what()));
    }
}
