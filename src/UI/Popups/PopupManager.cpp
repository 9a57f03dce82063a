/*
 * Passes each request for a dialog, toast, notification, loading overlay or banner on to the sub
 * manager of that kind. initialise sets up the shared context and the containers, makes the five
 * sub managers from them and then fills their pools over the following frames. What the sub
 * managers report as shown or hidden goes out as signals, which also move the toasts out of a
 * notification's way. Before initialise and after onDestroyed there are no sub managers: requests
 * are then dropped, and the queries answer false or 0.
 */
#include "UI/Popups/PopupManager.h"

#include "Host/Scene/AppWide.h"
#include "UI/Popups/BannerSubManager.h"
#include "UI/Popups/DialogSubManager.h"
#include "UI/Popups/LoadingSubManager.h"
#include "UI/Popups/NotificationSubManager.h"
#include "UI/Popups/ToastSubManager.h"

using namespace host;

static Ref<PopupManager> thePopupManager;

PopupManager::PopupManager(QObject* parent) : SceneComponent(parent) {}
// Defined here because the header only forward-declares the sub managers, and unique_ptr needs
// their full types to delete them.
PopupManager::~PopupManager() = default;

// Can be called as often as needed, since initialise returns at once when it has already run.
// While the manager's object is inactive it is returned without being initialised.
PopupManager* PopupManager::Instance() {
    PopupManager* manager = appWide(thePopupManager, "PopupManager");
    // Components of the same scene may ask before this one's turn to be created has come
    if (manager->object() && manager->object()->isActive()) manager->initialise();
    return manager;
}

void PopupManager::onCreated() {
    // An instance that doesn't get the claim stays without sub managers, so its calls do nothing.
    if (claimSingleton(thePopupManager, this)) initialise();
}

// Keeps the item as large as its parent. The parent is read once, so the item must already have
// the one it is to follow. With the item as context, the connections end when it is destroyed.
static void holdPopups(QQuickItem* item) {
    coversNothing(item);
    QQuickItem* parent = item->parentItem();
    const auto follow = [item, parent] { item->setSize(parent->size()); };
    QObject::connect(parent, &QQuickItem::widthChanged, item, follow);
    QObject::connect(parent, &QQuickItem::heightChanged, item, follow);
    follow();
}

// Uses the manager's own object when that lies on a canvas. Otherwise the first call makes a
// canvas for popups, and later calls share it; if the scene gives all containers, none is made.
QQuickItem* PopupManager::containerParent() {
    if (ScreenCanvas::of(object())) return object();
    if (!autoCanvasRoot) {
        auto* canvas = new ScreenCanvas(object());
        canvas->setObjectName("PopupCanvasRoot");
        canvas->setOrder(ScreenCanvas::PopupOrder);
        coversNothing(canvas);
        autoCanvasRoot = canvas;
    }
    return autoCanvasRoot;
}

template <class SubManager>
void PopupManager::make(std::unique_ptr<SubManager>& subManager) {
    // The sub manager gets the context by reference and may read it while being constructed, so
    // the context has to be complete by now and must outlive it.
    subManager = std::make_unique<SubManager>(*m_context);
    subManager->OnPopupShown = [this](PopupBase* popup) { emit OnPopupShown(popup); };
    subManager->OnPopupHidden = [this](PopupBase* popup) { emit OnPopupHidden(popup); };
}

//! What a notification takes from the top of the screen, with the gap below it.
static constexpr double NotificationHeight = 204;

//! Toasts lie at the top, and below a notification while one is shown.
static void placeToasts(PopupManager& popups, const PopupContext& context, double place) {
    SceneObject* toasts = context.toastContainer;
    // A move that still runs would pull the container away from its new place.
    tween::kill(toasts);
    // With toasts on screen the container glides; with none there is nothing to see, so it jumps.
    if (popups.HasActiveToast())
        tween::moveY(toasts, place, 0.3).ease(Ease::OutCubic).owner(&popups);
    else
        toasts->setY(place);
}

