/*
 * Lists follow tasks and claims their rewards after the user has opened the links. OpenFollowLink
 * notes an id in s_opened; when the app regains focus or resumes, comeBack starts claimOpened,
 * which passes each id through ClaimAsync to sendClaim. Loaded and claimed lists both arrive
 * through ApplyState, and OnStateLoaded tells the view. Requests share one cancellation source,
 * renewed by begin(). While claims run, LoadAsync only sets m_reloadWaits, and whoever finishes
 * the claims does the reload.
 */
#include "Lobby/Invites/SocialMediaRewardController.h"

#include "Core/App/VelkManager.h"
#include "Core/Device/AppDevice.h"
#include "Host/Log/StackTrace.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Invites/SocialMediaRewardErrorParser.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/SocialMediaRewardApi.h"
#include "UI/Popups/LoadingScope.h"

using namespace Velk::Model::SocialMediaReward;
using host::CancellationToken;

// Wraps the text in a colour tag, for a log view that understands rich text.
static QString line(const char* color, const QString& text) {
    return QStringLiteral("<color=%1>[SocialReward] %2</color>").arg(QLatin1String(color), text);
}
static void log(const char* color, const QString& text) { VelkLog::Log(line(color, text)); }
static void warn(const QString& text) { VelkLog::Warning(line("orange", text)); }
static void error(const QString& text) { VelkLog::Error(line("red", text)); }
static QString flag(bool value) { return value ? QStringLiteral("True") : QStringLiteral("False"); }

void SocialMediaRewardController::onCreated() {
    // Without a manager _api stays null; LoadAsync and ClaimAsync check for that and give up.
    if (VelkManager* root = VelkManager::Instance()) _api = std::make_shared<SocialMediaRewardApi>(root);
    log("cyan", "Awake initialized. Api is null? " + flag(!_api));
}

void SocialMediaRewardController::onShown() {
    const int user = ownUserId();
    // Links opened by one user must not be claimed for the next. The exchange stores the new user
    // and compares with the former one in a single step.
    if (std::exchange(s_openedBy, user) != user) s_opened.clear();
    // Kept apart from s_openedBy because that one outlives the page: a new page starts with m_user
    // at 0 even when the user is the same. The signal lets the view drop the former user's items
    // before the load answers.
    if (std::exchange(m_user, user) != user) {
        _items.clear();
        m_hasLoaded = false;
        emit OnStateLoaded();
    }
    log("cyan", "OnEnable called -> triggering LoadAsync");
    host::detach(LoadAsync(), "channels");
}

void SocialMediaRewardController::onHidden() {
    // Coroutines that find their token cancelled return without touching the flags, so these are
    // reset here. m_isComingBack is left to claimOpened, which clears it on its way out.
    _cts.cancel();
    _claimInFlight = m_isBusy = m_reloadWaits = false;
    m_claimingId = 0;
}

void SocialMediaRewardController::onPause(bool paused) {
    if (paused || !isShown()) return;
    log("cyan", "Resumed from pause -> Reloading");
    comeBack(true);
}

void SocialMediaRewardController::onFocus(bool focused) {
    // Regaining focus only claims opened links; the list is reloaded after a pause, or when a
    // claim asks for it.
    if (focused && isShown()) comeBack(false);
}

//! Focus and the end of a pause may both tell of one return.
void SocialMediaRewardController::comeBack(bool reload) {
    // claimOpened sets m_isComingBack before its first wait, so a second notice of the same return
    // starts nothing. The load below then sees the flag too and waits for the claims.
    if (!m_isComingBack && !s_opened.isEmpty()) host::detach(claimOpened(), "channel rewards");
    if (reload) host::detach(LoadAsync(), "channels");
}

QCoro::Task<> SocialMediaRewardController::claimOpened() {
    const host::Ref<SocialMediaRewardController> self(this);
    // Covers leaving early and exceptions, where a flag left set would block all later claims and
    // loads of this page.
    auto guard = qScopeGuard([self] {
        if (self) self->m_isComingBack = false;
    });
    m_isComingBack = true;
    const LoadingScope loading("Loading...");
    // A copy, because the claims remove ids from s_opened while this loop runs.
    const QList<int> opened = s_opened;
    for (const int id : opened) {
        co_await whileAlive(this, ClaimAsync(id));
        // Ids not yet tried stay in s_opened for the next return.
        if (!isShown()) co_return;
    }
    guard.dismiss();
    // Cleared before the reload: LoadAsync would otherwise see the flag and only put itself off
    // again, with nobody left to pick it up.
    m_isComingBack = false;
    if (std::exchange(m_reloadWaits, false)) co_await whileAlive(this, LoadAsync());
}

// Cancels whatever request is running, so at most one token is live and only the newest answer
// counts.
CancellationToken SocialMediaRewardController::begin() {
    _cts.cancel();
    _cts = host::CancellationSource();
    m_isBusy = true;
    return _cts.token();
}

