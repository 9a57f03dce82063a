#pragma once

#include "Host/Scene/SceneComponent.h"
#include "Host/Tasks/Cancellation.h"
#include "Network/Api/WebApiClient/CoinMiningApi.h"
#include "Network/Api/WebApiClient/DailyCalendarApi.h"
#include "Network/Api/WebApiClient/InviteApi.h"

#include <functional>

class VelkManager;

//! Calls the web API by hand: each command sends one request, and all that comes of it, failures too, is told
//! in the log.
class ApiTester : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("a base")
    //! Labels, for run().
    Q_PROPERTY(QStringList commands READ commands CONSTANT)

public:
    using SceneComponent::SceneComponent;

    QStringList commands() const;
    Q_INVOKABLE void run(const QString& command);

protected:
    //! `name` names it in the log when it throws.
    void add(const QString& label, const QString& name, std::function<QCoro::Task<>()> test);
    static VelkManager* root();

private:
    struct Command {
        QString label, name;
        std::function<QCoro::Task<>()> test;
    };
    QList<Command> m_commands;
};

class CoinMiningApiTester : public ApiTester {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit CoinMiningApiTester(QObject* parent = nullptr);
    static void LogResult(const QString& label,
                          const ApiResult<Velk::Model::CoinMining::CoinMiningState>& result);

protected:
    void onCreated() override;

private:
    std::shared_ptr<CoinMiningApi> _api;
};

class DailyCalendarApiTester : public ApiTester {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit DailyCalendarApiTester(QObject* parent = nullptr);
    static void LogResult(const QString& label,
                          const ApiResult<Velk::Model::DailyCalendar::DailyCalendarState>& result);

protected:
    void onCreated() override;

private:
    std::shared_ptr<DailyCalendarApi> _api;
};

//! The calendar once more, described in Persian. Its calls end with it.
class DailyCalendarManager : public ApiTester {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit DailyCalendarManager(QObject* parent = nullptr);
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

class ReferralApiTester : public ApiTester {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString applyCode MEMBER applyCode)

public:
    explicit ReferralApiTester(QObject* parent = nullptr);
    static void LogFail(const QString& label, const ApiOutcome& result);
    static void LogPayoutPreview(const QString& label,
                                 const List<Velk::Model::Referral::InvitePayoutItemDto>& rows);

    QString applyCode = "";

protected:
    void onCreated() override;

private:
    QCoro::Task<> TestGetMe();
    QCoro::Task<> TestGetHistory();
    QCoro::Task<> TestClaim();
    QCoro::Task<> TestApply();
    static void TestLogEligibility();

    std::shared_ptr<InviteApi> _api;
};
