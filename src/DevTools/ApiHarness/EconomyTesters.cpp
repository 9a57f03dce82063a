/*
 * Builds developer tools that call the coin mining, daily calendar and invitation services and
 * write the answers to the log. Each onCreated() names its feature, gets an API client, registers
 * its tests as callbacks and emits ready() last, when the list is complete. A callback starts its
 * request only when it is run, and helpers such as logMining() and logCalendar() write out the
 * answer. DailyCalendarManager deals with cancellation and errors itself in request(), and
 * TestApply() also updates what is remembered about entering a referral code.
 */
#include "DevTools/ApiHarness/EconomyTesters.h"

#include "Core/App/VelkManager.h"
#include "Host/Scene/Scenes.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/ReferralEligibility.h"
#include "Network/Api/WebApiClient/ReferralErrorParser.h"
#include "Network/Api/WebApiClient/ReferralPendingCode.h"

using namespace Velk::Model::CoinMining;
using namespace Velk::Model::DailyCalendar;
using namespace Velk::Model::Referral;

//! A value as the log shows it; nothing for one that is absent.
template <class T>
static QString shown(const T& value) {
    // The branch is chosen at compile time, so a type has to fit only its own one. Bool must come
    // before the last branch, which would show it as 1 or 0. An optional is unwrapped and shown by
    // its inner type, so one that holds true gives "True".
    if constexpr (std::is_same_v<T, QString>)
        return value;
    else if constexpr (std::is_same_v<T, bool>)
        return value ? "True" : "False";
    else if constexpr (std::is_same_v<T, ApiErrorKind>)
        return nameOf(value);
    else if constexpr (requires { value.has_value(); })
        return value ? shown(*value) : QString();
    else
        return QString::number(value);
}

//! Puts the values in the places {0}, {1} and so on.
template <class... Values>
static QString filled(const char* pattern, const Values&... values) {
    const QStringList texts = {shown(values)...};
    // Decoded first, so that the loop steps through characters and not through the bytes of
    // Persian text.
    const QString source = QString::fromUtf8(pattern);
    QString result;
    for (qsizetype i = 0; i < source.size(); ++i) {
        if (source[i] == '{') {
            // A place is a brace, one digit and a brace: two characters are skipped here and the
            // third by the loop. "{0}/{1}" with 5 and 20 gives "5/20". A number without a value
            // gives nothing. An opening brace in a pattern must therefore always begin a place.
            // Braces inside a value stay as they are, since only the pattern is scanned.
            result += texts.value(source[i + 1].digitValue());
            i += 2;
        } else {
            result += source[i];
        }
    }
    return result;
}

//! A client that was never made, for want of an app root, ends its test like any other error.
template <class Api>
static Api& made(const std::shared_ptr<Api>& api) {
    // A client that onCreated() left empty doesn't keep its tests from being registered; they fail
    // here, when they are run.
    if (!api) throw std::logic_error("There is no client: the app root was missing");
    return *api;
}

// Coin mining

static void logMining(const QString& label, const std::optional<CoinMiningState>& answer) {
    // A successful answer can still lack a state, which gets a warning in place of the details.
    if (!answer) return VelkLog::Warning("[CoinMining] " + label + " success but state is null.");
    const CoinMiningState& state = *answer;
    // Each call of filled() counts its places from {0} again; the pieces are joined into one log
    // line.
    VelkLog::Log(
        filled("[CoinMining] {0} ok: currentCoins={1}/{2}, ", label, state.currentCoins, state.cap) +
        filled("canClaim={0}, isFull={1}, ", state.canClaim, state.isFull) +
        filled("rate={0}, effectiveRate={1}, ", state.rateCoinsPerHour, state.effectiveRateCoinsPerHour) +
        filled("boostExtra={0}, ", state.boostExtraRate) +
        filled("secondsToNext={0}, secondsToFull={1}, ", state.secondsToNextCoin, state.secondsToFull) +
        "serverUtcNow=" + state.serverUtcNow);
    if (state.claimedAmount) VelkLog::Log(filled("  claimedAmount={0}", state.claimedAmount));
    if (state.HasBoostWindow())
        VelkLog::Log("  boost: " + state.boostStartedAt + " → " + state.boostExpiresAt);
}

