#pragma once

#include "Core/Records/Model/DailyCalendar.h"
#include "Host/Tasks/Cancellation.h"
#include "Lobby/Rewards/DailyCalendarDayBlockView.h"

class DailyCalendarApi;

//! The calendar of daily rewards: loads its state each time it is shown and lays it onto the day blocks.
class DailyCalendarPanelController : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! How many blocks there are to be.
    Q_PROPERTY(int dayCount READ dayCount NOTIFY dayCountChanged)
    //! The countdown to the next day, or that today's reward is ready; empty before the first answer.
    Q_PROPERTY(QString remaining READ remaining NOTIFY remainingChanged)
    Q_PROPERTY(bool isReady READ isReady NOTIFY remainingChanged)
    //! There is nothing to show: `remaining` says why.
    Q_PROPERTY(bool hasFailed READ hasFailed NOTIFY remainingChanged)

public:
    using DailyCalendarState = Velk::Model::DailyCalendar::DailyCalendarState;
    using Reward = DailyCalendarDayBlockView::Reward;

    using SceneComponent::SceneComponent;

    void addBlock(DailyCalendarDayBlockView* block);
    QCoro::Task<> RefreshFromServer(bool playIntro = false);
    //! Claims today's reward. Gives what was granted, if the panel still shows it.
    QCoro::Task<std::optional<Reward>> OnClaimClicked(int dayNumber, const rewards::RewardClaim& claim);

    TimeSpan GetTimeUntilNextReset() const;
    static QString FormatTimeSpan(TimeSpan span);

    int dayCount() const;
    const QString& remaining() const { return m_remaining; }
    bool isReady() const { return m_line == Line::Ready; }
    bool hasFailed() const { return m_line == Line::Failed; }

    double staggerDelay = 0.05;
    int resetHour = 23, resetMinute = 0, resetSecond = 0;

signals:
    void dayCountChanged();
    void remainingChanged();

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;
    void onFrame() override;

private:
    enum class Line { Empty, Ready, Countdown, Failed };

    void take(const DailyCalendarState& state);
    void ApplyStateToUI(const DailyCalendarState& state, bool isInitialSetup);
    void apply(DailyCalendarDayBlockView* block, const DailyCalendarState& state, bool isInitialSetup);
    void restore(bool isInitialSetup);
    void UpdateRemainingState();
    void setLine(Line line, const QString& text);
    void PlayCascadeIntroAnimation();
    void SetAllButtonsInteractable(bool interactable);

    std::shared_ptr<DailyCalendarApi> _api;
    host::CancellationSource _cts;
    QList<host::Ref<DailyCalendarDayBlockView>> blocks;
    std::optional<DailyCalendarState> _lastState;
    int m_user = 0; //!< whose state that is
    int m_visit = 0;
    Line m_line = Line::Empty;
    QString m_remaining;
};
