/*
 * Loads the calendar when the panel is shown, keeps the last good state and lays it onto the
 * blocks. Blocks register themselves through addBlock and send their taps back to OnClaimClicked.
 * An answer passes through take, which checks and stores it, before it reaches the blocks; a
 * failure goes through restore, which falls back to the stored state. The visit number and the
 * cancellation source, both renewed in onShown, keep an answer to an earlier visit off the panel.
 */
#include "Lobby/Rewards/DailyCalendarPanelController.h"

#include "Core/App/VelkManager.h"
#include "Domain/Rewards/DailyRewardsAttentionIndicator.h"
#include "Host/Frame/DeviceTime.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Rewards/RewardPeriod.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApi/ApiV2ErrorParser.h"
#include "Network/Api/WebApiClient/DailyCalendarApi.h"

#include <set>

using namespace Velk::Model::DailyCalendar;

static constexpr int FewestBlocks = 14;

void DailyCalendarPanelController::onCreated() {
    VelkManager* root = VelkManager::Instance();
    if (!root) {
        VelkLog::Error("[DailyCalendarPanel] VelkManager پیدا نشد.");
        // _api stays null, and then onShown and RefreshFromServer ask for nothing.
        return;
    }
    _api = std::make_shared<DailyCalendarApi>(root);
}

void DailyCalendarPanelController::addBlock(DailyCalendarDayBlockView* block) {
    blocks.append(block);
    const host::Ref<DailyCalendarPanelController> self(this);
    block->Setup(
        [self](int day, const rewards::RewardClaim& claim) { return self->OnClaimClicked(day, claim); });
    // A block may be created after the answer, for instance when dayCount grows, so it gets the
    // stored state at once and without movement.
    if (_lastState) apply(block, *_lastState, true);
    // Without a state it has nothing to show yet and stays hidden until the intro.
    if (isShown() && !_lastState) block->PrepareIntroAnimation();
}

// At least 14, at most 366: days up to 7 give 14, days up to 30 give 30, and a day numbered 400
// gives 366.
int DailyCalendarPanelController::dayCount() const {
    int last = FewestBlocks;
    if (_lastState)
        for (const DailyCalendarDay& day : _lastState->days)
            last = std::max(last, std::min(day.day, 366));
    return last;
}

void DailyCalendarPanelController::onShown() {
    ++m_visit;
    // A cancelled source cannot be used again, and onHidden cancelled the last one.
    _cts = host::CancellationSource();
    // Another user must not see the days of the one before, not even while the answer is on its
    // way.
    if (m_user != ownUserId()) {
        _lastState.reset();
        m_user = ownUserId();
        UpdateRemainingState();
    }
    for (const auto& block : std::as_const(blocks))
        if (block) block->PrepareIntroAnimation();
    if (_api) host::detach(RefreshFromServer(true), "calendar");
}

void DailyCalendarPanelController::onHidden() { _cts.cancel(); }

QCoro::Task<> DailyCalendarPanelController::RefreshFromServer(bool playIntro) {
    if (!_api) co_return;
    // Compared after the await: if the panel was hidden and shown again meanwhile, the numbers
    // differ and the newer request does the work.
    const int visit = m_visit;
    auto asking = _api->GetDailyCalendarAsync(_cts.token());
    const auto result = co_await whileAlive(this, std::move(asking));
    if (result.ErrorKind() == ApiErrorKind::Cancelled || visit != m_visit || !isShown()) co_return;
    if (result.IsSuccess() && result.Value()) {
        try {
            // Throws before storing anything if the days are not unique, so restore still finds
            // the last good state.
            take(*result.Value());
            ApplyStateToUI(*_lastState, true);
            UpdateRemainingState();
        } catch (const std::exception& error) {
            VelkLog::Error("[DailyCalendarPanel] RefreshFromServer Exception: " +
                           QString::fromUtf8(error.what()));
            restore(true);
        }
    } else {
        const auto flag = [](bool value) { return value ? QStringLiteral("True") : QStringLiteral("False"); };
        VelkLog::Error(
            QStringLiteral(
                "[DailyCalendarPanel] GetDailyCalendar failed. IsSuccess=%1, ValueNull=%2, Error=%3")
                .arg(flag(result.IsSuccess()), flag(!result.Value()),
                     result.Error().isNull() ? QStringLiteral("null") : result.Error()));
        restore(true);
    }
    // A prepared block has opacity 0 and would stay invisible without its intro, so a pending one
    // starts the cascade even when playIntro is false.
    const bool isPending = std::any_of(blocks.begin(), blocks.end(),
                                       [](const auto& block) { return block && block->IntroPending(); });
    if (_lastState && (playIntro || isPending)) PlayCascadeIntroAnimation();
}

