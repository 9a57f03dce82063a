/*
 * Shows the prizes of the running video period as a ladder and claims one for each rewarded video.
 * The wallet's count of watched videos decides which element can be clicked. A click opens the ad,
 * OnRewardedClosed() passes a rewarded end on to getRewardAmount(), and that sends the claim,
 * credits video and prize locally and fills the ladder again. readPeriod() has to run before
 * fill(), which relies on the rows, the count and the elements it prepares.
 */
#include "Lobby/Rewards/VideoAdsPanel.h"

#include "Core/App/VelkManager.h"
#include "Domain/Rewards/DailyRewardsAttentionIndicator.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Rewards/AdNetworkManager.h"
#include "Lobby/Rewards/RewardPeriod.h"
#include "Network/Api/WebApiClient/VelkApi.h"
#include "UI/Pages/InSight.h"
#include "UI/Profile/OwnStanding.h"

using namespace host;

static constexpr int MostVideoIcons = 20;

//! None where the wallet has no such row: then every prize is locked.
static std::optional<qint64> watchedVideos() {
    for (const UserMainUnit& row : VelkManager::Instance()->userData->userMainUnit)
        if (row.IdMainUnit == rewards::WatchedVideo) return row.Amount;
    return {};
}

void VideoAdsPanel::onCreated() {
    standing::listenToWallet(this, [this] { InitilizePanel(); });
}

void VideoAdsPanel::onStarted() {
    const AdNetworkManager* ads = AdNetworkManager::find();
    // Connected only if the manager and its model exist at this point; otherwise the end of an ad
    // goes unheard here.
    if (ads && ads->adNetworkModel)
        connect(ads->adNetworkModel->listener, &AdNetwork::rewardedClosed, this,
                &VideoAdsPanel::OnRewardedClosed);
}

void VideoAdsPanel::onShown() {
    m_reveal = startRoutine([this] { return InitilizePanelWithStaggeredReveal(); });
    startRoutine(pageTutorial(object(), "videoAds", 1));
}

void VideoAdsPanel::readPeriod() {
    const UserData& data = *VelkManager::Instance()->userData;
    currentVideoAd = rewards::runningPeriod(data.videoAd, &VideoAd::StartTime, &VideoAd::EndTime);
    currentVideoAdDetail =
        currentVideoAd
            ? rewards::detailsOf(data.videoAdsDetail, &VideoAdsDetail::VideoAdsId, currentVideoAd->Id)
            : List<VideoAdsDetail>();
    m_watched = watchedVideos();
    // Elements are added but not removed here; fill() hides those beyond the rows, so an index
    // held across a wait stays valid.
    if (videoAdsElements.size() < currentVideoAdDetail.size()) {
        while (videoAdsElements.size() < currentVideoAdDetail.size())
            videoAdsElements.append(new VideoAdsElement(this));
        emit elementsChanged();
    }
    emit changed();
}

void VideoAdsPanel::fill(int index) {
    VideoAdsElement& rung = *videoAdsElements[index];
    rung.isShown = index < currentVideoAdDetail.size();
    if (rung.isShown) {
        const VideoAdsDetail& prize = currentVideoAdDetail[index];
        rung.videoAdsElementDetailId = prize.Id.value_or(0);
        rung.mainUnit = prize.MainUnitId.value_or(0);
        rung.mainUnitItemRewardText = prize.Value ? QString::number(*prize.Value) : QString();
    }
    // With 2 videos watched, elements 0 and 1 are Taken, 2 is Next and the rest are Locked.
    rung.standing = m_watched && index < *m_watched    ? VideoAdsElement::Taken
                    : m_watched && index == *m_watched ? VideoAdsElement::Next
                                                       : VideoAdsElement::Locked;
    emit rung.changed();
}