QCoro::Task<> SocialMediaRewardController::LoadAsync() {
    if (!_api) {
        error("LoadAsync aborted: _api is null!");
        co_return;
    }
    // Put off, not dropped: sendClaim or claimOpened sends the load once the claims are through.
    // Starting it now would cancel the claim through begin().
    if (m_isComingBack || _claimInFlight) {
        m_reloadWaits = true;
        co_return;
    }
    const CancellationToken token = begin();
    log("yellow", "LoadAsync: Sending GET request...");
    const host::Ref<SocialMediaRewardController> self(this);
    try {
        auto asking = _api->GetSocialMediaRewardsAsync(token);
        const auto result = co_await whileAlive(this, std::move(asking));
        // m_isBusy is left as it is: either onHidden() has cleared it, or it now belongs to the
        // newer request that cancelled this one.
        if (!isShown() || token.isCancelled()) {
            log("gray", "Panel was closed/disabled before response arrived (Normal).");
            co_return;
        }
        m_isBusy = false;
        m_hasFailed = !result.IsSuccess();
        if (result.IsSuccess()) {
            log("green",
                QStringLiteral("GET Success! Received %1 items from API.").arg(result.Value().size()));
            ApplyState(result.Value());
            RaiseLoadedEvents();
        } else {
            error(QStringLiteral("GET Request Failed! Kind: %1, Error: %2")
                      .arg(nameOf(result.ErrorKind()), result.Error()));
            HandleFailure(result);
        }
    } catch (const host::Cancelled&) {
        log("gray", "LoadAsync operation cancelled.");
    } catch (const std::exception& failure) {
        error("Unexpected Exception in LoadAsync: " + QString::fromUtf8(failure.what()) + u'\n' +
              host::throwStackTrace(std::current_exception()));
        // The page may have been destroyed during the wait, so its members are touched only
        // through the reference.
        if (self) m_isBusy = false;
    }
}

// The pointer leads into _items and holds only until that list changes; don't keep it across a
// wait.
const SocialMediaRewardController::Item* SocialMediaRewardController::FindItem(int id) const {
    const auto item =
        std::find_if(_items.begin(), _items.end(), [=](const Item& item) { return item.id == id; });
    return item == _items.end() ? nullptr : &*item;
}

bool SocialMediaRewardController::CanInteract(int id) const {
    const Item* item = FindItem(id);
    return !_claimBlockedIds.contains(id) && item && item->CanClaim() && item->HasValidLink();
}

bool SocialMediaRewardController::OpenFollowLink(int id) {
    const Item* item = FindItem(id);
    if (!item || !item->HasValidLink()) {
        warn(QStringLiteral("Cannot open link for ID=%1. Item or link invalid.").arg(id));
        return false;
    }
    log("cyan", QStringLiteral("Opening link for ID=%1.").arg(id));
    const bool isOpen = appDevice().links->open(item->link) == host::DeviceOutcome::Done;
    // Only a link that really opened counts, and only for an unclaimed task. Opening task 7 twice
    // before returning still leads to one claim.
    if (isOpen && !item->claimed && !s_opened.contains(id)) s_opened.append(id);
    return isOpen;
}

void SocialMediaRewardController::ApplyState(const List<Item>& list) {
    _items = list;
    _items.removeIf([](const Item& item) { return item.id == 0; }); // null in the answer
    SocialMediaRewardSort::Apply(_items);
    // What the server reports as claimed needs no further attempt at the next return.
    for (const Item& item : std::as_const(_items))
        if (item.claimed) s_opened.removeAll(item.id);
    m_hasLoaded = true;
    // A new list lifts the blocks, so a task refused for its configuration can be tried again.
    _claimBlockedIds.clear();
    log("cyan", QStringLiteral("ApplyState finished. Items in list: %1, IsEmpty: %2")
                    .arg(_items.size())
                    .arg(flag(_items.isEmpty())));
}

void SocialMediaRewardController::RaiseLoadedEvents() {
    log("cyan", QStringLiteral("RaiseLoadedEvents firing. Subscribers count: %1")
                    .arg(receivers(SIGNAL(OnStateLoaded()))));
    // Also sent for an empty list, before the two signals that are special to it.
    emit OnStateLoaded();
    if (!_items.isEmpty()) return;
    warn("List is empty -> Firing OnCatalogEmpty / OnFeatureUnavailable");
    emit OnCatalogEmpty();
    emit OnFeatureUnavailable();
}

