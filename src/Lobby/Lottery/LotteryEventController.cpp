/*
 * Shows one lottery of the shared catalogue and keeps its countdown, ticket counts and prize locks
 * current. Only the lottery's id is stored; the getters look the record up afresh, so a changed
 * catalogue leaves no stale pointer behind. Both Initialize methods pick a lottery and hand it to
 * show, which sets the id, refreshes the view and starts a ticket request. RefreshUI fixes the
 * event's state and starts the routine that updates the time each second, and that routine calls
 * RefreshUI again when the state changes.
 */
#include "Lobby/Lottery/LotteryEventController.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Host/Frame/DeviceTime.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Menu/GameList.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/VelkApi.h"
#include "Storage/FileManagerController.h"
#include "UI/Connection/ConnectionNotices.h"
#include "UI/Pages/InSight.h"
#include "UI/Popups/PopupManager.h"
#include "UI/Sound/SoundManager.h"

using namespace Qt::StringLiterals;

static const TimeSpan lastDay(TimeSpan::TicksPerDay);

static std::shared_ptr<UserData> userData() {
    const VelkManager* root = VelkManager::Instance();
    return root ? root->userData : nullptr;
}

static QList<LotteryPrizeItemModel> sortedPrizes(const LotteryModel& lottery) {
    // Sorts a copy, so the catalogue keeps its order. Prizes that need equally many tickets stay
    // in the order they came in.
    QList<LotteryPrizeItemModel> prizes = lottery.prizes;
    std::stable_sort(prizes.begin(), prizes.end(),
                     [](const auto& a, const auto& b) { return a.ticketRequired < b.ticketRequired; });
    return prizes;
}

LotteryModel* LotteryEventController::currentLottery() const {
    const auto data = userData();
    if (!data || !m_id) return nullptr;
    // The result points into the catalogue's own list, which lets the ticket request write to it.
    // Don't keep it across a wait; look it up again.
    const auto found = std::find_if(data->lotteryModel.begin(), data->lotteryModel.end(),
                                    [this](const LotteryModel& lottery) { return lottery.id == *m_id; });
    return found == data->lotteryModel.end() ? nullptr : &*found;
}

// Opening

void LotteryEventController::InitializeByGameId(std::optional<int> value) {
    object()->setActive(true);
    const auto data = userData();
    if (!data || data->lotteryModel.isEmpty()) return show(nullptr);
    ResetLotteryPhonePromptCountForLastDayLottery(*data, host::deviceNow());

    // Callers know the lottery or only the game; a lottery of that id goes first
    const LotteryModel *byId = nullptr, *byGame = nullptr;
    for (const LotteryModel& lottery : std::as_const(data->lotteryModel)) {
        // With value 5, a lottery whose id is 5 wins over one that includes game 5, even if it
        // comes later in the list. Without a value neither matches, and the panel shows no
        // lottery.
        if (!byId && lottery.id == value) byId = &lottery;
        if (!byGame && value && lottery.IncludesGame(*value)) byGame = &lottery;
    }
    show(byId ? byId : byGame);
    startRoutine(pageTutorial(object(), u"LotteryPanel"_s, 0));
}

void LotteryEventController::InitializeFirstActive() {
    object()->setActive(true);
    const auto data = userData();
    if (!data || data->lotteryModel.isEmpty()) return show(nullptr);
    const DateTime now = host::deviceNow();
    ResetLotteryPhonePromptCountForLastDayLottery(*data, now);
    show(LotteryTime::GetBestLottery(data->lotteryModel, now));
}

void LotteryEventController::show(const LotteryModel* lottery) {
    setOverlays(false, false);
    // The id has to be set before RefreshUI, which finds the lottery through it.
    m_id = lottery ? std::optional(lottery->id) : std::nullopt;
    RefreshUI(host::deviceNow());
    if (!lottery) return;
    emit opened();
    // The panel opens with the counts already in the catalogue; the server's follow when the
    // answer arrives.
    host::detach(FetchAndRefreshTicketsAsync(lottery->id), "lottery tickets");
}