void VideoAdsPanel::InitilizePanel() {
    // A reveal under way is stopped, because everything is filled at once here.
    m_reveal.stop();
    readPeriod();
    for (int i = 0; i < videoAdsElements.size(); ++i)
        fill(i);
}

Routine VideoAdsPanel::InitilizePanelWithStaggeredReveal() {
    readPeriod();
    // All elements are hidden first, then come back one by one with staggerDelay between them.
    for (VideoAdsElement* rung : std::as_const(videoAdsElements)) {
        rung->isShown = false;
        emit rung->changed();
    }
    for (int i = 0; i < currentVideoAdDetail.size(); ++i) {
        fill(i);
        co_await seconds(staggerDelay);
    }
}

void VideoAdsPanel::onFrame() {
    // Others read the wallet too
    if (m_watched != watchedVideos()) InitilizePanel();
    QString text;
    // An interval of 0 would break the remainder in secondsToNext(), so only 1 and up show a time.
    if (currentVideoAd && currentVideoAd->TimeToReset >= 1) {
        m_timeBySecond = rewards::secondsToNext(*currentVideoAd->StartTime, currentVideoAd->TimeToReset);
        text = rewards::clockText(m_timeBySecond);
    }
    if (text == m_timerText) return;
    m_timerText = text;
    emit timerChanged();
}

void VideoAdsPanel::VideoAdsElementButtonClick(int index) {
    AdNetworkManager* ads = AdNetworkManager::find();
    if (!ads || m_isClaiming || index < 0 || index >= videoAdsElements.size() ||
        videoAdsElements[index]->standing != VideoAdsElement::Next)
        return;
    itemIndex = index;
    // Set before ShowAd(), so that even an ad that ends at once finds it set.
    m_isWatching = true;
    ads->ShowAd();
}

void VideoAdsPanel::OnRewardedClosed(const QString&, bool isRewarded) {
    // One claim for each video, however often its end is told
    if (std::exchange(m_isWatching, false) && isRewarded) detach(getRewardAmount(), "video reward");
}

QCoro::Task<> VideoAdsPanel::getRewardAmount() {
    if (!currentVideoAd || m_isClaiming) co_return;
    const Ref<VideoAdsPanel> self(this);
    const auto done = qScopeGuard([self] {
        if (!self) return;
        self->m_isClaiming = false;
        emit self->changed();
    });
    m_isClaiming = true;
    emit changed();

    rewards::RewardClaim claim(this);
    // Kept for the whole claim, so the prize flies from the element that was claimed.
    const int index = itemIndex;
    UserVideoAd watched;
    watched.UserId = ownUserId();
    watched.VideoAdsId = currentVideoAd->Id;
    watched.VideoAdsDetailsId = videoAdsElements[index]->videoAdsElementDetailId;
    auto asking = VelkManager::Instance()->velkApi->AddUserVideoAd(watched);
    const auto answer = co_await whileAlive(this, std::move(asking));
    if (claim.isLate()) co_return;
    if (!answer) {
        rewards::readWallet(); // only the answer may be lost
        co_return;
    }
    // Moves the ladder on by one: at the next fill the claimed element is Taken and the one after
    // it Next.
    claim.credit(rewards::WatchedVideo, 1);
    const auto& catalogue = VelkManager::Instance()->userData->videoAdsDetail;
    // The test for row.Id is needed because two empty optionals compare equal: a row without an id
    // would match an answer without one.
    const auto prize = std::find_if(catalogue.begin(), catalogue.end(), [&](const auto& row) {
        return row.Id && row.Id == answer->VideoAdsDetailsId;
    });
    if (prize == catalogue.end()) {
        // The video is counted but its prize is unknown here, so the wallet is read again.
        rewards::readWallet();
    } else {
        const int unit = prize->MainUnitId.value_or(0);
        claim.credit(unit, prize->Value);
        claim.fly(videoAdsElements[index]->picture, unit, prize->Value.value_or(0), MostVideoIcons);
    }
    InitilizePanel();
}
