/*
 * Supplies the mining part of the reward controller: which request to send, how the answer becomes
 * State, and which signals tell of it. ask keeps a successful answer in m_answer, ApplyAnswer
 * turns it into State, and the tell methods read State, so they need to run in that order.
 */
#include "Lobby/Rewards/Developer/CoinMiningController.h"

#include "Core/App/VelkManager.h"
#include "Domain/Rewards/DailyRewardsAttentionIndicator.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Network/Api/WebApiClient/CoinMiningApi.h"

using namespace Velk::Model::CoinMining;

void CoinMiningController::onCreated() { _api = std::make_shared<CoinMiningApi>(VelkManager::Instance()); }

void CoinMiningController::onPause(bool paused) {
    // Loads again on return from a pause, provided the panel is shown.
    if (!paused && isShown()) host::detach(LoadAsync(), tag());
}

QCoro::Task<ApiOutcome> CoinMiningController::ask(bool isClaim, host::CancellationToken token) {
    auto asking = isClaim ? _api->ClaimCoinMiningAsync(token) : _api->GetCoinMiningAsync(token);
    const auto result = co_await whileAlive(this, std::move(asking));
    // A failed request leaves the earlier answer in place.
    if (result.IsSuccess()) m_answer = result.Value();
    co_return result;
}

void CoinMiningController::ApplyAnswer() {
    State = m_answer ? std::optional(MiningSnapshot{.state = *m_answer}) : std::nullopt;
}

void CoinMiningController::tellLoaded() {
    if (State) emit OnStateLoaded(State->state);
}

bool CoinMiningController::tellClaimed() {
    if (!State) return false;
    // Read before the signal, since a handler could change State, which is public.
    const bool isPaid = State->state.HasClaimedAmount();
    emit OnClaimSucceeded(State->state);
    DailyRewardsAttentionIndicator::NotifyRewardsChanged();
    return isPaid;
}

bool CoinMiningController::isUnavailable(int errorId) const {
    return errorId == CoinMiningErrorCodes::ConfigMissing;
}

bool CoinMiningController::isOutdated(int errorId) const {
    return errorId == CoinMiningErrorCodes::NothingToClaim;
}
