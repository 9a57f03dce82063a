/*
 * Shows one day from the state its panel hands it and turns a tap into a claim. On creation the
 * block adds itself to the panel, which supplies the claim callback and any state it already has.
 * The intro has two steps, hiding and playing, and between them m_introPending keeps ApplyState
 * from fading the block in.
 */
#include "Lobby/Rewards/DailyCalendarDayBlockView.h"

#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Rewards/DailyCalendarPanelController.h"
#include "Logging/VelkLog.h"
#include "UI/Popups/LoadingScope.h"

using namespace host;
using namespace Velk::Model::DailyCalendar;

static constexpr int Icons = 10;

void DailyCalendarDayBlockView::onCreated() {
    // `panel` must be set by now, or the block gets neither a callback nor a state.
    if (panel) panel->addBlock(this);
}

bool DailyCalendarDayBlockView::isLocked() const { return m_status == DailyCalendarStatuses::CanNotClaim; }
bool DailyCalendarDayBlockView::isClaimed() const { return m_status == DailyCalendarStatuses::Claimed; }
bool DailyCalendarDayBlockView::isHighlighted() const { return m_status == DailyCalendarStatuses::CanClaim; }

void DailyCalendarDayBlockView::ApplyState(const std::optional<Day>& day, int currentDay, bool canClaimToday,
                                           bool isInitialSetup) {
    // Read before m_status is overwritten: the check mark pops in on the change to claimed, not on
    // a repeat of the same state.
    const bool wasClaimed = isClaimed();
    m_status = day && !day->status.isNull() ? day->status : QString(DailyCalendarStatuses::CanNotClaim);
    valueCurrency = day ? day->value.value_or(0) : 0;
    m_mainUnit = day ? day->mainUnitId.value_or(rewards::Coin) : int(rewards::Coin);
    // With currentDay 5 and canClaimToday true, block 5 with status CanClaim can be claimed; block
    // 6 cannot, whatever its status.
    _canClaimThisDay = isHighlighted() && canClaimToday && currentDay == m_dayNumber;
    m_isInteractable = true; // a locked day answers a tap, too
    emit changed();

    pulse();
    if (checkIcon && isClaimed() && !wasClaimed && !isInitialSetup) {
        checkIcon->setScale(0);
        checkIcon->setRotation(-45);
        tween::scale(checkIcon, 1, 0.35).ease(Ease::OutBack);
        tween::rotate(checkIcon, 0, 0.35).ease(Ease::OutBack);
    }
    _targetAlpha = isClaimed() ? claimedAlpha : 1;
    // PlayIntroAnimation fades to _targetAlpha later; a fade here would show the block too early.
    if (m_introPending) return;
    tween::fade(object(), _targetAlpha, isInitialSetup ? 0 : 0.25).ease(Ease::OutQuad);
}

void DailyCalendarDayBlockView::pulse() {
    // Killed first, so that a day no longer claimable stops pulsing and a repeated state does not
    // start a second loop.
    _highlighterTween.kill();
    if (!highlighter || !isHighlighted()) return;
    highlighter->setOpacity(minAlpha);
    _highlighterTween =
        tween::fade(highlighter, maxAlpha, fadeDuration).ease(Ease::InOutSine).pingPong().owner(this).start();
}

void DailyCalendarDayBlockView::PrepareIntroAnimation() {
    m_introPending = true;
    tween::kill(object());
    object()->setOpacity(0);
    if (!visualRoot) return;
    tween::kill(visualRoot);
    visualRoot->setScale(0);
}

void DailyCalendarDayBlockView::PlayIntroAnimation(double delay) {
    // A block that joined when a state was already there was not prepared, so it is hidden now.
    if (!m_introPending) PrepareIntroAnimation();
    m_introPending = false;
    if (visualRoot) tween::scale(visualRoot, 1, 0.5).ease(Ease::OutBack).delay(delay);
    tween::fade(object(), _targetAlpha, 0.4).ease(Ease::OutQuad).delay(delay);
}

void DailyCalendarDayBlockView::PlayClaimSuccessEffect() {
    if (visualRoot) {
        // Ends a running scale first, so that the punch does not start from a half-grown block.
        tween::complete(visualRoot);
        tween::punchScale(visualRoot, 0.1, 0.4, 8, 1);
    }
    _highlighterTween.kill();
    if (highlighter) tween::fade(highlighter, 0, 0.2);
}

void DailyCalendarDayBlockView::claim() {
    // While the panel is claiming, a tap is dropped without a toast.
    if (!m_isInteractable) return;
    if (!_canClaimThisDay) {
        PopupManager::Instance()->ShowToast("الان قفله تا روزش باید صبر کنی", 2);
        return;
    }
    if (_onClaimClickedCallback) detach(OnClaimClickedAsync(), "calendar reward");
}

QCoro::Task<> DailyCalendarDayBlockView::OnClaimClickedAsync() {
    const LoadingScope loading("Loading...");
    // Lives in this coroutine's frame, so the reference the callback gets stays valid across the
    // await.
    rewards::RewardClaim claim(this);
    const int day = m_dayNumber;
    try {
        auto claiming = _onClaimClickedCallback(day, claim);
        const std::optional<Reward> reward = co_await whileAlive(this, std::move(claiming));
        if (reward) claim.fly(object(), reward->mainUnitId, reward->value, Icons);
    } catch (const std::exception& error) {
        // Cancellation is not logged as an error; it is passed on.
        if (dynamic_cast<const Cancelled*>(&error)) throw;
        VelkLog::Error(QStringLiteral("[DailyCalendar] Error on claim day %1: %2")
                           .arg(day)
                           .arg(QString::fromUtf8(error.what())));
    }
}
