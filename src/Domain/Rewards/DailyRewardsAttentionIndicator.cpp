/*
 * Decides whether the rewards badge shows, by asking the server for the calendar, the mine and the
 * wallet and combining the answers. The triggers all end in RefreshAsync, which runs pass and
 * repeats it when another call came meanwhile. Shown indicators stand in a shared list through
 * which NotifyRewardsChanged reaches them. onCreated has to make the API clients before a refresh
 * can ask anything.
 */
#include "Domain/Rewards/DailyRewardsAttentionIndicator.h"

#include "Core/App/VelkManager.h"
#include "Domain/Rewards/RewardWallet.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/AccountChange.h"
#include "Network/Api/WebApiClient/CoinMiningApi.h"
#include "Network/Api/WebApiClient/DailyCalendarApi.h"
#include "Network/Api/WebApiClient/VelkApi.h"

#include <algorithm>

static QList<host::Ref<DailyRewardsAttentionIndicator>>& shownIndicators() {
    static QList<host::Ref<DailyRewardsAttentionIndicator>> indicators;
    return indicators;
}

void DailyRewardsAttentionIndicator::NotifyRewardsChanged() {
    // The loop needs a copy: a refresh runs at once up to its first wait and may emit decided,
    // whose handlers could show or hide an indicator and so change the list.
    const auto listeners = shownIndicators();
    for (const auto& indicator : listeners)
        if (indicator) host::detach(indicator->RefreshAsync(), "rewards badge");
}

bool DailyRewardsAttentionIndicator::HasUnusedLuckySpinnerTicket(const List<UserMainUnit>& wallet) {
    const auto row = std::find_if(wallet.begin(), wallet.end(), [](const UserMainUnit& unit) {
        return unit.IdMainUnit == LuckySpinnerMainUnitId;
    });
    return row != wallet.end() && row->Amount.value_or(0) > 0;
}

void DailyRewardsAttentionIndicator::onCreated() {
    VelkManager* root = VelkManager::Instance();
    if (!root) return;
    _calendarApi = std::make_shared<DailyCalendarApi>(root);
    _miningApi = std::make_shared<CoinMiningApi>(root);
    connect(&AccountChange::instance(), &AccountChange::happened, this, [this] {
        // The flags belong to the earlier account, so they go at once and not with the next
        // answer.
        m_pending = m_calendarWaits = m_miningWaits = m_spinnerWaits = false;
        showIcon(false);
    });
}

void DailyRewardsAttentionIndicator::onShown() {
    shownIndicators().append(this);
    // onHidden cancelled the last source; each showing needs a token of its own.
    _cts = host::CancellationSource();
    _wasDailyRewardsPanelActive = dailyRewardsPanel && dailyRewardsPanel->isActive();
    host::detach(RefreshAsync(), "rewards badge");
}

void DailyRewardsAttentionIndicator::onHidden() {
    shownIndicators().removeIf([this](const auto& indicator) { return !indicator || indicator == this; });
    _refreshQueued = false;
    _cts.cancel();
}

void DailyRewardsAttentionIndicator::onFrame() {
    if (!dailyRewardsPanel) return;
    // The flag stays true while the first refresh waits, so the next frame comes here again. That
    // second call only sets _refreshQueued, returns and clears the flag.
    if (_wasDailyRewardsPanelActive && !dailyRewardsPanel->isActive())
        host::detach(refreshAfterClosing(), "rewards badge");
    else
        _wasDailyRewardsPanelActive = dailyRewardsPanel->isActive();
}

//! The next frame asks once more, and so queues a second look: the first may come before a claim that was
//! under way when the page was closed.
QCoro::Task<> DailyRewardsAttentionIndicator::refreshAfterClosing() {
    co_await whileAlive(this, RefreshAsync());
    _wasDailyRewardsPanelActive = false;
}

void DailyRewardsAttentionIndicator::onPause(bool paused) {
    if (!paused && refreshOnAppResume && isShown()) host::detach(RefreshAsync(), "rewards badge");
}

void DailyRewardsAttentionIndicator::showIcon(bool shown) {
    m_isIconShown = shown;
    emit decided();
}

QCoro::Task<> DailyRewardsAttentionIndicator::RefreshAsync() {
    if (_refreshRunning) {
        // Five calls during one pass set the same flag and make one more pass, not five.
        _refreshQueued = true;
        co_return;
    }
    if (!_calendarApi || !_miningApi || ownUserId() == 0) {
        showIcon(false);
        co_return;
    }
    // The indicator may be destroyed during a wait, so self is tested before any member is touched
    // again.
    const host::Ref<DailyRewardsAttentionIndicator> self(this);
    _refreshRunning = true;
    try {
        do {
            // Cleared before the pass, so that a call made during it is not lost.
            _refreshQueued = false;
            // Hidden and shown again, it has a new token, and what was queued since then is still wanted
            co_await pass(_cts.token());
        } while (self && _refreshQueued && isShown());
    } catch (const host::Cancelled&) {
    } catch (const std::exception& error) {
        VelkLog::Warning("[DailyRewardsAttention] Refresh failed: " + QString::fromUtf8(error.what()));
    }
    // Reached after errors and cancellation too; were the flag left set, every later refresh would
    // only queue.
    if (self) _refreshRunning = false;
}

QCoro::Task<> DailyRewardsAttentionIndicator::pass(host::CancellationToken token) {
    const int user = ownUserId();
    const VelkManager* root = VelkManager::Instance();
    // All three at once
    auto calendarTask = _calendarApi->GetDailyCalendarAsync(token);
    auto miningTask = _miningApi->GetCoinMiningAsync(token);
    const auto velkApi = root->velkApi;
    // Without velkApi an empty task takes the place, and it must not be awaited; hence the same
    // condition at the wait below.
    auto walletTask = velkApi ? velkApi->GetUserMainUnits(user) : QCoro::Task<List<UserMainUnit>>();
    const auto calendar = co_await whileAlive(this, std::move(calendarTask));
    const auto mining = co_await whileAlive(this, std::move(miningTask));
    List<UserMainUnit> wallet;
    if (velkApi) wallet = co_await whileAlive(this, std::move(walletTask));
    // The answers count only for the showing and the user that asked. This must come before the
    // shared user data is written.
    if (!isShown() || token.isCancelled() || user != ownUserId()) co_return;

    UserData& data = *VelkManager::Instance()->userData;
    // A null list keeps the stored wallet, and the ticket test below then reads that one.
    if (!wallet.isNull()) data.userMainUnit = wallet;
    m_calendarWaits = calendar.IsSuccess() && calendar.Value() && calendar.Value()->canClaimToday;
    // With the threshold at 50, 49 coins do not count and 50 do, if canClaim is set. A failed
    // request counts as nothing waiting.
    m_miningWaits = mining.IsSuccess() && mining.Value() && mining.Value()->canClaim &&
                    mining.Value()->currentCoins >= miningCoinsThreshold;
    m_spinnerWaits = HasUnusedLuckySpinnerTicket(data.userMainUnit);
    m_pending = m_calendarWaits || m_miningWaits || m_spinnerWaits;
    showIcon(m_pending);
}

void DailyRewardsAttentionIndicator::RefreshFromContextMenu() {
    host::detach(RefreshAsync(), "rewards badge");
}
