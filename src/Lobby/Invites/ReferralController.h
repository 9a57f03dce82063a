#pragma once

#include "Core/Records/Model/Referral.h"
#include "Domain/Rewards/RewardWallet.h"
#include "Host/Tasks/Cancellation.h"
#include "Network/Api/WebApi/ApiResult.h"
#include "UI/Pages/FriendHooks.h"
#include "UI/Pages/Neighbours.h"

class InviteApi;
struct User;

namespace referral {
//! Whose code entry it is: the signed-in user, else the one of the stored token; 0 for nobody.
int currentUserId();
//! The inviter asks for friendship: that shows at once.
QCoro::Task<> reloadFriendRequests();
} // namespace referral

//! The page of invitations: the user's own code, what invitations earned, and the way to enter a friend's
//! code.
class ReferralController : public host::SceneComponent, public ReferralHooks {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString code READ referralCode NOTIFY changed)
    //! With thousands apart.
    Q_PROPERTY(QString claimSumText READ claimSumText NOTIFY changed)
    Q_PROPERTY(bool canClaim READ canClaim NOTIFY changed)
    Q_PROPERTY(bool canEnterCode READ canEnterCode NOTIFY codeEntryChanged)
    //! The payouts: first what can be claimed, then what was. Entries with `user`, `name`, `username`,
    //! `date`, `reward`, `level` and `isClaimable`.
    Q_PROPERTY(QVariantList payouts READ payouts NOTIFY payoutsChanged)
    Q_PROPERTY(bool isEmpty READ isEmpty NOTIFY payoutsChanged)
    //! There is more to claim than is listed.
    Q_PROPERTY(bool hasMore READ hasMore NOTIFY payoutsChanged)
    //! Where the coins fly from.
    Q_PROPERTY(QQuickItem* sumItem MEMBER sumItem)

public:
    using InviteMeDto = Velk::Model::Referral::InviteMeDto;
    using InviteHistoryDto = Velk::Model::Referral::InviteHistoryDto;

    using SceneComponent::SceneComponent;

    QCoro::Task<> RefreshHubAsync();
    QCoro::Task<> LoadMeAsync();
    QCoro::Task<> LoadHistoryAsync();
    QCoro::Task<> ClaimAsync();
    //! For callers that hold a friend's code; the page that asks for one has a flow of its own.
    QCoro::Task<> ApplyAsync(QString code);
    Q_INVOKABLE void claim();
    Q_INVOKABLE void CopyReferralCode();
    Q_INVOKABLE void ShareReferralCode();
    Q_INVOKABLE void EnterReferralCodeButtonClick();
    bool ShouldShowCodeEntry() const;

    //! The signed-in user's, also while the page is hidden; empty until it is known.
    QString referralCode() const override;
    QString FormatShareMessage(const QString& referralCode) const override;
    QString ShareSubject() const;

    qint64 ClaimableSum() const { return History ? History->claimableSum : 0; }
    QString claimSumText() const;
    bool canClaim() const { return ClaimableSum() > 0 && !IsClaimInFlight; }
    bool canEnterCode() const { return m_canEnterCode; }
    const QVariantList& payouts() const { return m_payouts; }
    bool isEmpty() const { return History && m_payouts.isEmpty(); }
    bool hasMore() const { return History && History->claimableHasMore; }

    std::optional<InviteMeDto> Me;
    std::optional<InviteHistoryDto> History;
    bool IsClaimInFlight = false, IsApplyInFlight = false;

signals:
    void changed();
    void codeEntryChanged();
    void payoutsChanged();
    void OnMeLoaded(const std::optional<Velk::Model::Referral::InviteMeDto>& me);
    void OnHistoryLoaded(const Velk::Model::Referral::InviteHistoryDto& history);
    void OnClaimSucceeded(const Velk::Model::Referral::InviteClaimResultDto& result);
    void OnApplySucceeded();
    void OnCodeEntryHidden();
    void OnError(int code, const QString& message);

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;
    void onPause(bool paused) override;

private:
    void refreshCodeEntry();
    void hideCodeEntry();
    void HandleApplyFailure(const ApiOutcome& result);
    void HandleFailure(const ApiOutcome& result);
    void listPayouts();
    static host::CancellationToken restart(host::CancellationSource& source);

    std::shared_ptr<InviteApi> _inviteApi;
    host::CancellationSource _meCts, _historyCts, _claimCts, _applyCts;
    QVariantList m_payouts;
    QQuickItem* sumItem = nullptr;
    bool m_canEnterCode = false;
};
