/*
 * Loads the user's invitation data and payout history, claims what was earned, and shares or
 * accepts a referral code. Showing the page, or resuming the app while it is shown, runs
 * RefreshHubAsync, which fills Me and History; the sums, flags and payout rows that the view reads
 * come from these two. Claiming and applying a code end with the same refresh, so the page shows
 * the server's figures and not local guesses. Loads, claims and code entries each have a
 * cancellation source: a newer call through restart(), or hiding the page, makes the older answer
 * stale. Failures meet in HandleFailure.
 */
#include "Lobby/Invites/ReferralController.h"

#include "Core/App/VelkManager.h"
#include "Core/Device/AppDevice.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/AccountChange.h"
#include "Network/Api/WebApiClient/InviteApi.h"
#include "Network/Api/WebApiClient/ReferralEligibility.h"
#include "Network/Api/WebApiClient/ReferralErrorParser.h"
#include "Network/Api/WebApiClient/ReferralPendingCode.h"
#include "UI/Popups/LoadingScope.h"

#include <QLocale>

using namespace Velk::Model::Referral;
using host::CancellationToken;

// Passed with each claim, whatever its amount.
static constexpr int FlyingCoins = 15;

int referral::currentUserId() {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->userData) return 0;
    if (root->userData->user) return root->userData->user->Id;
    return root->userData->token ? root->userData->token->UserId : 0;
}

// Errors end here and are only logged, so ApplyAsync, which awaits this after a code was accepted,
// still goes on to announce its success.
QCoro::Task<> referral::reloadFriendRequests() {
    auto* friends = neighbours::find<FriendHooks>();
    if (!friends) co_return;
    try {
        auto reading = friends->LoadIncomingAsync(true);
        co_await std::move(reading);
    } catch (const host::Cancelled&) {
    } catch (const std::exception& error) {
        VelkLog::Warning("[Referral] incoming friends refresh failed: " + QString::fromUtf8(error.what()));
    }
}

void ReferralController::onCreated() {
    VelkManager* root = VelkManager::Instance();
    if (root) _inviteApi = root->inviteApi ? root->inviteApi : std::make_shared<InviteApi>(root);
    // Me and History belong to the former account. referralCode() reads Me even while the page is
    // hidden, so without this reset it would go on giving out the former user's code. Listing the
    // payouts with no History empties the rows.
    connect(&AccountChange::instance(), &AccountChange::happened, this, [this] {
        Me.reset();
        History.reset();
        listPayouts();
        emit changed();
    });
}

void ReferralController::onShown() {
    // Decided locally and at once, so the code entry is right before the server has answered.
    refreshCodeEntry();
    host::detach(RefreshHubAsync(), "invitations");
}

void ReferralController::onHidden() {
    // Each source is cancelled, so an answer still on its way finds its token cancelled and
    // changes nothing on the page.
    for (host::CancellationSource* source : {&_meCts, &_historyCts, &_claimCts, &_applyCts})
        source->cancel();
    // ClaimAsync leaves the flag alone once its token is cancelled, so it has to be cleared here,
    // or canClaim() would stay false when the page is shown again. IsApplyInFlight needs no such
    // line: the guard in ApplyAsync clears it.
    IsClaimInFlight = false;
    emit changed();
}

void ReferralController::onPause(bool paused) {
    if (!paused && isShown()) host::detach(RefreshHubAsync(), "invitations");
}

// Cancels the old source before replacing it: the earlier call keeps a token that reads as
// cancelled, while the new one starts fresh. The newest call of a kind therefore wins.
CancellationToken ReferralController::restart(host::CancellationSource& source) {
    source.cancel();
    source = host::CancellationSource();
    return source.token();
}

QCoro::Task<> ReferralController::RefreshHubAsync() {
    // Both tasks start running when they are called, so the two requests are under way together;
    // the waits below only collect them.
    auto me = LoadMeAsync();
    auto history = LoadHistoryAsync();
    rewards::readWallet("[Referral]");
    co_await whileAlive(this, std::move(me));
    co_await whileAlive(this, std::move(history));
}

QCoro::Task<> ReferralController::LoadMeAsync() {
    if (!_inviteApi) co_return;
    const CancellationToken token = restart(_meCts);
    const LoadingScope loading("Loading...");
    auto asking = _inviteApi->GetMyInvitesAsync(token);
    const auto result = co_await whileAlive(this, std::move(asking));
    // Checked after the wait, because the page may have been hidden or a newer load started
    // meanwhile; a late answer must not overwrite newer data.
    if (!isShown() || token.isCancelled()) co_return;
    if (result.IsSuccess()) {
        Me = result.Value();
        emit changed();
        emit OnMeLoaded(Me);
    } else {
        HandleFailure(result);
    }
}

