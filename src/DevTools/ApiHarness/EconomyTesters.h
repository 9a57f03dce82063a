#pragma once

#include "Host/Tasks/Cancellation.h"
#include "Network/Api/WebApiClient/CoinMiningApi.h"
#include "Network/Api/WebApiClient/DailyCalendarApi.h"
#include "Network/Api/WebApiClient/InviteApi.h"
#include "UI/Developer/ApiHarness.h"

//! Tries the calls of coin mining against the server.
class CoinMiningApiTester : public ApiHarness {
    Q_OBJECT
    QML_ELEMENT

public:
    using ApiHarness::ApiHarness;

protected:
    void onCreated() override;

private:
    std::shared_ptr<CoinMiningApi> _api;
};

//! Tries the calls of the daily calendar.
class DailyCalendarApiTester : public ApiHarness {
    Q_OBJECT
    QML_ELEMENT

public:
    using ApiHarness::ApiHarness;

protected:
    void onCreated() override;

private:
    std::shared_ptr<DailyCalendarApi> _api;
};

//! The calendar once more, described in Persian. Its calls end with it.
class DailyCalendarManager : public ApiHarness {
    Q_OBJECT
    QML_ELEMENT

public:
    using ApiHarness::ApiHarness;
    static void DebugDailyCalendarState(const Velk::Model::DailyCalendar::DailyCalendarState& state);

protected:
    void onCreated() override;
    void onDestroyed() override { _cts.cancel(); }

private:
    using Result = ApiResult<Velk::Model::DailyCalendar::DailyCalendarState>;
    struct Texts {
        QString start, empty, success, cancelled;
    };
    QCoro::Task<> request(std::function<QCoro::Task<Result>()> call, Texts texts);

    std::shared_ptr<DailyCalendarApi> _calendarApi;
    host::CancellationSource _cts;
};

//! Tries the calls about invitations. A code that is applied counts for this device too.
class ReferralApiTester : public ApiHarness {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString applyCode MEMBER applyCode)

public:
    using ApiHarness::ApiHarness;

    QString applyCode = "";

protected:
    void onCreated() override;

private:
    static void LogMe(const ApiResult<Velk::Model::Referral::InviteMeDto>& result);
    static void LogHistory(const ApiResult<Velk::Model::Referral::InviteHistoryDto>& result);
    QCoro::Task<> TestApply();
    static void TestLogEligibility();

    std::shared_ptr<InviteApi> _api;
};
