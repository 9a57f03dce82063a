/*
 * Splits the calendar's data in two: ask() writes a good answer to m_answer, and ApplyAnswer()
 * copies it to State, from which the signals and hasClaim() read.
 */
#pragma once

#include "Core/Records/Model/DailyCalendar.h"
#include "Lobby/Rewards/Developer/RewardController.h"

class DailyCalendarApi;
using DailyCalendarErrorParser = RewardErrorParser;

//! Today's reward of the calendar, see RewardController.
class DailyCalendarController : public RewardController {
    Q_OBJECT
    QML_ELEMENT

public:
    using DailyCalendarState = Velk::Model::DailyCalendar::DailyCalendarState;

    using RewardController::RewardController;

    //! The last one that the server sent.
    std::optional<DailyCalendarState> State;

signals:
    void OnStateLoaded(const Velk::Model::DailyCalendar::DailyCalendarState& state);
    void OnClaimSucceeded(const Velk::Model::DailyCalendar::DailyCalendarState& state);

protected:
    // Makes _api, which ask() uses without a check, so it has to run before the first request.
    void onCreated() override;
    QCoro::Task<ApiOutcome> ask(bool isClaim, host::CancellationToken token) override;
    void ApplyAnswer() override { State = m_answer; }
    void tellLoaded() override;
    bool tellClaimed() override;
    // False while State is empty, so a claim has to wait for a successful load.
    bool hasClaim() const override { return State && State->canClaimToday; }
    bool isUnavailable(int errorId) const override;
    bool isOutdated(int errorId) const override;
    QString tag() const override { return "[DailyCalendar]"; }

private:
    std::shared_ptr<DailyCalendarApi> _api;
    std::optional<DailyCalendarState> m_answer;
};