QCoro::Task<> ReferralController::LoadHistoryAsync() {
    if (!_inviteApi) co_return;
    const CancellationToken token = restart(_historyCts);
    const LoadingScope loading("Loading...");
    auto asking = _inviteApi->GetInviteHistoryAsync(token);
    const auto result = co_await whileAlive(this, std::move(asking));
    if (!isShown() || token.isCancelled()) co_return;
    if (result.IsSuccess()) {
        // A success without a body counts as an empty history, not an unknown one: isEmpty() is
        // true only once History holds a value.
        History = result.Value().value_or(InviteHistoryDto());
        listPayouts();
        emit changed();
        emit OnHistoryLoaded(*History);
    } else {
        HandleFailure(result);
    }
}

void ReferralController::claim() { host::detach(ClaimAsync(), "invitation rewards"); }

QCoro::Task<> ReferralController::ClaimAsync() {
    if (!_inviteApi || !canClaim()) co_return;
    // Read before the request, since the refresh below replaces History. It stands in when the
    // answer names no positive sum: with 500 claimable and an answer of 0, the coins fly for 500.
    const qint64 expected = ClaimableSum();
    const CancellationToken token = restart(_claimCts);
    // Makes canClaim() false, so a second tap ends at the check above and sends nothing.
    IsClaimInFlight = true;
    emit changed();
    const LoadingScope loading("Loading...");
    rewards::RewardClaim claim(this);
    auto asking = _inviteApi->ClaimInviteRewardsAsync(token);
    const auto result = co_await whileAlive(this, std::move(asking));
    if (claim.isLate()) co_return;
    if (result.IsSuccess()) {
        const InviteClaimResultDto paid = result.Value().value_or(InviteClaimResultDto());
        const qint64 claimed = paid.claimedSum;
        emit OnClaimSucceeded(paid);
        claim.fly(sumItem ? sumItem : object(), rewards::Coin, claimed > 0 ? claimed : expected, FlyingCoins);
    } else {
        HandleFailure(result);
    }
    // Also after a failure: only the answer may be lost
    co_await whileAlive(this, RefreshHubAsync());
    // A cancelled token means that onHidden() already cleared the flag. By now a newer claim may
    // have set it again, and this older one must not clear it.
    if (token.isCancelled()) co_return;
    IsClaimInFlight = false;
    emit changed();
}

void ReferralController::HandleFailure(const ApiOutcome& result) {
    // Cancelling is the page's own doing, so neither a signal nor a toast follows.
    if (result.ErrorKind() == ApiErrorKind::Cancelled) return;
    const QString message = ReferralErrorParser::ToFa(result);
    // Listeners get 0 when the answer carries no readable error id.
    emit OnError(ReferralErrorParser::GetErrorId(result).value_or(0), message);
    PopupManager::Instance()->ShowToast(message, 2);
}

// A negative sum is shown as 0. English grouping is fixed whatever the device's locale: 12500
// becomes 12,500.
QString ReferralController::claimSumText() const {
    return QLocale(QLocale::English).toString(std::max<qint64>(0, ClaimableSum()));
}

// The own code

QString ReferralController::referralCode() const { return Me ? Me->referralCode : QString(); }

void ReferralController::CopyReferralCode() {
    const QString code = referralCode();
    if (code.isEmpty()) return;
    appDevice().clipboard->setText(code);
    PopupManager::Instance()->ShowToast("کد با موفقیت کپی شد!", 2);
    VelkLog::Info("[Referral] Code copied: " + code);
}

void ReferralController::ShareReferralCode() {
    const QString code = referralCode();
    if (code.isEmpty()) return;
    const QString message = FormatShareMessage(code);
    // Any outcome other than Done falls through to the clipboard, so the text is still at hand for
    // the user.
    if (appDevice().shareSheet->share(message, ShareSubject()) == host::DeviceOutcome::Done) return;
    VelkLog::Info("[Referral] No share sheet here: the text is on the clipboard");
    appDevice().clipboard->setText(message);
    PopupManager::Instance()->ShowToast("متن اشتراک گزاری کپی شد", 2);
}

QString ReferralController::ShareSubject() const { return ReferralShareCopy::Subject.toString(); }

QString ReferralController::FormatShareMessage(const QString& referralCode) const {
    return ReferralShareCopy::FormatMessage(referralCode);
}

// A friend's code

bool ReferralController::ShouldShowCodeEntry() const {
    return ReferralEligibility::ShouldShowCodeEntry(referral::currentUserId());
}

// Signals only on a real change, so it can be called freely, as before each use of m_canEnterCode.
void ReferralController::refreshCodeEntry() {
    const bool canEnter = ShouldShowCodeEntry();
    if (canEnter == m_canEnterCode) return;
    m_canEnterCode = canEnter;
    emit codeEntryChanged();
}

void ReferralController::hideCodeEntry() {
    // Stored for the user id, not for the page. The refresh after it brings m_canEnterCode into
    // line with what was stored.
    ReferralEligibility::HideCodeEntry(referral::currentUserId());
    refreshCodeEntry();
    emit OnCodeEntryHidden();
}

