#pragma once

#include "Lobby/Leaderboard/LeaderboardSession.h"
#include "UI/Developer/ApiHarness.h"

//! Asks the shared leaderboard session and logs what comes.
class LeaderboardApiTester : public ApiHarness {
    Q_OBJECT
    QML_ELEMENT

public:
    using ApiHarness::ApiHarness;

protected:
    void onCreated() override;

private:
    QCoro::Task<> LoadAndLog(QString label, bool force);
    void ClearCache();

    std::shared_ptr<LeaderboardSession> _session;
};
