#include "Lobby/Leaderboard/Developer/LeaderboardApiTester.h"

#include "Core/App/VelkManager.h"
#include "Domain/Rewards/RewardWallet.h"

using namespace Velk::Model::Leaderboard;

void LeaderboardApiTester::onCreated() {
    if (VelkManager* root = VelkManager::Instance())
        _session = std::make_shared<LeaderboardSession>(std::make_shared<LeaderboardApi>(root));
    else
        VelkLog::Error("[Leaderboard] VelkManager is missing.");
    addTest("Test GET Leaderboard", "GET", [this] { return LoadAndLog("GET", false); });
    addTest("Test Force Refresh", "REFRESH", [this] { return LoadAndLog("REFRESH", true); });
    addTest("Clear Cache", "CLEAR", [this]() -> QCoro::Task<> {
        ClearCache();
        co_return;
    });
    emit ready();
}

void LeaderboardApiTester::ClearCache() {
    if (!_session) {
        VelkLog::Error("[Leaderboard] Session is missing. Enter Play Mode first.");
        return;
    }
    _session->Clear();
    VelkLog::Warning("[Leaderboard] cache cleared.");
}

static int participants(const std::optional<LeaderboardBoard>& board) {
    return board ? board->ParticipantCount : 0;
}

QCoro::Task<> LeaderboardApiTester::LoadAndLog(QString label, bool force) {
    const int user = ownUserId();
    if (!_session || user == 0) {
        VelkLog::Warning("[Leaderboard] signed-in user id is missing. Open this test after login.");
        co_return;
    }
    const bool wasCached = _session->HasBundle() && _session->AccountUserId() == user && !force;
    const auto session = _session; // the page may be closed before the answer
    auto loading = session->LoadAsync(user, force);
    const auto result = co_await std::move(loading);
    if (!result.IsSuccess()) {
        VelkLog::Warning(
            QStringLiteral("[Leaderboard] %1 failed: kind=%2, http=%3, code=%4, traceId=%5, cached=%6")
                .arg(label, nameOf(result.ErrorKind()), text(result.HttpStatus()), text(result.ErrorCode()),
                     result.TraceId(), text(session->HasBundle())));
        co_return;
    }
    const LeaderboardBundle& bundle = *result.Value();
    VelkLog::Warning(
        QStringLiteral("[Leaderboard] %1 ok: http=%2, generatedAtUtc=%3, season=%4, games=%5, ")
            .arg(label, text(result.HttpStatus()), QString::fromStdString(bundle.GeneratedAtUtc.toText()),
                 bundle.Season ? "yes" : "no", text(bundle.Games.size())) +
        QStringLiteral(
            "globalSeasonParticipants=%1, globalLevelParticipants=%2, servedFromCache=%3, cached=%4")
            .arg(text(participants(bundle.Global->Season)), text(participants(bundle.Global->Level)),
                 text(wasCached), text(session->HasBundle())));
}