QCoro::Task<> ReferralController::ApplyAsync(QString code) {
    if (!_inviteApi || IsApplyInFlight) co_return;
    // Normalised before the check, so input that comes out empty is refused as an unknown code
    // without a request.
    code = InviteCode::Normalize(code);
    if (code.isEmpty()) {
        emit OnError(InviteErrorCodes::UnknownCode, ReferralErrorParser::ToFa(InviteErrorCodes::UnknownCode));
        co_return;
    }
    const CancellationToken token = restart(_applyCts);
    IsApplyInFlight = true;
    // Clears the flag on every way out, early returns and exceptions included. The guard holds a
    // Ref because the page may be destroyed while the coroutine waits.
    const auto done = qScopeGuard([self = host::Ref<ReferralController>(this)] {
        if (self) self->IsApplyInFlight = false;
    });
    const LoadingScope loading("Loading...");
    auto asking = _inviteApi->ApplyReferralCodeAsync(code, token);
    const auto result = co_await whileShown(this, std::move(asking));
    if (!result.IsSuccess()) {
        HandleApplyFailure(result);
        co_return;
    }
    // Reached only after a success; a failed attempt leaves the pending code in place.
    ReferralPendingCode::Clear();
    hideCodeEntry();
    // Comes before the success signal, so the reload of the friend requests has ended, well or
    // not, when listeners hear of it.
    co_await whileAlive(this, referral::reloadFriendRequests());
    emit OnApplySucceeded();
    co_await whileAlive(this, RefreshHubAsync());
}

void ReferralController::HandleApplyFailure(const ApiOutcome& result) {
    // Some errors rule out any later code. The entry is hidden first, so it is already gone when
    // the error is announced.
    if (ReferralErrorParser::ShouldHideCodeEntryPermanently(result)) hideCodeEntry();
    HandleFailure(result);
}

void ReferralController::EnterReferralCodeButtonClick() {
    // Eligibility may have changed since the page was shown, so it is read again before the panel
    // opens.
    refreshCodeEntry();
    if (!m_canEnterCode) return;
    // The lambda itself is handed to detach. Calling it here would leave the coroutine reading
    // `this` from a local closure that is gone once this method returns.
    const auto enter = [this]() -> QCoro::Task<> {
        auto entering = neighbours::showAndWait(PanelType::PanelProfileReferralCode208);
        co_await whileAlive(this, std::move(entering));
        refreshCodeEntry();
        // The page may have been hidden while the panel was open; onShown() refreshes it in that
        // case.
        if (isShown()) co_await whileAlive(this, RefreshHubAsync());
    };
    host::detach(enter, "referral code");
}

// The payouts

static QString localDate(const QString& text) {
    const auto date = DateTime::fromText(text.toStdString());
    if (!date) return {};
    // A time without a zone is taken as UTC, not as local time. At UTC+3:30, 20:45 without a zone
    // on 1 May is shown as 00:15 on 2 May.
    const DateTime utc =
        date->kind() == DateTime::Kind::Unspecified ? date->withKind(DateTime::Kind::Utc) : *date;
    return utc.toLocal().toQDateTime().toString("yyyy/MM/dd HH:mm");
}

static QString levelText(int level) {
    switch (level) {
    case 1:
        return "دعوت مستقیم";
    case 2:
        return "زیرمجموعه دوست";
    case 3:
        return "شبکه گسترده";
    default:
        // Level 5 gives a numbered text; 0 and below give an empty one.
        return level > 3 ? QStringLiteral("سطح %1").arg(level) : QString();
    }
}

static QVariantMap payout(const InvitePayoutItemDto& item, bool isClaimable) {
    const InviteUserDto person = item.user.value_or(InviteUserDto());
    auto user = std::make_shared<User>();
    // Only the id and avatar are filled in; the names go into the row as texts of their own.
    user->Id = person.userId;
    user->Avatar = person.avatar;
    // A blank username gives an empty text instead of a lone @, and an amount below 1 gives no
    // reward text; 1500 becomes +1,500. The date is when the payout became claimable or when it
    // was claimed, depending on isClaimable.
    return {{"user", QVariant::fromValue(user)},
            {"name", person.name},
            {"username", person.username.trimmed().isEmpty() ? QString() : u'@' + person.username},
            {"date", localDate(isClaimable ? item.claimableAt : item.claimedAt)},
            {"reward", item.amount < 1 ? QString() : u'+' + QLocale(QLocale::English).toString(item.amount)},
            {"level", levelText(item.level)},
            {"isClaimable", isClaimable}};
}

void ReferralController::listPayouts() {
    // The rows are rebuilt from scratch each time, so repeated calls add no duplicates and a reset
    // History leaves none behind.
    m_payouts.clear();
    if (History) {
        // Those without an id were null in the answer
        for (const InvitePayoutItemDto& item : History->claimables)
            if (item.id) m_payouts.append(payout(item, true));
        for (const InvitePayoutItemDto& item : History->history)
            if (item.id) m_payouts.append(payout(item, false));
    }
    emit payoutsChanged();
}
