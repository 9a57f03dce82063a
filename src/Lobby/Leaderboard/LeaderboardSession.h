#pragma once

#include "Host/Tasks/Detach.h"
#include "Network/Api/WebApiClient/LeaderboardApi.h"

//! Keeps the last good leaderboards of one account for everybody who asks. One request runs at a time, whose
//! result all share who ask meanwhile; one who no longer wants to wait leaves the others theirs.
class LeaderboardSession {
public:
    using LeaderboardBundle = Velk::Model::Leaderboard::LeaderboardBundle;
    using LeaderboardProfile = Velk::Model::Leaderboard::LeaderboardProfile;
    using Result = ApiResult<LeaderboardBundle>;

    //! Throws std::invalid_argument without a client.
    explicit LeaderboardSession(std::shared_ptr<LeaderboardApi> api);

    //! Never throws. `force` asks the server although there are leaderboards already.
    QCoro::Task<Result> LoadAsync(int accountUserId, bool force = false, host::CancellationToken ct = {});
    //! Forgets leaderboards and account.
    void Clear();

    std::shared_ptr<const LeaderboardBundle> Bundle() const { return m_state->bundle; }
    const QHash<int, LeaderboardProfile>& Profiles() const { return m_state->profiles; }
    bool HasBundle() const { return m_state->bundle != nullptr; }
    bool HasAccount() const { return m_state->account.has_value(); }
    int AccountUserId() const { return m_state->account.value_or(0); }

private:
    using Shared = host::Completion<Result>;

    //! What a running request may still fill in after the session has gone.
    struct State {
        std::shared_ptr<LeaderboardApi> api;
        int generation = 0; //!< grows whenever older answers become void
        std::optional<int> account;
        std::shared_ptr<const LeaderboardBundle> bundle;
        QHash<int, LeaderboardProfile> profiles;
        std::optional<Shared> inFlight;

        void forget();
    };
    static QCoro::Task<> fetch(std::shared_ptr<State> state, Shared source, int generation);
    static Result dropped();

    const std::shared_ptr<State> m_state = std::make_shared<State>();
};