void PopupManager::initialise() {
    // The first sub manager to be made doubles as the mark that this has run.
    if (dialogSubManager) return;
    // Comes before holdPopups, which follows the parent that the object has at that moment.
    keepAppWide(object());
    holdPopups(object());
    // Without a context from the scene the defaults apply and no kind has a template.
    if (!m_context) m_context = new PopupContext(this);
    // A container set by the scene is kept. Those made here become siblings in the order of the
    // calls below, so the loading overlay is drawn above notifications and banners above both.
    const auto provide = [this](Ref<SceneObject>& container, const char* name) {
        if (container) return;
        auto* made = new SceneObject(containerParent());
        made->setObjectName(name);
        holdPopups(made);
        container = made;
    };
    provide(m_context->dialogContainer, "PopupContainer");
    provide(m_context->toastContainer, "ToastContainer");
    provide(m_context->notificationContainer, "NotificationContainer");
    provide(m_context->loadingContainer, "LoadingContainer");
    provide(m_context->bannerContainer, "BannerContainer");
    // Set before the sub managers are made, as they share this context.
    m_context->runner = this;
    if (m_context->soundConfig) PopupSoundManager::Instance()->SetConfig(m_context->soundConfig);
    // Dialogs first: they are offered the screen before banners
    make(dialogSubManager);
    make(toastSubManager);
    make(notificationSubManager);
    make(loadingSubManager);
    make(bannerSubManager);
    // When another notification waits, hidden and shown follow each other within one call: the
    // toasts are sent to 0 and at once to 204 again, and the kill in placeToasts drops the first
    // move.
    connect(this, &PopupManager::OnPopupShown, this, [this](PopupBase* popup) {
        if (qobject_cast<NotificationPopup*>(popup)) placeToasts(*this, *m_context, NotificationHeight);
    });
    // The place is passed as a fixed 0, since HasActiveNotification() is still true while this
    // signal is sent.
    connect(this, &PopupManager::OnPopupHidden, this, [this](PopupBase* popup) {
        if (qobject_cast<NotificationPopup*>(popup)) placeToasts(*this, *m_context, 0);
    });
    startRoutine(fillPools());
}

//! One popup a frame, so that the app's first frame doesn't wait for them.
Routine PopupManager::fillPools() {
    // Waits a frame before each call of MakeAhead, the first included, so initialise itself makes
    // no popup. A pool is called again until it answers false, then the next one has its turn; the
    // loading overlay's comes first.
    for (PopupPoolBase* pool :
         {&loadingSubManager->Pool(), &dialogSubManager->Pool(), &toastSubManager->Pool(),
          &notificationSubManager->Pool(), &bannerSubManager->Pool()})
        do
            co_await nextFrame();
        while (pool->MakeAhead());
}

// Makes each later call a no-op through the null checks below, so screens that close after the
// manager may still call it.
void PopupManager::onDestroyed() {
    dialogSubManager.reset();
    toastSubManager.reset();
    notificationSubManager.reset();
    loadingSubManager.reset();
    bannerSubManager.reset();
}

void PopupManager::ShowDialog(const DialogRequest& request) {
    if (dialogSubManager) dialogSubManager->Show(request);
}

// Like ShowConfirm, only builds a request, so it waits its turn in the same queue as dialogs from
// ShowDialog.
void PopupManager::ShowAlert(const QString& title, const QString& message, const QString& buttonText,
                             OwnedCallback onConfirm) {
    ShowDialog(DialogRequest::Alert(title, message, buttonText, std::move(onConfirm)));
}

void PopupManager::ShowConfirm(const QString& title, const QString& message, OwnedCallback onConfirm,
                               OwnedCallback onCancel, const QString& confirmText,
                               const QString& cancelText) {
    ShowDialog(DialogRequest::Confirm(title, message, std::move(onConfirm), std::move(onCancel), confirmText,
                                      cancelText));
}

void PopupManager::CloseCurrentDialog() {
    if (dialogSubManager) dialogSubManager->HideCurrent();
}

void PopupManager::ClearDialogQueue() {
    if (dialogSubManager) dialogSubManager->ClearQueue();
}

void PopupManager::ShowToast(const ToastRequest& request) {
    if (toastSubManager) toastSubManager->Show(request);
}

// The shortcuts below differ from this one in the ToastRequest they start from; all end in the
// overload above and thus in the same queue.
void PopupManager::ShowToast(const QString& message, double duration, const QString& icon) {
    ShowToast(ToastRequest(message, duration).SetIcon(icon));
}

void PopupManager::ShowSuccessToast(const QString& message, double duration) {
    ShowToast(ToastRequest::Success(message, duration));
}

void PopupManager::ShowErrorToast(const QString& message, double duration) {
    ShowToast(ToastRequest::Error(message, duration));
}

void PopupManager::ShowWarningToast(const QString& message, double duration) {
    ShowToast(ToastRequest::Warning(message, duration));
}

void PopupManager::ShowInfoToast(const QString& message, double duration) {
    ShowToast(ToastRequest::Info(message, duration));
}

void PopupManager::HideAllToasts() {
    if (toastSubManager) toastSubManager->HideAll();
}

void PopupManager::ClearToastQueue() {
    if (toastSubManager) toastSubManager->ClearQueue();
}

// The sub manager takes its request by value, so the caller's stays unchanged and may be shown
// again.
void PopupManager::ShowNotification(const NotificationRequest& request) {
    if (notificationSubManager) notificationSubManager->Show(request);
}

