/*
 * Shows the user's lotteries as one banner whose content is swapped while it is out of place.
 * Every showing takes the list anew, starts at the first entry and launches routines for the
 * tutorial and the automatic slide. Slides by timer and by finger both go through slideTo, which
 * calls SetData halfway; SetData also replaces the countdown, so one always belongs to the lottery
 * on the banner. Two indexes keep the target of a slide apart from what is still visible.
 */
#include "Lobby/Lottery/LotteryListDisplay.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Host/Frame/DeviceTime.h"
#include "Lobby/Lottery/LotteryTime.h"
#include "Lobby/Menu/MenuTurn.h"
#include "Logging/VelkLog.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Popups/PopupManager.h"

using namespace Qt::StringLiterals;
using host::Ease;

void LotteryListDisplay::onShown() { LoadAndDisplayLotteries(); }

void LotteryListDisplay::onHidden() {
    m_slide.kill();
    // A slide that was cut short would otherwise leave the content off its place.
    contentRoot->setX(0);
}

void LotteryListDisplay::LoadAndDisplayLotteries() {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->userData) return VelkLog::Error("VelkManager or UserData is not available!");
    m_lotteries = root->userData->lotteryModel;
    m_index = 0;
    SetData();
    if (m_lotteries.isEmpty()) return VelkLog::Warning("No lotteries found to display.");
    AnalyticsManager::LogEvent(u"lottery_list_loaded"_s);
    startRoutine([this] { return ShowBannerTutorialWhenReady(); });
    ResetAutoSlide();
}

void LotteryListDisplay::SetData() {
    // The banner's getters follow this index, so they change here and not when a slide begins.
    m_shownIndex = m_index;
    emit bannerChanged();
    // Before any picture comes, so that it never tells another event's time
    m_timer.stop();
    if (!m_lotteries.isEmpty()) m_timer = startRoutine([this] { return countDown(); });
}

PrizeModel LotteryListDisplay::lastPrize() const {
    // With an empty list, shown() gives a default record, so this ends in an empty PrizeModel too.
    const auto prizes = shown().prizes;
    return prizes.isEmpty() ? PrizeModel() : prizes.last().prize.value_or(PrizeModel());
}

QString LotteryListDisplay::gameIcon() const {
    const auto id = shown().GetSingleGameId();
    const VelkManager* root = VelkManager::Instance();
    if (id && root && root->userData)
        for (const auto& game : std::as_const(root->userData->ServerGames))
            if (game && game->Id == *id) return game->Icon;
    return {};
}

// Sliding

void LotteryListDisplay::ResetAutoSlide() {
    // Starting over gives the banner a full sliderTimer after a swipe.
    m_autoSlide.stop();
    if (m_lotteries.size() > 1) m_autoSlide = startRoutine([this] { return slideOn(); });
}

host::Routine LotteryListDisplay::slideOn() {
    while (true) {
        co_await host::seconds(sliderTimer);
        // Wraps at the end: with three lotteries, index 2 leads to 0, still sliding forward. While
        // another slide runs, this turn is skipped.
        if (!m_slide.isRunning()) slideTo(int((m_index + 1) % m_lotteries.size()), 1);
    }
}

void LotteryListDisplay::OnEndDrag(double x) {
    const double way = x - m_fingerStart;
    if (m_slide.isRunning() || std::abs(way) <= swipeThreshold) return;
    // A finger that goes from 200 to 120 covers -80, which is beyond the threshold of 50, so the
    // direction is 1 and the next banner comes. Unlike the automatic slide, a swipe stops at both
    // ends of the list.
    const int direction = way > 0 ? -1 : 1;
    const int next = m_index + direction;
    if (next >= 0 && next < m_lotteries.size()) slideTo(next, direction);
    ResetAutoSlide();
}

