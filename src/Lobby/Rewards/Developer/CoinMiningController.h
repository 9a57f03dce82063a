/*
 * Declares the mining controller, which answers the hooks of RewardController and gives QML the
 * countdowns. State is what the getters and hasClaim read; it is empty until an answer is applied,
 * and they then give 0 or false.
 */
#pragma once

#include "Lobby/Rewards/Developer/RewardController.h"
#include "Lobby/Rewards/MiningSnapshot.h"

// A declaration is enough for the shared_ptr member; the source file includes the full type.
class CoinMiningApi;
using CoinMiningErrorParser = RewardErrorParser;

//! The mine and its countdowns, see RewardController.
class CoinMiningController : public RewardController {
    Q_OBJECT
    QML_ELEMENT

public:
    using CoinMiningState = Velk::Model::CoinMining::CoinMiningState;

    using RewardController::RewardController;

    // As they are now; 0 before the first answer
    Q_INVOKABLE int GetRemainingSecondsToNextCoin() const { return State ? State->secondsToNextCoin() : 0; }
    Q_INVOKABLE int GetRemainingSecondsToFull() const { return State ? State->secondsToFull() : 0; }
    Q_INVOKABLE int GetRemainingBoostSeconds() const { return State ? State->boostSeconds() : 0; }

    std::optional<MiningSnapshot> State;

signals:
    void OnStateLoaded(const Velk::Model::CoinMining::CoinMiningState& state);
    // Emitted for a claim that was answered, even if the state carries no claimed amount.
    void OnClaimSucceeded(const Velk::Model::CoinMining::CoinMiningState& state);

protected:
    void onCreated() override;
    void onPause(bool paused) override;
    QCoro::Task<ApiOutcome> ask(bool isClaim, host::CancellationToken token) override;
    void ApplyAnswer() override;
    void tellLoaded() override;
    // True if the claim paid something out; false without a state or a claimed amount.
    bool tellClaimed() override;
    // Needs both the flag and coins: canClaim with 0 coins is no claim.
    bool hasClaim() const override { return State && State->state.canClaim && State->state.currentCoins > 0; }
    bool isUnavailable(int errorId) const override;
    bool isOutdated(int errorId) const override;
    QString tag() const override { return "[CoinMining]"; }

private:
    std::shared_ptr<CoinMiningApi> _api;
    // The last successful answer, held between ask and ApplyAnswer.
    std::optional<CoinMiningState> m_answer;
};