QCoro::Task<> SocialMediaRewardController::ClaimAsync(int id) {
    if (!_api || id < 1) co_return;
    // May be null: an opened link is claimed even if its task isn't in the present list. The
    // checks on the item apply only when it is known.
    const Item* known = FindItem(id);
    if (known && known->claimed) {
        warn(QStringLiteral("Claim aborted: ID=%1 already claimed.").arg(id));
        co_return;
    }
    if (_claimBlockedIds.contains(id)) {
        warn(QStringLiteral("Claim aborted: ID=%1 is in blocklist.").arg(id));
        co_return;
    }
    if (known && !known->HasValidLink()) co_return;
    if (_claimInFlight) {
        warn("Claim aborted: Busy or claim in flight.");
        co_return;
    }
    if (m_isBusy) m_reloadWaits = true; // its list is no longer wanted
    _claimInFlight = true;
    m_claimingId = id;
    log("yellow", QStringLiteral("Starting ClaimAsync for ID: %1").arg(id));
    const host::Ref<SocialMediaRewardController> self(this);
    try {
        co_await sendClaim(id);
    } catch (const host::Cancelled&) {
        warn("ClaimAsync was cancelled.");
    } catch (const std::exception& failure) {
        error("Exception in ClaimAsync: " + QString::fromUtf8(failure.what()));
        // After an error sendClaim may not have reached its own reset, so the flags are cleared
        // here, provided the page still exists. A cancelled claim needs none of this, as
        // onHidden() has done it.
        if (!self) co_return;
        _claimInFlight = m_isBusy = false;
        m_claimingId = 0;
        emit claimingChanged();
    }
}

QCoro::Task<> SocialMediaRewardController::sendClaim(int id) {
    const CancellationToken token = begin();
    emit claimingChanged();
    rewards::RewardClaim claim(this);
    auto asking = _api->ClaimSocialMediaRewardAsync(id, token);
    const auto result = co_await whileAlive(this, std::move(asking));
    if (claim.isLate() || token.isCancelled()) co_return;
    // Cleared before the answer is handled, since the LoadAsync at the end would put itself off
    // while a claim counts as in flight.
    _claimInFlight = m_isBusy = false;
    m_claimingId = 0;

    if (result.IsSuccess()) {
        log("green", QStringLiteral("Claim Succeeded for ID: %1!").arg(id));
        s_opened.removeAll(id);
        const List<Item> list = result.Value();
        const auto claimed =
            std::find_if(list.begin(), list.end(), [=](const Item& item) { return item.id == id; });
        // The claim object lives in this coroutine's frame, so listeners must not hold the pointer
        // after it ends.
        if (claimed != list.end()) emit OnClaimSucceeded(*claimed, &claim);
        m_reloadWaits = false; // this is the newest list
        ApplyState(list);
        RaiseLoadedEvents();
        rewards::readWallet("[SocialMediaReward]");
        co_return;
    }
    error(QStringLiteral("Claim Failed for ID=%1! Error: %2").arg(id).arg(result.Error()));
    HandleFailure(result);
    if (SocialMediaRewardErrorParser::GetErrorId(result))
        s_opened.removeAll(id); // else it is tried at the next return
    if (SocialMediaRewardErrorParser::IsAlreadyClaimed(result)) {
        // The list is put right locally at once; the reload asked for below brings the server's
        // own version.
        MarkLocalClaimed(id);
        rewards::readWallet("[SocialMediaReward]");
        m_reloadWaits = true;
    } else if (SocialMediaRewardErrorParser::ShouldRefreshCatalog(result)) {
        RemoveLocalItem(id);
        m_reloadWaits = true;
    } else if (SocialMediaRewardErrorParser::ShouldDisableClaim(result)) {
        // This branch asks for no reload, because ApplyState would clear the block again.
        _claimBlockedIds.insert(id);
        VelkLog::Warning(QStringLiteral("[SocialMediaReward] invalid reward config for id=%1").arg(id));
    }
    emit OnStateLoaded();
    // During a return the flag stays set for claimOpened, so three opened links lead to one reload
    // after the last claim, not three.
    if (!m_isComingBack && std::exchange(m_reloadWaits, false)) co_await whileAlive(this, LoadAsync());
}

void SocialMediaRewardController::MarkLocalClaimed(int id) {
    for (Item& item : _items) {
        if (item.id != id) continue;
        item.claimed = true;
        // A date the server has given is kept; the present time only fills a gap.
        if (item.claimedDate.isEmpty())
            item.claimedDate = QString::fromStdString(DateTime::utcNow().toFullText());
    }
    // The claimed state has changed, so the order is worked out anew.
    SocialMediaRewardSort::Apply(_items);
}

void SocialMediaRewardController::RemoveLocalItem(int id) {
    _items.removeIf([=](const Item& item) { return item.id == id; });
}

void SocialMediaRewardController::HandleFailure(const ApiOutcome& result) {
    if (result.ErrorKind() == ApiErrorKind::Cancelled) return;
    error(QStringLiteral("HandleFailure triggered: Kind=%1, StatusCode=%2, Error=%3")
              .arg(nameOf(result.ErrorKind()))
              .arg(result.ErrorCode())
              .arg(result.Error()));
    const auto id = SocialMediaRewardErrorParser::GetErrorId(result);
    // Sign-in problems and unanswered calls come first and are sent with code 0, even if an id
    // could be read. Then a server id picks the text, and the raw error is the last resort.
    if (result.ErrorKind() == ApiErrorKind::Auth || result.IsUnanswered())
        emit OnError(0, SocialMediaRewardErrorParser::ToFa(result));
    else if (id)
        emit OnError(*id, SocialMediaRewardErrorParser::ToFa(*id));
    else
        emit OnError(0, result.Error().isEmpty() ? "Unknown error" : result.Error());
}