//! Keeps a state whose days are numbered once each.
void DailyCalendarPanelController::take(const DailyCalendarState& state) {
    // Days 1, 2, 2 throw here: apply looks a day up by its number and would never reach the second
    // 2.
    std::set<int> numbers;
    for (const DailyCalendarDay& day : state.days)
        if (!numbers.insert(day.day).second)
            throw std::runtime_error("day " + std::to_string(day.day) + " is there twice");
    // Counted before the assignment, since dayCount reads _lastState.
    const int before = dayCount();
    _lastState = state;
    if (dayCount() != before) emit dayCountChanged();
}

//! After a failure: the last good state.
void DailyCalendarPanelController::restore(bool isInitialSetup) {
    if (_lastState) ApplyStateToUI(*_lastState, isInitialSetup);
    UpdateRemainingState();
    // Comes after UpdateRemainingState, which sets the line to Empty when there is no state and
    // would wipe this text.
    if (!_lastState) setLine(Line::Failed, "خطا در ارتباط با سرور");
}

void DailyCalendarPanelController::ApplyStateToUI(const DailyCalendarState& state, bool isInitialSetup) {
    // Loops over a copy, because a block that registers meanwhile appends to `blocks`.
    const auto all = blocks;
    for (const auto& block : all)
        if (block) apply(block, state, isInitialSetup);
}

void DailyCalendarPanelController::apply(DailyCalendarDayBlockView* block, const DailyCalendarState& state,
                                         bool isInitialSetup) {
    const auto day = std::find_if(state.days.begin(), state.days.end(),
                                  [&](const DailyCalendarDay& day) { return day.day == block->DayNumber(); });
    // A block whose number is not among the days gets nullopt and shows as locked with value 0.
    block->ApplyState(day == state.days.end() ? std::nullopt : std::optional(*day), state.currentDay,
                      state.canClaimToday, isInitialSetup);
}

void DailyCalendarPanelController::PlayCascadeIntroAnimation() {
    // The delay grows with the day number: at 0.05 day 1 starts at once and day 14 after 0.65
    // seconds.
    for (const auto& block : std::as_const(blocks))
        if (block) block->PlayIntroAnimation(staggerDelay * (block->DayNumber() - 1));
}

void DailyCalendarPanelController::SetAllButtonsInteractable(bool interactable) {
    for (const auto& block : std::as_const(blocks))
        if (block) block->setInteractable(interactable);
}

