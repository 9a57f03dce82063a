#pragma once

#include "Core/Records/Model/SocialMediaReward.h"
#include "Domain/Rewards/RewardWallet.h"
#include "Host/Tasks/Cancellation.h"
#include "Network/Api/WebApi/ApiResult.h"

class SocialMediaRewardApi;

//! Channels to follow, each with a reward. Following opens a link; when the user comes back to the app, the
//! rewards of all links opened meanwhile are claimed, one after the other, and only then is the list read
//! again.
//!
//! One request runs at a time: a claim takes the place of a load, and a load waits for the claims.
class SocialMediaRewardController : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using Item = Velk::Model::SocialMediaReward::SocialMediaRewardItem;

    using SceneComponent::SceneComponent;

    QCoro::Task<> LoadAsync();
    //! False when the task has no page to open.
    bool OpenFollowLink(int id);
    QCoro::Task<> ClaimAsync(int id);
    //! Whether the task's reward can be had.
    bool CanInteract(int id) const;

    const QList<Item>& Items() const { return _items; }
    bool HasLoaded() const { return m_hasLoaded; }
    //! To load the list, the last time it was tried.
    bool HasFailed() const { return m_hasFailed; }
    bool IsBusy() const { return m_isBusy; }
    int ClaimingId() const { return m_claimingId; }

signals:
    void OnStateLoaded();
    //! A claim began or broke off; the list is the same.
    void claimingChanged();
    //! Before the list changes and the wallet is read.
    void OnClaimSucceeded(const Velk::Model::SocialMediaReward::SocialMediaRewardItem& claimed,
                          rewards::RewardClaim* claim);
    void OnError(int code, const QString& message);
    void OnCatalogEmpty();
    void OnFeatureUnavailable();

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;
    void onPause(bool paused) override;
    void onFocus(bool focused) override;

private:
    QCoro::Task<> claimOpened();
    QCoro::Task<> sendClaim(int id);
    void comeBack(bool reload);
    const Item* FindItem(int id) const;
    void ApplyState(const List<Item>& list);
    void RaiseLoadedEvents();
    void MarkLocalClaimed(int id);
    void RemoveLocalItem(int id);
    void HandleFailure(const ApiOutcome& result);
    host::CancellationToken begin();

    std::shared_ptr<SocialMediaRewardApi> _api;
    host::CancellationSource _cts;
    QList<Item> _items;
    QSet<int> _claimBlockedIds;
    bool m_hasLoaded = false, m_hasFailed = false, m_isBusy = false, _claimInFlight = false;
    bool m_isComingBack = false, m_reloadWaits = false;
    int m_claimingId = 0;
    int m_user = 0; //!< whose list it is

    // They outlive the page, for as long as the app runs
    static inline QList<int> s_opened;
    static inline int s_openedBy = 0;
};