//! Players without a phone number are asked for one after a game; each lottery's last day lets that begin
//! anew.
void LotteryEventController::ResetLotteryPhonePromptCountForLastDayLottery(UserData& data,
                                                                           const DateTime& now) {
    const LotteryModel* last = nullptr;
    for (const LotteryModel& lottery : std::as_const(data.lotteryModel)) {
        // Only active lotteries with at most a day to go are considered, and the one that ends
        // first is taken. If A ends in 5 hours and B in 20, A counts now; once A is over, B can
        // bring a reset of its own.
        if (!LotteryTime::IsEventActive(lottery, now) ||
            LotteryTime::until(*lottery.endDateTime, now) > lastDay)
            continue;
        if (!last || lottery.endDateTime->toUtc() < last->endDateTime->toUtc()) last = &lottery;
    }
    // The remembered id limits this to one reset per lottery, however often the panel is opened on
    // that day.
    if (!last || data.localData.lotteryPhonePromptResetLotteryId == last->id) return;
    data.localData.lotteryPhonePromptDisplayCount = 0;
    data.localData.lotteryPhonePromptResetLotteryId = last->id;
    if (const auto& files = VelkManager::Instance()->fileManagerController)
        files->fileManager->SaveLocalDataOnFile(data.localData);
}

// What it shows

void LotteryEventController::RefreshUI(const DateTime& now) {
    const LotteryModel* lottery = currentLottery();
    // Set before the signals, because isNotStarted and isEnded read it when the view asks again.
    m_state = lottery ? LotteryTime::GetEventState(*lottery, now) : LotteryEventState::Active;
    emit lotteryChanged();
    emit ticketsChanged();
    // The old routine is stopped first so that two never count side by side. A new one starts only
    // while there is time to count.
    m_timer.stop();
    if (UpdateTimerDisplay(now)) m_timer = startRoutine([this] { return runTimer(); });
}

void LotteryEventController::ResumeTimer() {
    // The text is worked out from the clock, not counted down, so time that passed in between is
    // already included.
    if (isShown()) RefreshUI(host::deviceNow());
}

host::Routine LotteryEventController::runTimer() {
    while (true) {
        co_await host::seconds(1);
        const DateTime now = host::deviceNow();
        const LotteryModel* lottery = currentLottery();
        // Passing the start or the end changes more than the text, so the whole view is refreshed.
        // This routine must then finish, as RefreshUI has replaced it.
        if (!lottery || LotteryTime::GetEventState(*lottery, now) != m_state) {
            RefreshUI(now); // starts a timer of its own
            co_return;
        }
        UpdateTimerDisplay(now);
    }
}

bool LotteryEventController::UpdateTimerDisplay(const DateTime& now) {
    using namespace LotteryTime;
    const LotteryModel* lottery = currentLottery();
    if (!lottery) {
        setTimerText({});
        return false;
    }
    switch (m_state) {
    case LotteryEventState::NotStarted:
        setTimerText(u"شروع تا: "_s + FormatTimeSpan(until(*lottery->startDateTime, now)));
        return true;
    case LotteryEventState::Active:
        // Without an end date the text is fixed, but the result is still true, so the routine goes
        // on watching the state.
        setTimerText(lottery->endDateTime ? FormatTimeSpan(until(*lottery->endDateTime, now))
                                          : u"زمان پایان نامشخص"_s);
        return true;
    case LotteryEventState::Ended:
        // The time until the end is negative by now, hence the minus. The result is false, so no
        // routine keeps this text moving.
        setTimerText(u"پایان یافته "_s + FormatTimeSpanPast(-until(*lottery->endDateTime, now)) + u" پیش"_s);
    }
    return false;
}

void LotteryEventController::setTimerText(const QString& text) {
    if (m_timerText == text) return;
    m_timerText = text;
    emit timerTextChanged();
}

QString LotteryEventController::description() const {
    const LotteryModel* lottery = currentLottery();
    return lottery ? lottery->description : QString();
}

QString LotteryEventController::gameIcon() const {
    const LotteryModel* lottery = currentLottery();
    if (!lottery || lottery->IsMultiGameLottery()) return {};
    const auto id = lottery->GetSingleGameId();
    // No null check is needed: a lottery was found, so the user data exists.
    const auto data = userData();
    for (const auto& game : std::as_const(data->ServerGames))
        if (game && id == game->Id && !game->Icon.isEmpty()) return game->Icon;
    VelkLog::Warning(u"[LotteryEventController] Game icon not found for Game ID: %1"_s.arg(
        id ? QString::number(*id) : QString()));
    return {};
}

QString LotteryEventController::gameCost() const {
    const LotteryModel* lottery = currentLottery();
    if (!lottery || lottery->IsMultiGameLottery()) return {};
    // Only the id is filled in for the cost lookup. No cost gives an empty text, which differs
    // from a cost of "0".
    const Game game{.Id = lottery->GetSingleGameId().value_or(0)};
    const auto cost = startCost(*userData(), &game);
    return cost ? QString::number(*cost) : QString();
}