void CoinMiningApiTester::onCreated() {
    setFeature("CoinMining");
    _api = std::make_shared<CoinMiningApi>(VelkManager::Instance());
    addTest("Test GET CoinMining", "TestGetCoinMining", [this] {
        return make(made(_api).GetCoinMiningAsync(), "GET",
                    [](const auto& result) { logMining("GET", result.Value()); });
    });
    addTest("Test POST Claim", "TestClaimCoinMining", [this] {
        return make(made(_api).ClaimCoinMiningAsync(), "CLAIM",
                    [](const auto& result) { logMining("CLAIM", result.Value()); });
    });
    emit ready();
}

// Daily calendar

static void logCalendar(const QString& label, const std::optional<DailyCalendarState>& answer) {
    if (!answer) return VelkLog::Warning("[DailyCalendar] " + label + " success but state is null.");
    const DailyCalendarState& state = *answer;
    VelkLog::Log(filled("[DailyCalendar] {0} ok: currentDay={1}, ", label, state.currentDay) +
                 filled("canClaimToday={0}, serverDate={1}, ", state.canClaimToday, state.serverDate) +
                 filled("days={0}", state.days.size()));
    // The index is the place in the list and `day` the number that the server gave, so gaps and a
    // changed order can be seen in the log.
    for (qsizetype i = 0; i < state.days.size(); ++i) {
        const DailyCalendarDay& day = state.days[i];
        VelkLog::Log(filled("  day[{0}] day={1}, mainUnitId={2}, ", i, day.day, day.mainUnitId) +
                     filled("value={0}, status={1}", day.value, day.status));
    }
    if (const auto& reward = state.claimedReward)
        VelkLog::Log(filled("  claimedReward: day={0}, ", reward->day) +
                     filled("mainUnitId={0}, value={1}", reward->mainUnitId, reward->value));
}

void DailyCalendarApiTester::onCreated() {
    setFeature("DailyCalendar");
    _api = std::make_shared<DailyCalendarApi>(VelkManager::Instance());
    addTest("Test GET DailyCalendar", "TestGetDailyCalendar", [this] {
        return make(made(_api).GetDailyCalendarAsync(), "GET",
                    [](const auto& result) { logCalendar("GET", result.Value()); });
    });
    addTest("Test POST Claim", "TestClaimDailyCalendar", [this] {
        return make(made(_api).ClaimDailyCalendarAsync(), "CLAIM",
                    [](const auto& result) { logCalendar("CLAIM", result.Value()); });
    });
    emit ready();
}

void DailyCalendarManager::onCreated() {
    setFeature("DailyCalendarManager");
    // Without a root the client stays empty. The tests are registered all the same, and each one
    // then ends with the exception from made().
    if (VelkManager* root = host::Scenes::instance()->find<VelkManager>(true))
        _calendarApi = std::make_shared<DailyCalendarApi>(root);
    else
        VelkLog::Error("[DailyCalendarManager] VelkManager یافت نشد! لطفاً آن را در Inspector نسبت دهید.");
    addTest("Fetch Daily Calendar", "FetchDailyCalendarTest", [this] {
        // made() is called in the inner lambda, so its exception is thrown inside the try block of
        // request() and logged there. Called outside, it would skip that handling.
        return request([this] { return made(_calendarApi).GetDailyCalendarAsync(_cts.token()); },
                       {.start = "در حال دریافت اطلاعات تقویم روزانه...",
                        .empty = "خطا در دریافت اطلاعات: پاسخ سرور خالی (Null) بود.",
                        .success = "اطلاعات با موفقیت دریافت و دیسریالایز شد.",
                        .cancelled = "عملیات دریافت اطلاعات لغو شد."});
    });
    addTest("Claim Today's Reward", "ClaimTodayRewardTest", [this] {
        // The claim takes its cancellation token from the same source as the fetch above.
        return request([this] { return made(_calendarApi).ClaimDailyCalendarAsync(_cts.token()); },
                       {.start = "در حال درخواست دریافت جایزه امروز...",
                        .empty = "خطا در دریافت جایزه: پاسخ سرور خالی بود.",
                        .success = "جایزه امروز با موفقیت دریافت شد!",
                        .cancelled = "عملیات دریافت جایزه لغو شد."});
    });
    emit ready();
}

