#pragma once

#include "Host/Scene/SceneComponent.h"
#include "Host/Tasks/Cancellation.h"
#include "Network/Api/WebApi/ApiV2ErrorParser.h"

#include <QCoro/QCoroTask>

//! A reward of the server for pages that look as they like: it loads the state when it is shown, claims, and
//! tells what happened by signals. One request runs at a time; a new one cancels the one before.
class RewardController : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the base of the calendar's and the mine's")
    //! May be absent, like the next two. It is enabled while there is something to claim.
    Q_PROPERTY(QQuickItem* claimButton MEMBER claimButton)
    //! Shown while the server has the feature not set up.
    Q_PROPERTY(host::SceneObject* unavailablePanel MEMBER unavailablePanel)
    //! Shown while a request runs.
    Q_PROPERTY(host::SceneObject* loadingPanel MEMBER loadingPanel)

public:
    using SceneComponent::SceneComponent;

    QCoro::Task<> LoadAsync();
    //! Does nothing while a request runs, or nothing is known that can be claimed.
    QCoro::Task<> ClaimAsync();
    Q_INVOKABLE void claim();
    void HandleFailure(const ApiOutcome& result);
    bool IsBusy() const { return m_isBusy; }

    QQuickItem* claimButton = nullptr;
    host::SceneObject *unavailablePanel = nullptr, *loadingPanel = nullptr;

signals:
    //! `code` is 0 where the server sent none.
    void OnError(int code, const QString& message);
    void OnFeatureUnavailable();

protected:
    void onShown() override;
    void onHidden() override;

    //! Asks the server and keeps its answer until ApplyAnswer().
    virtual QCoro::Task<ApiOutcome> ask(bool isClaim, host::CancellationToken token) = 0;
    //! Makes the answer the state.
    virtual void ApplyAnswer() = 0;
    virtual void tellLoaded() = 0;
    //! True when the claim paid something.
    virtual bool tellClaimed() = 0;
    virtual bool hasClaim() const = 0;
    virtual bool isUnavailable(int errorId) const = 0;
    //! A refusal that tells of an outdated state.
    virtual bool isOutdated(int errorId) const = 0;
    //! For the log.
    virtual QString tag() const = 0;

private:
    QCoro::Task<> RefreshMainUnitsAsync();
    host::CancellationToken begin();
    void end(const host::CancellationToken& token);
    void CancelPending() { _cts.cancel(); }
    void RefreshClaimButton();

    host::CancellationSource _cts;
    bool m_isBusy = false, _claimInFlight = false;
};

//! The server's own code and text in a failed answer.
struct RewardErrorParser : AreaErrorParser {};
