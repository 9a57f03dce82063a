#include "Lobby/Invites/SocialMediaRewardController.h"

#include "Core/App/VelkManager.h"
#include "Core/Device/AppDevice.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Invites/SocialMediaRewardErrorParser.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/SocialMediaRewardApi.h"
#include "UI/Popups/LoadingScope.h"

using namespace Velk::Model::SocialMediaReward;
using host::CancellationToken;

static void log(const QString& text) { VelkLog::Log("[SocialReward] " + text); }
static void warn(const QString& text) { VelkLog::Warning("[SocialReward] " + text); }

void SocialMediaRewardController::onCreated() {
    if (VelkManager* root = VelkManager::Instance()) _api = std::make_shared<SocialMediaRewardApi>(root);
}

void SocialMediaRewardController::onShown() {
    const int user = ownUserId();
    if (std::exchange(s_openedBy, user) != user) s_opened.clear();
    if (std::exchange(m_user, user) != user) {
        _items.clear();
        m_hasLoaded = false;
        emit OnStateLoaded();
    }
    host::detach(LoadAsync(), "channels");
}

void SocialMediaRewardController::onHidden() {
    _cts.cancel();
    _claimInFlight = m_isBusy = m_reloadWaits = false;
    m_claimingId = 0;
}

void SocialMediaRewardController::onPause(bool paused) {
    if (!paused && isShown()) comeBack(true);
}

void SocialMediaRewardController::onFocus(bool focused) {
    if (focused && isShown()) comeBack(false);
}

//! Focus and the end of a pause may both tell of one return.
void SocialMediaRewardController::comeBack(bool reload) {
    if (!m_isComingBack && !s_opened.isEmpty()) host::detach(claimOpened(), "channel rewards");
    if (reload) host::detach(LoadAsync(), "channels");
}

QCoro::Task<> SocialMediaRewardController::claimOpened() {
    const host::Ref<SocialMediaRewardController> self(this);
    auto guard = qScopeGuard([self] {
        if (self) self->m_isComingBack = false;
    });
    m_isComingBack = true;
    const LoadingScope loading("Loading...");
    const QList<int> opened = s_opened;
    for (const int id : opened) {
        co_await whileAlive(this, ClaimAsync(id));
        if (!isShown()) co_return;
    }
    guard.dismiss();
    m_isComingBack = false;
    if (std::exchange(m_reloadWaits, false)) co_await whileAlive(this, LoadAsync());
}

CancellationToken SocialMediaRewardController::begin() {
    _cts.cancel();
    _cts = host::CancellationSource();
    m_isBusy = true;
    return _cts.token();
}

QCoro::Task<> SocialMediaRewardController::LoadAsync() {
    if (!_api) {
        VelkLog::Error("[SocialReward] LoadAsync aborted: _api is null!");
        co_return;
    }
    if (m_isComingBack || _claimInFlight) {
        m_reloadWaits = true;
        co_return;
    }
    const CancellationToken token = begin();
    auto asking = _api->GetSocialMediaRewardsAsync(token);
    const auto result = co_await whileAlive(this, std::move(asking));
    if (!isShown() || token.isCancelled()) co_return;
    m_isBusy = false;
    if (result.IsSuccess()) {
        ApplyState(result.Value());
        RaiseLoadedEvents();
    } else {
        HandleFailure(result);
    }
}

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
    log(QStringLiteral("Opening link for ID=%1.").arg(id));
    const bool isOpen = appDevice().links->open(item->link) == host::DeviceOutcome::Done;
    if (isOpen && !item->claimed && !s_opened.contains(id)) s_opened.append(id);
    return isOpen;
}

void SocialMediaRewardController::ApplyState(const List<Item>& list) {
    _items = list;
    SocialMediaRewardSort::Apply(_items);
    for (const Item& item : std::as_const(_items))
        if (item.claimed) s_opened.removeAll(item.id);
    m_hasLoaded = true;
    _claimBlockedIds.clear();
}

void SocialMediaRewardController::RaiseLoadedEvents() {
    emit OnStateLoaded();
    if (!_items.isEmpty()) return;
    emit OnCatalogEmpty();
    emit OnFeatureUnavailable();
}

QCoro::Task<> SocialMediaRewardController::ClaimAsync(int id) {
    if (!_api || id < 1) co_return;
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
    const CancellationToken token = begin();
    emit OnStateLoaded();
    rewards::RewardClaim claim(this);
    auto asking = _api->ClaimSocialMediaRewardAsync(id, token);
    const auto result = co_await whileAlive(this, std::move(asking));
    if (claim.isLate() || token.isCancelled()) co_return;
    _claimInFlight = m_isBusy = false;
    m_claimingId = 0;

    if (result.IsSuccess()) {
        log(QStringLiteral("Claim Succeeded for ID: %1!").arg(id));
        s_opened.removeAll(id);
        const List<Item> list = result.Value();
        const auto claimed =
            std::find_if(list.begin(), list.end(), [=](const Item& item) { return item.id == id; });
        if (claimed != list.end()) emit OnClaimSucceeded(*claimed, &claim);
        m_reloadWaits = false; // this is the newest list
        ApplyState(list);
        RaiseLoadedEvents();
        rewards::readWallet();
        co_return;
    }
    HandleFailure(result);
    if (SocialMediaRewardErrorParser::GetErrorId(result))
        s_opened.removeAll(id); // else it is tried at the next return
    if (SocialMediaRewardErrorParser::IsAlreadyClaimed(result)) {
        MarkLocalClaimed(id);
        rewards::readWallet();
        m_reloadWaits = true;
    } else if (SocialMediaRewardErrorParser::ShouldRefreshCatalog(result)) {
        RemoveLocalItem(id);
        m_reloadWaits = true;
    } else if (SocialMediaRewardErrorParser::ShouldDisableClaim(result)) {
        _claimBlockedIds.insert(id);
        VelkLog::Warning(QStringLiteral("[SocialMediaReward] invalid reward config for id=%1").arg(id));
    }
    emit OnStateLoaded();
    if (!m_isComingBack && std::exchange(m_reloadWaits, false)) co_await whileAlive(this, LoadAsync());
}

void SocialMediaRewardController::MarkLocalClaimed(int id) {
    for (Item& item : _items) {
        if (item.id != id) continue;
        item.claimed = true;
        if (item.claimedDate.isEmpty())
            item.claimedDate = QString::fromStdString(DateTime::utcNow().toFullText());
    }
    SocialMediaRewardSort::Apply(_items);
}

void SocialMediaRewardController::RemoveLocalItem(int id) {
    _items.removeIf([=](const Item& item) { return item.id == id; });
}

void SocialMediaRewardController::HandleFailure(const ApiOutcome& result) {
    if (result.ErrorKind() == ApiErrorKind::Cancelled) return;
    VelkLog::Error(QStringLiteral("[SocialReward] HandleFailure triggered: Kind=%1, StatusCode=%2, Error=%3")
                       .arg(nameOf(result.ErrorKind()))
                       .arg(result.ErrorCode())
                       .arg(result.Error()));
    const auto id = SocialMediaRewardErrorParser::GetErrorId(result);
    if (result.ErrorKind() == ApiErrorKind::Auth || result.ErrorKind() == ApiErrorKind::Network)
        emit OnError(0, SocialMediaRewardErrorParser::ToFa(result));
    else if (id)
        emit OnError(*id, SocialMediaRewardErrorParser::ToFa(*id));
    else
        emit OnError(0, result.Error().isEmpty() ? "Unknown error" : result.Error());
}
