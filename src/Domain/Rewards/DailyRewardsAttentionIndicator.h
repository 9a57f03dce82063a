#pragma once

#include "Core/Records/Economy.h"
#include "Host/Scene/SceneComponent.h"
#include "Host/Tasks/Cancellation.h"

#include <QCoro/QCoroTask>

class CoinMiningApi;
class DailyCalendarApi;
class VelkManager;

//! Knows whether a reward waits to be taken: today's of the calendar, the coins of the mine, a spin of the
//! wheel. It asks the server when it is shown, when a reward screen tells of a change, when that page is
//! closed and when the app comes back. One refresh runs at a time; what is asked for meanwhile makes one
//! more.
class DailyRewardsAttentionIndicator : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! The page of the rewards; its closing starts a refresh.
    Q_PROPERTY(host::SceneObject* dailyRewardsPanel MEMBER dailyRewardsPanel)
    //! Coins in the mine from which it counts.
    Q_PROPERTY(int miningCoinsThreshold MEMBER miningCoinsThreshold)
    Q_PROPERTY(bool refreshOnAppResume MEMBER refreshOnAppResume)
    Q_PROPERTY(bool hasPendingAttention READ isIconShown NOTIFY decided)

public:
    static constexpr quint8 LuckySpinnerMainUnitId = 6;

    using SceneComponent::SceneComponent;

    //! Every screen that has just given a reward calls it.
    static void NotifyRewardsChanged();
    //! The first row of spinner tickets counts.
    static bool HasUnusedLuckySpinnerTicket(const List<UserMainUnit>& wallet);

    QCoro::Task<> RefreshAsync();
    //! For developers.
    void RefreshFromContextMenu();

    //! The last decision, and what it was made of.
    bool HasPendingAttention() const { return m_pending; }
    bool isCalendarWaiting() const { return m_calendarWaits; }
    bool isMiningWaiting() const { return m_miningWaits; }
    bool isSpinnerWaiting() const { return m_spinnerWaits; }
    bool isIconShown() const { return m_isIconShown; }

    host::SceneObject* dailyRewardsPanel = nullptr;
    int miningCoinsThreshold = 50;
    bool refreshOnAppResume = true;

signals:
    void decided();

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;
    void onFrame() override;
    void onPause(bool paused) override;

private:
    QCoro::Task<> pass(host::CancellationToken token);
    QCoro::Task<> refreshAfterClosing();
    void showIcon(bool shown);

    std::shared_ptr<DailyCalendarApi> _calendarApi;
    std::shared_ptr<CoinMiningApi> _miningApi;
    host::CancellationSource _cts;
    bool _wasDailyRewardsPanelActive = false;
    bool _refreshRunning = false;
    bool _refreshQueued = false;
    bool m_pending = false, m_isIconShown = false;
    bool m_calendarWaits = false, m_miningWaits = false, m_spinnerWaits = false;
};