QCoro::Task<std::optional<DailyCalendarPanelController::Reward>>
DailyCalendarPanelController::OnClaimClicked(int dayNumber, const rewards::RewardClaim& claim) {
    // Also guards _api below: a state can only have come from an answer of it.
    if (!_lastState) co_return std::nullopt;
    // Checked against the stored state again, so a tap from an outdated block does not reach the
    // server.
    if (dayNumber != _lastState->currentDay || !_lastState->canClaimToday) {
        VelkLog::Warning(
            QStringLiteral("[DailyCalendarPanel] Claim غیرمجاز: day=%1, currentDay=%2, canClaimToday=%3")
                .arg(dayNumber)
                .arg(_lastState->currentDay)
                .arg(_lastState->canClaimToday ? "True" : "False"));
        co_return std::nullopt;
    }
    VelkLog::Log(QStringLiteral("[DailyCalendarPanel] در حال Claim روز %1...").arg(dayNumber));
    // Stops a second claim while this one runs. Nothing here turns taps on again: ApplyState does
    // so, through restore or ApplyStateToUI.
    SetAllButtonsInteractable(false);
    auto asking = _api->ClaimDailyCalendarAsync(_cts.token());
    const auto result = co_await whileAlive(this, std::move(asking));
    if (claim.isLate()) {
        VelkLog::Warning("[DailyCalendarPanel] Claim canceled.");
        co_return std::nullopt;
    }
    if (!result.IsSuccess() || !result.Value()) {
        // Puts the old state back first, which makes the blocks tappable again; the refresh below
        // then brings the server's view.
        restore(false);
        std::optional<Response> refusal;
        if (ApiV2ErrorParser::TryToResponse(result, refusal) &&
            DailyCalendarErrorCodes::IsAlreadyClaimedToday(refusal->id)) {
            VelkLog::Warning("[DailyCalendarPanel] جایزه امروز قبلاً دریافت شده.");
            DailyRewardsAttentionIndicator::NotifyRewardsChanged();
        } else {
            VelkLog::Error("[DailyCalendarPanel] Claim failed.");
            // The reward may have been granted although no good answer came, so the balance is
            // read again.
            rewards::readWallet();
        }
        // Only the answer may be lost
        co_await whileAlive(this, RefreshFromServer());
        co_return std::nullopt;
    }

    const std::optional<Reward> reward = result.Value()->claimedReward;
    try {
        take(*result.Value());
    } catch (const std::exception& error) {
        // The claim itself succeeded, so the old state stays and the reward is still shown and
        // returned.
        VelkLog::Error("[DailyCalendarPanel] Claim exception: " + QString::fromUtf8(error.what()));
    }
    for (const auto& block : std::as_const(blocks))
        if (block && block->DayNumber() == dayNumber) block->PlayClaimSuccessEffect();
    // Lets the punch play before the new state is laid on. The block still has its old status
    // until then, so ApplyState sees the change to claimed and pops in the check mark.
    auto effect = host::delay(std::chrono::milliseconds(350));
    co_await whileAlive(this, std::move(effect));
    // Asked again, because the claim may have become late during the delay.
    if (claim.isLate()) co_return std::nullopt;
    ApplyStateToUI(*_lastState, false);
    UpdateRemainingState();
    DailyRewardsAttentionIndicator::NotifyRewardsChanged();
    if (reward)
        VelkLog::Log(QStringLiteral("[DailyCalendarPanel] Claim OK: day=%1 unit=%2 value=%3")
                         .arg(reward->day)
                         .arg(reward->mainUnitId)
                         .arg(reward->value));
    co_return reward;
}

void DailyCalendarPanelController::setLine(Line line, const QString& text) {
    // onFrame comes here each frame during a countdown; bindings are told only when the line or
    // its text differs.
    if (m_line == line && m_remaining == text) return;
    m_line = line;
    m_remaining = text;
    emit remainingChanged();
}

void DailyCalendarPanelController::UpdateRemainingState() {
    if (!_lastState)
        setLine(Line::Empty, {});
    else if (_lastState->canClaimToday)
        setLine(Line::Ready, "آماده دریافت");
    else
        setLine(Line::Countdown, u' ' + FormatTimeSpan(GetTimeUntilNextReset()));
}

void DailyCalendarPanelController::onFrame() {
    // The other lines do not depend on the time, and a Failed line would be overwritten by an
    // update.
    if (m_line == Line::Countdown) UpdateRemainingState();
}

// The next reset in local time, always ahead of now: with 23:00:00 it gives 30 minutes at 22:30,
// 23.5 hours at 23:30, and a full 24 hours at 23:00 sharp.
TimeSpan DailyCalendarPanelController::GetTimeUntilNextReset() const {
    const int offset = host::FrameLoop::instance()->clock().localOffsetSeconds();
    const DateTime now = host::deviceNow().addSeconds(offset);
    const DateTime reset = now.dayStart().addSeconds(resetHour * 3600 + resetMinute * 60 + resetSecond);
    return now < reset ? reset - now : reset.addDays(1) - now;
}

QString DailyCalendarPanelController::FormatTimeSpan(TimeSpan span) {
    return rewards::clockText(std::max(0.0, span.totalSeconds()));
}