// Both parameters are taken by value because the coroutine outlives the statement that starts it:
// references to the caller's temporaries would dangle after the first suspension.
QCoro::Task<> DailyCalendarManager::request(std::function<QCoro::Task<Result>()> call, Texts texts) {
    const QString tag = "[DailyCalendarManager] ";
    VelkLog::Log(tag + texts.start);
    try {
        auto calling = call();
        const Result result = co_await std::move(calling);
        // Only the value counts here: whatever the reason for its absence, the `empty` text is
        // logged.
        if (!result.Value()) {
            VelkLog::Error(tag + texts.empty);
        } else {
            VelkLog::Log(tag + texts.success);
            DebugDailyCalendarState(*result.Value());
        }
    } catch (const host::Cancelled&) {
        // Handlers are tried in order, so a cancellation ends here as a warning and doesn't reach
        // the general one below, which logs an error.
        VelkLog::Warning(tag + texts.cancelled);
    } catch (const std::exception& error) {
        VelkLog::Error(QString::fromUtf8(error.what()));
    }
}

void DailyCalendarManager::DebugDailyCalendarState(const DailyCalendarState& state) {
    // The report is collected in one string and logged once, so that lines from elsewhere can't
    // come between its rows.
    QString all = "<b>=== وضعیت تقویم جوایز روزانه ===</b>\n";
    all += filled("روز فعلی: {0}\n", state.currentDay);
    all += QString("امکان دریافت جایزه امروز: ") +
           (state.canClaimToday ? "<color=green>بله</color>\n" : "<color=red>خیر</color>\n");
    all += "تاریخ سرور: " + state.serverDate + '\n';
    if (const auto& reward = state.claimedReward)
        all += filled("<b>جایزه دریافت شده اخیر:</b> روز {0} | شناسه واحد: {1} | مقدار: {2}\n", reward->day,
                      reward->mainUnitId, reward->value);
    else
        all += "جایزه دریافت شده اخیر: <color=yellow>ثبت نشده (Null)</color>\n";
    all += "<b>لیست روزها:</b>\n";
    for (const DailyCalendarDay& day : state.days) {
        // Claimed days are green and claimable ones cyan; every other status, known or not, falls
        // through to grey.
        const QString color = day.status == DailyCalendarStatuses::Claimed    ? "green"
                              : day.status == DailyCalendarStatuses::CanClaim ? "cyan"
                                                                              : "grey";
        // An absent value or unit is written as 0 here. logCalendar() leaves it blank, so only
        // that output tells it from a real 0.
        all += filled(" - روز {0}: مقدار = {1} | وضعیت = <color={2}>{3}</color> (واحد: {4})\n", day.day,
                      day.value.value_or(0), color, day.status, day.mainUnitId.value_or(0));
    }
    if (state.days.isEmpty()) all += " <color=red>لیست روزها خالی است!</color>\n";
    VelkLog::Log(all);
}

// Invitations

static std::shared_ptr<User> currentUser() {
    // Null when the app, its user data or the signed-in user is missing, so callers need a single
    // check.
    const VelkManager* app = VelkManager::Instance();
    return app && app->userData ? app->userData->user : nullptr;
}

void ReferralApiTester::onCreated() {
    setFeature("Referral", &ReferralErrorParser::ToFa);
    // The app's own invitation client is shared when there is one, otherwise the tool makes its
    // own. Without an app it stays empty, and the tests that need it fail when they are run.
    if (VelkManager* app = VelkManager::Instance())
        _api = app->inviteApi ? app->inviteApi : std::make_shared<InviteApi>(app);
    // The test itself awaits nothing. The co_return is what makes the lambda a coroutine, and so
    // gives it a task to return.
    addTest("Log canEnterReferralCode / eligibility", "TestLogEligibility", []() -> QCoro::Task<> {
        TestLogEligibility();
        co_return;
    });
    addTest("Test GET invites/me", "TestGetMe",
            [this] { return make(made(_api).GetMyInvitesAsync(), "ME", &ReferralApiTester::LogMe); });
    addTest("Test GET invites/history", "TestGetHistory", [this] {
        return make(made(_api).GetInviteHistoryAsync(), "HISTORY", &ReferralApiTester::LogHistory);
    });
    addTest("Test POST invites/claim", "TestClaim", [this] {
        return make(made(_api).ClaimInviteRewardsAsync(), "CLAIM", [](const auto& result) {
            const auto& value = result.Value();
            // Both numbers stay blank when the answer has no value, which sets that case apart
            // from a claim of 0.
            VelkLog::Log(filled("[Referral] CLAIM ok: claimedSum={0}, ",
                                value ? shown(value->claimedSum) : QString()) +
                         filled("claimedCount={0}", value ? shown(value->claimedCount) : QString()));
        });
    });
    // This test doesn't go through make(), since it has steps of its own both for success and for
    // a refusal.
    addTest("Test POST invites/apply", "TestApply", [this] { return TestApply(); });
    emit ready();
}

