/*
 * Supplies RewardController with the daily calendar's part: ask() sends the load or the claim and
 * stores a good answer, which the tell methods announce once the base has made it the state.
 */
#include "Lobby/Rewards/Developer/DailyCalendarController.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/Wanted.h"
#include "Network/Api/WebApiClient/DailyCalendarApi.h"

using namespace Velk::Model::DailyCalendar;

void DailyCalendarController::onCreated() {
    _api = std::make_shared<DailyCalendarApi>(VelkManager::Instance());
}

QCoro::Task<ApiOutcome> DailyCalendarController::ask(bool isClaim, host::CancellationToken token) {
    auto asking = isClaim ? _api->ClaimDailyCalendarAsync(token) : _api->GetDailyCalendarAsync(token);
    const auto result = co_await whileAlive(this, std::move(asking));
    // A failure leaves the previous answer in place.
    if (result.IsSuccess()) m_answer = result.Value();
    co_return result;
}

void DailyCalendarController::tellLoaded() {
    if (State) emit OnStateLoaded(*State);
}

bool DailyCalendarController::tellClaimed() {
    if (!State) return false;
    // Read before the signal, since a listener may change State while it runs.
    const bool isPaid = State->claimedReward.has_value();
    emit OnClaimSucceeded(*State);
    return isPaid;
}

bool DailyCalendarController::isUnavailable(int errorId) const {
    return DailyCalendarErrorCodes::IsFeatureUnavailable(errorId);
}

bool DailyCalendarController::isOutdated(int errorId) const {
    return DailyCalendarErrorCodes::IsAlreadyClaimedToday(errorId);
}
