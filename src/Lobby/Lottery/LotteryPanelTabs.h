/*
 * Keeps which tab is active and tells QML of each selection. A showing takes the same path as a
 * tap, so opening the panel also resumes the timer of the event, if one is set.
 */
#pragma once

#include "Lobby/Lottery/LotteryEventController.h"

//! The tabs of the lottery panel. It always opens with the event itself.
class LotteryPanelTabs : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(LotteryEventController* lotteryEvent MEMBER lotteryEvent)
    Q_PROPERTY(Tab active READ active NOTIFY activeChanged)

public:
    enum Tab { Lottery, Leaderboard, History };
    Q_ENUM(Tab)

    using SceneComponent::SceneComponent;
    Q_INVOKABLE void Select(LotteryPanelTabs::Tab tab) {
        _active = tab;
        emit activeChanged();
        // Only the event's own tab needs the timer, so the others leave it alone.
        if (tab == Lottery && lotteryEvent) lotteryEvent->ResumeTimer();
    }
    Tab active() const { return _active; }

signals:
    void activeChanged();

protected:
    void onShown() override { Select(Lottery); }

private:
    LotteryEventController* lotteryEvent = nullptr;
    Tab _active = Lottery;
};
