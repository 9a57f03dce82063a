/*
 * Plays a rewarded ad as a countdown: showAd() sets the end time, onFrame() lowers the seconds
 * left, and close() reports the placement with a reward only if the count has reached 0.
 */
#include "Lobby/Rewards/TestAdNetwork.h"

#include "Host/Frame/FrameLoop.h"
#include "Logging/VelkLog.h"

#include <algorithm>
#include <cmath>

static double now() { return host::FrameLoop::instance()->clock().monotonicSeconds(); }

void TestAdNetwork::prepareRewardedAd(const QString& placement) {
    m_placements.append(placement);
    emit rewardedLoaded(placement);
}

void TestAdNetwork::showAd(const QString& placement) {
    if (isOpen()) return;
    VelkLog::Info("No ad network here: showing a test ad");
    m_shown = placement;
    m_end = now() + Seconds;
    // Set before the page opens, since close() takes a leftover 0 as an earned reward.
    m_secondsLeft = Seconds;
    emit secondsLeftChanged();
    emit isOpenChanged();
}

void TestAdNetwork::showBanner(const QString&) {
    VelkLog::Info("No ad network here: showing a test banner");
    m_hasBanner = true;
    emit hasBannerChanged();
}

void TestAdNetwork::onFrame() {
    if (!isOpen()) return;
    // Rounded up, so with 0.2 s to go it still shows 1.
    const int left = std::max(0, int(std::ceil(m_end - now())));
    if (left == m_secondsLeft) return;
    m_secondsLeft = left;
    emit secondsLeftChanged();
    if (left == 0) close();
}

void TestAdNetwork::close() {
    if (!isOpen()) return;
    // Emptied before the signals, so a listener that calls close() again finds nothing open.
    const QString placement = std::exchange(m_shown, {});
    emit isOpenChanged();
    emit rewardedClosed(placement, m_secondsLeft == 0);
}

bool TestAdNetwork::TryHandleHardwareBack() {
    if (!isOpen()) return false;
    close();
    return true;
}