QVariantList LotteryEventController::prizes() const {
    const LotteryModel* lottery = currentLottery();
    if (!lottery) return {};
    QVariantList rows;
    bool isLastUnlocked = true;
    const auto sorted = sortedPrizes(*lottery);
    // Walks from the most tickets down, so the first row is the main prize. With prizes at 10, 50
    // and 100 tickets and the lower two unlocked, the rows are 100, 50, 10, and 50 is marked as
    // last unlocked.
    for (auto item = sorted.rbegin(); item != sorted.rend(); ++item) {
        const PrizeModel prize = item->prize.value_or(PrizeModel());
        const bool isMain = item == sorted.rbegin();
        rows.append(QVariantMap{{u"name"_s, prize.name},
                                {u"background"_s, prize.assetBackground},
                                {u"banner"_s, isMain ? prize.assetBannerMain : QString()},
                                {u"animation"_s, isMain ? prize.assetBannerAnimation : QString()},
                                {u"ticketRequired"_s, item->ticketRequired},
                                {u"isMainPrize"_s, isMain},
                                {u"isUnlock"_s, item->isUnlock},
                                // The main prize always looks as if it could be won
                                {u"isLocked"_s, !item->isUnlock && !isMain},
                                {u"isLastUnlocked"_s, item->isUnlock && isLastUnlocked && !isMain}});
        // An unlocked main prize clears this too, so then no row carries the mark.
        if (item->isUnlock) isLastUnlocked = false;
    }
    return rows;
}

bool LotteryEventController::isMultiGame() const {
    const LotteryModel* lottery = currentLottery();
    return lottery && lottery->IsMultiGameLottery();
}

QVariantList LotteryEventController::gameKeys() const {
    const LotteryModel* lottery = currentLottery();
    // Also covers a missing lottery, so the pointer can be used below.
    if (!isMultiGame()) return {};
    QVariantList keys;
    // The rows follow this fixed order, not the lottery's. A lottery that includes only game 4 of
    // the pair 3 and 4 is still listed under id 3.
    for (const auto& [id, key] :
         {std::pair(3, "snake"), {5, "mench"}, {1, "dooz"}, {9, "hokm"}, {7, "backgammoon"}, {25, "uno"}})
        // The offline record of a game follows the online one
        if (lottery->IncludesGame(id) || lottery->IncludesGame(id + 1))
            keys.append(QVariantMap{{u"id"_s, id}, {u"key"_s, QString::fromLatin1(key)}});
    return keys;
}

int LotteryEventController::userTickets() const {
    const LotteryModel* lottery = currentLottery();
    return lottery ? lottery->ticketsUser : 0;
}

QString LotteryEventController::progressText() const {
    const LotteryModel* lottery = currentLottery();
    if (!lottery || lottery->prizes.isEmpty()) return u"0/0"_s;
    // Sets the tickets of all against the highest requirement, which is the main prize's;
    // userTickets gives the player's own.
    return u"%1/%2"_s.arg(lottery->ticketsTotal).arg(sortedPrizes(*lottery).last().ticketRequired);
}

double LotteryEventController::progress() const {
    const LotteryModel* lottery = currentLottery();
    return lottery ? CalculateProgressFillAmount(sortedPrizes(*lottery), lottery->ticketsTotal) : 0;
}

double LotteryEventController::CalculateProgressFillAmount(const QList<LotteryPrizeItemModel>& sorted,
                                                           int current) {
    const auto count = float(sorted.size());
    int from = 0;
    for (int i = 0; i < sorted.size(); ++i) {
        const int to = sorted[i].ticketRequired;
        // For requirements 10, 50, 100 and 30 tickets, the second prize is half reached: (1 +
        // 20/40) / 3 = 0.5. A count equal to a requirement moves on to the next prize, so two
        // equal requirements in a row don't lead to a division by zero.
        if (current < to) return (float(i) + float(current - from) / float(to - from)) / count;
        from = to;
    }
    // Every requirement is met here, so the bar is full; without prizes it stays empty.
    return sorted.isEmpty() ? 0 : 1;
}

//! Whether that changed anything.
static bool takeLocks(const QList<LotteryPrizeItemModel>& news, QList<LotteryPrizeItemModel>& prizes) {
    bool isChanged = false;
    // Prizes are matched by their ticket requirement. One without a counterpart in the answer
    // keeps its lock.
    for (LotteryPrizeItemModel& prize : prizes)
        for (const LotteryPrizeItemModel& other : news)
            if (other.ticketRequired == prize.ticketRequired)
                isChanged |= std::exchange(prize.isUnlock, other.isUnlock) != other.isUnlock;
    return isChanged;
}