void PopupManager::ShowNotification(const QString& title, const QString& message, double duration) {
    ShowNotification(NotificationRequest(title, message, duration));
}

void PopupManager::ShowNotification(const QString& title, const QString& message, OwnedCallback onClick,
                                    OwnedCallback onHide, double duration) {
    // The setters return a reference to the temporary, which lives until the whole call has ended;
    // the sub manager has its own copy by then.
    ShowNotification(NotificationRequest(title, message, duration)
                         .SetOnClick(std::move(onClick))
                         .SetOnHide(std::move(onHide)));
}

// Starts the hide, or notes it if the card is still coming in. The next waiting notification
// follows once the card has gone.
void PopupManager::HideCurrentNotification() {
    if (notificationSubManager) notificationSubManager->HideCurrent();
}

// The card on screen stays; only requests that still wait are dropped.
void PopupManager::ClearNotificationQueue() {
    if (notificationSubManager) notificationSubManager->ClearQueue();
}

void PopupManager::ShowLoading(const LoadingRequest& request) {
    if (loadingSubManager) loadingSubManager->Show(request);
}

void PopupManager::ShowLoading(const QString& message, bool cancellable, OwnedCallback onCancel) {
    ShowLoading(LoadingRequest(message)
                    .SetShowTime(defaultLoadingMinDisplayTime)
                    .SetCancellable(cancellable)
                    .SetCancelCallback(std::move(onCancel)));
}

void PopupManager::HideLoading(const LoadingRequest& request) {
    // Matched by its id, so the caller has to keep the request it showed, or a copy, to close it.
    if (loadingSubManager) loadingSubManager->Hide(request.RequestId);
}

void PopupManager::HideLoading() {
    if (loadingSubManager) loadingSubManager->HideAll();
}

void PopupManager::ForceHideLoading() {
    if (loadingSubManager) loadingSubManager->ForceHide();
}

void PopupManager::UpdateLoadingMessage(const QString& message) {
    if (loadingSubManager) loadingSubManager->UpdateMessage(message);
}

void PopupManager::SetLoadingMinDisplayTime(double seconds) {
    // A negative time counts as none: -1 gives 0.
    defaultLoadingMinDisplayTime = std::max(0.0, seconds);
}

void PopupManager::ShowBanner(const BannerRequest& request) {
    if (bannerSubManager) bannerSubManager->Show(request);
}

void PopupManager::ShowBanner(const QString& image, OwnedCallback onClick) {
    ShowBanner(BannerRequest(image, std::move(onClick)));
}

void PopupManager::CloseCurrentBanner() {
    if (bannerSubManager) bannerSubManager->HideCurrent();
}

void PopupManager::ClearBannerQueue() {
    if (bannerSubManager) bannerSubManager->ClearQueue();
}

// Clearing a queue after closing its current popup is early enough for notifications: HideCurrent
// only starts the hide, and the next is taken from the queue when that has ended. By then the
// queue is empty.
void PopupManager::HideAllPopups() {
    CloseCurrentDialog();
    ClearDialogQueue();
    HideAllToasts();
    ClearToastQueue();
    HideCurrentNotification();
    ClearNotificationQueue();
    ForceHideLoading();
    CloseCurrentBanner();
    ClearBannerQueue();
}

bool PopupManager::IsLoadingActive() const {
    return loadingSubManager && loadingSubManager->IsLoadingActive();
}

bool PopupManager::HasActiveDialog() const { return dialogSubManager && dialogSubManager->HasActiveDialog(); }

bool PopupManager::HasActiveToast() const { return toastSubManager && toastSubManager->HasActiveToast(); }

bool PopupManager::HasActiveNotification() const {
    return notificationSubManager && notificationSubManager->HasActiveNotification();
}

bool PopupManager::HasActiveBanner() const { return bannerSubManager && bannerSubManager->HasActiveBanner(); }

// Requests that only wait don't count, while a notification that is still animating out does.
bool PopupManager::HasActivePopup() const {
    return HasActiveDialog() || HasActiveToast() || HasActiveNotification() || IsLoadingActive() ||
           HasActiveBanner();
}

int PopupManager::DialogQueueCount() const { return dialogSubManager ? dialogSubManager->QueueCount() : 0; }

int PopupManager::ToastQueueCount() const { return toastSubManager ? toastSubManager->QueueCount() : 0; }

// Without the one on screen: three notifications with no topic, shown in a row, leave 2 here.
int PopupManager::NotificationQueueCount() const {
    return notificationSubManager ? notificationSubManager->QueueCount() : 0;
}

int PopupManager::BannerQueueCount() const { return bannerSubManager ? bannerSubManager->QueueCount() : 0; }

int PopupManager::ActiveToastCount() const { return toastSubManager ? toastSubManager->ActiveCount() : 0; }
