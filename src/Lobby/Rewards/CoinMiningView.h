#pragma once

#include "Domain/Rewards/RewardWallet.h"
#include "Host/Tasks/Cancellation.h"
#include "Lobby/Rewards/MiningSnapshot.h"
#include "Lobby/Rewards/RetryWait.h"

#include <QCoro/QCoroTask>

class CoinMiningApi;

//! The mine that fills with coins. It is read when it is shown and when the next coin is due.
class CoinMiningView : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    // As texts, thousands apart
    Q_PROPERTY(QString coinsText READ coinsText NOTIFY changed)
    Q_PROPERTY(QString capacityText READ capacityText NOTIFY changed)
    Q_PROPERTY(QString rateText READ rateText NOTIFY changed)
    Q_PROPERTY(bool hasState READ hasState NOTIFY changed)
    Q_PROPERTY(bool isFull READ isFull NOTIFY changed)
    //! 0 to 1.
    Q_PROPERTY(double fill READ fill NOTIFY changed)
    Q_PROPERTY(bool canClaim READ canClaim NOTIFY canClaimChanged)
    Q_PROPERTY(QString statusText READ statusText NOTIFY statusTextChanged)
    Q_PROPERTY(bool isBoosted READ isBoosted NOTIFY isBoostedChanged)
    //! The label of the coins, which jumps with a claim, and what they fly from.
    Q_PROPERTY(QQuickItem* coinsLabel MEMBER coinsLabel)
    Q_PROPERTY(QQuickItem* heap MEMBER heap)

public:
    using CoinMiningState = Velk::Model::CoinMining::CoinMiningState;

    using SceneComponent::SceneComponent;

    QCoro::Task<> LoadCoinMiningAsync(host::CancellationToken token);
    void Refresh();
    Q_INVOKABLE void OnClaimButtonClicked();
    //! "mm:ss" or "hh:mm:ss", which reads from the left in any line.
    static QString FormatLtrTime(int totalSeconds);

    QString coinsText() const;
    QString capacityText() const;
    QString rateText() const;
    bool hasState() const { return currentState.has_value(); }
    bool isFull() const { return currentState && currentState->state.isFull; }
    double fill() const { return currentState ? double(currentState->state.FillRatio()) : 0; }
    bool canClaim() const { return m_canClaim; }
    const QString& statusText() const { return m_statusText; }
    bool isBoosted() const { return m_isBoosted; }

signals:
    void changed();
    void canClaimChanged();
    void statusTextChanged();
    void isBoostedChanged();
    void OnCoinsClaimed(qint64 amount);

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;
    void onFrame() override;

private:
    QCoro::Task<> claim();
    //! Logs an exception that ends the work, and tells the user.
    QCoro::Task<> guarded(QCoro::Task<> work, QString errorText);
    void ApplyState(const std::optional<CoinMiningState>& state);
    void UpdateClaimButton();
    void UpdateTimerAndStatus();
    void UpdateBoostTimer();
    void PlayClaimEffect(rewards::RewardClaim& claim, qint64 amount);
    void SetStatus(const QString& message);
    void SetError(const QString& message);
    void setCanClaim(bool canClaim);
    void putReloadOff();

    std::shared_ptr<CoinMiningApi> coinMiningApi;
    std::optional<MiningSnapshot> currentState;
    int m_user = 0; //!< whose state that is
    host::CancellationSource cancellationTokenSource;
    bool claimInProgress = false, pendingTimerRefresh = false;
    double claimMessageUntilRealtime = 0;
    double m_nextReload = 0;
    RetryWait m_wait;
    bool m_canClaim = false, m_isBoosted = false;
    QString m_statusText;
    QQuickItem *coinsLabel = nullptr, *heap = nullptr;
};