QCoro::Task<> LotteryEventController::FetchAndRefreshTicketsAsync(int lotteryId) {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->velkApi) co_return;
    // Remembered for the check after the wait: an answer for one account must not be written into
    // another's records.
    const int user = ownUserId();
    const List<LotteryModel> answer = co_await whileAlive(this, root->velkApi->GetLotteryTickets(lotteryId));
    // Looked up only after the wait, since the panel may show another lottery by then or the
    // catalogue may have changed.
    LotteryModel* lottery = currentLottery();
    if (answer.isEmpty() || !lottery || lottery->id != lotteryId || user != ownUserId()) co_return;
    const auto own = std::find_if(answer.begin(), answer.end(),
                                  [lotteryId](const LotteryModel& other) { return other.id == lotteryId; });
    // The counts fall back to the first record if none has the requested id; the locks are taken
    // only from an exact match.
    const LotteryModel& news = own == answer.end() ? answer.first() : *own;
    lottery->ticketsTotal = news.ticketsTotal;
    lottery->ticketsUser = news.ticketsUser;
    emit ticketsChanged();
    if (own != answer.end() && takeLocks(own->prizes, lottery->prizes)) emit locksChanged();
}

// Into a game

bool LotteryEventController::TryShowEndedLotteryToast() {
    const LotteryModel* lottery = currentLottery();
    // Asks the clock anew instead of using m_state, which is only as recent as the last refresh.
    if (!lottery || LotteryTime::GetEventState(*lottery, host::deviceNow()) != LotteryEventState::Ended)
        return false;
    PopupManager::Instance()->ShowToast(ToastRequest::Success(u"رویداد جایزه ویژه به پایان رسید"_s, 2));
    return true;
}

void LotteryEventController::OpenGamePanel() {
    const LotteryModel* lottery = currentLottery();
    // An event of several games has no single game to start; OpenGameInfoPage serves those.
    if (TryShowEndedLotteryToast() || (lottery && lottery->IsMultiGameLottery())) return;
    AnalyticsManager::LogEvent(u"lottery_open_quickmatch_panel"_s);
    auto* games = neighbours::find<GameMenuHooks>();
    const auto id = lottery ? lottery->GetSingleGameId() : std::nullopt;
    // Without a playable online game the panel just closes. When offline, the next check leaves it
    // open, so the player can try again.
    if (!games || !id || !games->hasOnlineGame(*id)) return ClosePanel();
    if (!ConnectionNotices::checkOnline()) return;
    SoundManager::playEffect(SoundType::ButtonClick);
    games->QuickMatchForLottery(*id);
    ClosePanel();
}

void LotteryEventController::OpenGameInfoPage(int onlineGameId, const QString& keyName) {
    if (TryShowEndedLotteryToast()) return;
    AnalyticsManager::LogEvent(u"lottery_open_game_info_"_s + keyName);
    SoundManager::playEffect(SoundType::ButtonClick);
    // Closes before the lookup, so the panel is gone even if the game's page can't be shown.
    ClosePanel();
    auto* games = neighbours::find<GameMenuHooks>();
    if (!games || !games->ShowGameInfo(onlineGameId))
        VelkLog::Warning(
            u"[LotteryEventController] GameListForShow not found for key=%1 id=%2"_s.arg(keyName).arg(
                onlineGameId));
}

// Out of it

void LotteryEventController::setOverlays(bool help, bool history) {
    if (m_isHelpOpen == help && m_isHistoryOpen == history) return;
    m_isHelpOpen = help;
    m_isHistoryOpen = history;
    emit overlaysChanged();
}

void LotteryEventController::ClosePanel() {
    setOverlays(false, false);
    // m_id is kept, so CurrentLotteryId still names this lottery after closing.
    object()->setActive(false);
}

void LotteryEventController::onFrame() {
    const UiManager* panels = UiManager::Instance();
    // Checked each frame, so the panel doesn't stay open once the menu has been left.
    if (panels && panels->isMenuLeft()) ClosePanel();
}

bool LotteryEventController::TryHandleHardwareBack() {
    // False means the key was not used here. Otherwise each press takes away one layer: help
    // first, then history, then the panel itself.
    if (!isShown() || !isInSight(object())) return false;
    if (m_isHelpOpen)
        CloseHelpPanel();
    else if (m_isHistoryOpen)
        CloseHistoryPanel();
    else
        ClosePanel();
    return true;
}