// One item plays both banners: with a width of 300 and direction 1 it moves to -300, takes the new
// data, jumps to 300 and comes back to 0. Each half lasts animDuration. m_index has the target
// from the start, m_shownIndex only from the middle.
void LotteryListDisplay::slideTo(int index, int direction) {
    m_index = index;
    const double distance = contentRoot->parentItem()->width() * direction;
    m_slide.kill();
    auto slide = host::tween::sequence(this);
    slide.append(host::tween::moveX(contentRoot, -distance, animDuration).ease(Ease::InQuad));
    slide.call([this, distance] {
        SetData();
        contentRoot->setX(distance);
    });
    slide.append(host::tween::moveX(contentRoot, 0, animDuration).ease(Ease::OutQuad));
    m_slide = slide.start();
}

// Time

host::Routine LotteryListDisplay::countDown() {
    while (true) {
        UpdateTimerText();
        co_await host::seconds(1);
    }
}

// Needs a start date; both callers ask only when the state is NotStarted, which implies one.
static QString untilStart(const LotteryModel& lottery, const DateTime& now) {
    return LotteryTime::FormatTimeSpan(LotteryTime::until(*lottery.startDateTime, now)) + u" تا شروع ایونت"_s;
}

void LotteryListDisplay::UpdateTimerText() {
    const LotteryModel lottery = shown();
    const DateTime now = host::deviceNow();
    // Worked out anew on each tick, so a banner goes from upcoming to running to finished without
    // a reload.
    const LotteryEventState state = LotteryTime::GetEventState(lottery, now);
    m_isUpcoming = state == LotteryEventState::NotStarted;
    m_isFinished = state == LotteryEventState::Ended;
    if (m_isUpcoming)
        m_timerText = untilStart(lottery, now);
    else if (m_isFinished || !lottery.endDateTime)
        m_timerText = u"پایان"_s;
    else
        m_timerText = LotteryTime::FormatTimeSpan(LotteryTime::until(*lottery.endDateTime, now));
    emit timerTextChanged();
}

void LotteryListDisplay::OnDetailClicked() {
    if (m_lotteries.isEmpty()) return;
    const LotteryModel lottery = shown(); // while banners slide, the one that was touched
    const DateTime now = host::deviceNow();
    if (LotteryTime::GetEventState(lottery, now) == LotteryEventState::NotStarted) {
        PopupManager::Instance()->ShowToast(ToastRequest::Success(untilStart(lottery, now), 2));
        return;
    }
    AnalyticsManager::LogEvent(u"lottery_banner_clicked"_s);
    // What is passed is the id of the lottery, not that of a game.
    if (auto* panel = neighbours::find<LotteryHooks>()) panel->InitializeByGameId(lottery.id);
}

// The tutorial

int LotteryListDisplay::runningIndex() const {
    const DateTime now = host::deviceNow();
    // Goes round the list from the shown entry: with four lotteries and index 3 shown, the order
    // is 3, 0, 1, 2. An empty list never enters the loop, so nothing is divided by zero.
    for (int further = 0; further < count(); ++further)
        if (const int index = (m_shownIndex + further) % count();
            LotteryTime::IsEventActive(m_lotteries[index], now))
            return index;
    return -1;
}

host::Routine LotteryListDisplay::ShowBannerTutorialWhenReady() {
    const QString id = u"LotteryBanner"_s;
    auto* tutorials = neighbours::find<TutorialHooks>();
    if (!tutorials || tutorials->IsTutorialCompleted(id)) co_return;
    // The condition below writes this through a reference, which stays valid across the waits
    // because locals live in the coroutine's frame.
    int running = -1;
    const MenuTurn turn(MenuTurn::LotteryBanner, [&] { return (running = runningIndex()) >= 0; });
    co_await turn.comes(1.5);

    // The storyteller says that it runs, and points at it
    m_autoSlide.stop();
    m_slide.kill();
    contentRoot->setX(0);
    m_index = running;
    SetData();
    tutorials->StartTutorialOnceWhenShown(id);
    while (tutorials->IsTutorialActive())
        co_await host::nextFrame();
    ResetAutoSlide();
}