void ReferralApiTester::LogMe(const ApiResult<InviteMeDto>& result) {
    if (!result.Value()) return VelkLog::Warning("[Referral] ME success but payload is null.");
    const InviteMeDto& me = *result.Value();
    VelkLog::Log(filled("[Referral] ME ok: code={0}, totalInvited={1}, ", me.referralCode, me.totalInvited) +
                 filled("confirmed={0}, pending={1}, ", me.confirmedCount, me.pendingCount) +
                 filled("coinsEarned={0}, ", me.totalCoinsEarned) + filled("levels={0}", me.levels.size()));
    for (qsizetype i = 0; i < me.levels.size(); ++i)
        VelkLog::Log(
            filled("  levels[{0}] level={1} amount={2}", i, me.levels[i].level, me.levels[i].amount));
}

static void logPayoutPreview(const QString& label, const List<InvitePayoutItemDto>& rows) {
    constexpr qsizetype mostRows = 10;
    // Of 25 rows only [0] to [9] are written; the summary line of LogHistory() still gives the
    // full count.
    for (qsizetype i = 0; i < std::min(rows.size(), mostRows); ++i) {
        const InvitePayoutItemDto& row = rows[i];
        // A row without a user shows as "user=:", with nothing on either side of the colon.
        VelkLog::Log(
            filled("  {0}[{1}] id={2} level={3} amount={4} ", label, i, row.id, row.level, row.amount) +
            filled("user={0}:{1} ", row.user ? shown(row.user->userId) : QString(),
                   row.user ? row.user->username : QString()) +
            "claimableAt=" + row.claimableAt + " claimedAt=" + row.claimedAt);
    }
}

void ReferralApiTester::LogHistory(const ApiResult<InviteHistoryDto>& result) {
    const auto& value = result.Value();
    // An absent answer becomes an empty history: the counts read 0 and no rows follow, while the
    // sum and the flag stay blank.
    const InviteHistoryDto history = value.value_or(InviteHistoryDto());
    VelkLog::Log(
        filled("[Referral] HISTORY ok: claimableSum={0}, ", value ? shown(history.claimableSum) : QString()) +
        filled("claimableHasMore={0}, ", value ? shown(history.claimableHasMore) : QString()) +
        filled("claimables={0}, history={1}", history.claimables.size(), history.history.size()));
    logPayoutPreview("claimable", history.claimables);
    logPayoutPreview("history", history.history);
}

QCoro::Task<> ReferralApiTester::TestApply() {
    // The tool may be gone before the answer
    const FailureText describe = failureText();
    // Members such as applyCode have to be read before the co_await. After it, only locals and
    // static functions are used.
    auto call = made(_api).ApplyReferralCodeAsync(applyCode);
    const auto result = co_await std::move(call);
    if (result.IsSuccess()) {
        VelkLog::Log("[Referral] APPLY ok: http=200 (empty body). Refresh Friends incoming.");
        // An accepted code settles the matter: the pending one is cleared and the entry is hidden
        // for the current user.
        ReferralPendingCode::Clear();
        ReferralEligibility::HideCodeEntry(ownUserId());
        co_return;
    }
    VelkLog::Warning(describe("APPLY", result));
    // The refusal is logged in any case, and the pending code is left alone. Only refusals that
    // rule out a later try hide the entry; after others it stays.
    if (!ReferralErrorParser::ShouldHideCodeEntryPermanently(result)) co_return;
    ReferralEligibility::HideCodeEntry(ownUserId());
    VelkLog::Log("[Referral] APPLY: hide code-entry UI for this account.");
}

void ReferralApiTester::TestLogEligibility() {
    // Works with nobody signed in too: the user's referral code is then blank.
    const auto user = currentUser();
    const int id = ownUserId();
    VelkLog::Log(filled("[Referral] eligibility: userId={0}, user.referralCode={1}, ", id,
                        user ? user->ReferralCode : QString()) +
                 filled("lastCanEnter={0}, ", ReferralEligibility::LastCanEnterReferralCode()) +
                 filled("showEntry={0}, ", ReferralEligibility::ShouldShowCodeEntry(id)) +
                 "pending=" + ReferralPendingCode::PeekNormalized());
}
