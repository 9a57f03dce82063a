#pragma once

#include "UI/Panels/HardwareBackNavigator.h"
#include "UI/Popups/BannerRequest.h"
#include "UI/Popups/DialogRequest.h"
#include "UI/Popups/LoadingRequest.h"
#include "UI/Popups/NotificationRequest.h"
#include "UI/Popups/PopupContext.h"
#include "UI/Popups/ToastRequest.h"

#include <memory>

class BannerSubManager;
class DialogSubManager;
class LoadingSubManager;
class NotificationSubManager;
class PopupBase;
class ToastSubManager;

//! The front through which every screen shows what lies above the panels and games:
//!
//!     auto* popups = PopupManager::Instance();
//!
//!     popups->ShowErrorToast("No connection");
//!
//!     popups->ShowConfirm("Leave", "Leave the game?", {this, &GameMenu::Leave});
//!
//!     const LoadingScope loading("Signing in..."); // until the end of this block or task
//!
//! | dialogs | one at a time, by priority; take turns with banners |
//! | toasts | up to three, close by themselves |
//! | notifications | one at a time, close by themselves |
//! | loading overlay | one for all that need it; see LoadingScope |
//! | banners | one at a time, by priority; take turns with dialogs |
//!
//! All texts are shown as they are, never as markup. Durations are seconds of scaled time.
class PopupManager : public host::SceneComponent, public PopupBackGate {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(PopupContext* context MEMBER m_context)

public:
    explicit PopupManager(QObject* parent = nullptr);
    ~PopupManager() override;
    //! Never null: made, without templates, when no scene has one.
    static PopupManager* Instance();

    void ShowDialog(const DialogRequest& request);
    //! One button; nothing else closes it.
    void ShowAlert(const QString& title, const QString& message, const QString& buttonText = "OK",
                   OwnedCallback onConfirm = {});
    //! A tap beside it closes it and runs neither callback.
    void ShowConfirm(const QString& title, const QString& message, OwnedCallback onConfirm = {},
                     OwnedCallback onCancel = {}, const QString& confirmText = "Confirm",
                     const QString& cancelText = "Cancel");
    //! None of its callbacks runs.
    void CloseCurrentDialog();
    void ClearDialogQueue();

    void ShowToast(const ToastRequest& request);
    void ShowToast(const QString& message, double duration = 2.0, const QString& icon = {});
    void ShowSuccessToast(const QString& message, double duration = 2.0);
    void ShowErrorToast(const QString& message, double duration = 3.0);
    void ShowWarningToast(const QString& message, double duration = 2.5);
    void ShowInfoToast(const QString& message, double duration = 2.0);
    //! Those on screen; waiting ones still come.
    void HideAllToasts();
    void ClearToastQueue();

    void ShowNotification(const NotificationRequest& request);
    void ShowNotification(const QString& title, const QString& message, double duration = 4.0);
    void ShowNotification(const QString& title, const QString& message, OwnedCallback onClick,
                          OwnedCallback onHide, double duration = 4.0);
    void HideCurrentNotification();
    void ClearNotificationQueue();

    void ShowLoading(const LoadingRequest& request);
    //! Only HideLoading() without a request closes this one.
    void ShowLoading(const QString& message = "Loading...", bool cancellable = false,
                     OwnedCallback onCancel = {});
    void HideLoading(const LoadingRequest& request);
    //! For all who asked for it.
    void HideLoading();
    //! At once; no OnHide runs.
    void ForceHideLoading();
    void UpdateLoadingMessage(const QString& message);
    void SetLoadingMinDisplayTime(double seconds);
    double defaultLoadingMinDisplayTime = 0.4;

    void ShowBanner(const BannerRequest& request);
    void ShowBanner(const QString& image, OwnedCallback onClick = {});
    void CloseCurrentBanner() override;
    void ClearBannerQueue();

    //! Everything on screen and everything that waits. No button's callback runs.
    void HideAllPopups();

    // A popup counts until its hide animation has ended
    bool IsLoadingActive() const override;
    bool HasActiveDialog() const override;
    bool HasActiveToast() const;
    bool HasActiveNotification() const;
    bool HasActiveBanner() const override;
    bool HasActivePopup() const;
    int DialogQueueCount() const;
    int ToastQueueCount() const;
    int NotificationQueueCount() const;
    int BannerQueueCount() const;
    int ActiveToastCount() const;

signals:
    //! As soon as it is shown; for the loading overlay when it has faded in.
    void OnPopupShown(PopupBase* popup);
    void OnPopupHidden(PopupBase* popup);

protected:
    void onCreated() override;
    void onDestroyed() override;

private:
    void initialise();
    host::Routine fillPools();
    QQuickItem* containerParent();
    template <class SubManager>
    void make(std::unique_ptr<SubManager>& subManager);

    PopupContext* m_context = nullptr;
    QPointer<QQuickItem> autoCanvasRoot;
    std::unique_ptr<DialogSubManager> dialogSubManager;
    std::unique_ptr<ToastSubManager> toastSubManager;
    std::unique_ptr<NotificationSubManager> notificationSubManager;
    std::unique_ptr<LoadingSubManager> loadingSubManager;
    std::unique_ptr<BannerSubManager> bannerSubManager;
};
