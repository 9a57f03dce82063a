#pragma once

#include "Host/Scene/SceneComponent.h"
#include "UI/Pages/Neighbours.h"

class InboxApi;

//! Marks the way to the inbox, on the menu's button and on its entry there, while a message is unread. Only
//! the server knows what is read, so it is asked whenever that may have changed.
class InboxRedDotManager : public host::SceneComponent, public InboxMarkHooks {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;

    //! Without an answer the marks stay as they are.
    QCoro::Task<> RefreshFromServer() override;
    QCoro::Task<> RefreshAfterUserOpened() { return RefreshFromServer(); }

    int maxAttempts = 20;
    float retryDelaySeconds = 0.25F;

protected:
    void onCreated() override;
    void onStarted() override { SetDots(false); }

private:
    void SetDots(bool active);
    //! Waits for the app root, but not for ever.
    QCoro::Task<> EnsureInboxApi();

    std::shared_ptr<InboxApi> _inboxApi;
};
