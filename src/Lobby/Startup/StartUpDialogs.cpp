// The dialogs of the loading panel: the only ways on when a step fails or a newer release is out.

#include "Core/Device/AppDevice.h"
#include "Domain/Market/StoreChannel.h"
#include "Domain/Market/StoreChannelAndroid.h"
#include "Domain/Market/StoreLog.h"
#include "Lobby/Startup/PanelFirstLoadingLoadGameData.h"
#include "Network/Socket/Services/SocketService.h"
#include "UI/Popups/PopupManager.h"

using Panel = PanelFirstLoadingLoadGameData;

static const char* const ExitText = "خروج";
static const char* const RetryText = "تلاش مجدد";
static const char* const ServerFailure = "مشکل در برقراری ارتباط و دریافت اطلاعات از سرور";

//! A dialog with the exit button; a tap beside it does nothing.
static DialogRequestBuilder dialog(const QString& message) {
    // The art and the exit button are set here, and callers chain their own buttons behind it, so
    // exit is the first button added. Panel::Quit is passed without an object, unlike the callers'
    // handlers, which are bound to this panel.
    DialogRequestBuilder request = DialogRequest::Create(message);
    request.SetArt("ui/wifi-off")
        .SetCloseOnBackground(false)
        .AddButton(ExitText, DialogButtonStyle::Red, &Panel::Quit);
    return request;
}

void Panel::ask(const DialogRequest& request) {
    // Once it is hidden there is nothing to decide: shown again, it begins anew
    if (isShown()) PopupManager::Instance()->ShowDialog(request);
}

void Panel::Quit() {
    VelkLog::Info("Quit App");
    appDevice().state->quit();
}

void Panel::ShowInternetConnectionErrorDialog() {
    ask(dialog("عدم دسترسی به سرور ولک\nاتصال خود به اینترنت را بررسی کنید")
            .AddButton("آفلاین", DialogButtonStyle::Purple, {this, &Panel::loadOffline})
            .AddButton(RetryText, DialogButtonStyle::Blue, {this, &Panel::restart}));
}

void Panel::ShowVersionCheckErrorDialog() {
    ask(dialog("عدم موفقیت در چک کردن ورژن برنامه\nاتصال خود به اینترنت را بررسی کنید")
            .AddButton(RetryText, DialogButtonStyle::Blue, {this, &Panel::restart}));
}

void Panel::ShowLoginConnectionErrorDialog() {
    ask(dialog(ServerFailure).AddButton(RetryText, DialogButtonStyle::Blue, {this, &Panel::restart}));
}

// The given text goes to the log alone; the user sees the same general server failure as after a
// failed login, with exit and retry.
void Panel::ShowServerDataErrorDialog(const char* warningMessage) {
    VelkLog::Warning(warningMessage);
    ShowLoginConnectionErrorDialog();
}

void Panel::ShowSocketConnectionErrorDialog() { showSocketDialog("مشکل در ارتباط با سرویس بازی های آنلاین"); }
void Panel::ShowSocketNotReadyDialog() { showSocketDialog("سرویس سوکت آماده نیست"); }

// Retry repeats the socket step alone, since what was loaded before it is still there. The dialogs
// for the earlier steps start all over with restart.
void Panel::showSocketDialog(const char* message) {
    ask(dialog(message)
            .AddButton("بازی آفلاین", DialogButtonStyle::Purple, {this, &Panel::EnterVelkOffline})
            .AddButton(RetryText, DialogButtonStyle::Blue, {this, &Panel::reconnectSocket}));
}

void Panel::reconnectSocket() {
    // IsInitialized is asked first so that Instance is not touched before there is a service. The
    // old connection is closed before the step begins again.
    if (Network::SocketService::IsInitialized()) Network::SocketService::Instance().Disconnect();
    begin(Step::Socket);
}

// Offers no offline button, because entering offline is what has just failed: it takes one online
// start first.
void Panel::ShowOfflineCatalogMissingDialog() {
    ask(dialog("برای ورود به صورت آفلاین، حداقل یکبار باید به صورت آنلاین وارد شوید")
            .AddButton(RetryText, DialogButtonStyle::Blue, {this, &Panel::restart}));
}

// A forced update builds on dialog(), so the ways on are exit and update. An optional one starts
// from a bare request: it has no exit button, and "later" goes on to login. The lambda reads
// velkRelease when the button is tapped, not when the dialog is built.
void Panel::showUpdateDialog(bool isForced) {
    // The dialog stays, since without it there would be no way on after a look at the update page
    const auto update = [this] { GetNewVersion(velkRelease); };
    // Passed as the last argument of the update button in both dialogs, so that a tap on it leaves
    // the dialog open.
    const bool closes = false;
    if (isForced) {
        ask(dialog("نسخه جدید ولک موجود است، برای ورود باید برنامه را بروزرسانی کنید")
                .SetArt("ui/refresh")
                .AddButton("بروزرسانی", DialogButtonStyle::Blue, {this, update}, closes));
        return;
    }
    ask(DialogRequest::Create("نسخه جدید ولک موجود است، در صورت تمایل برنامه را بروز رسانی کنید")
            .SetArt("ui/refresh")
            .SetCloseOnBackground(false)
            .AddButton("بعدا", DialogButtonStyle::Purple, {this, &Panel::login})
            .AddButton("بروزرسانی", DialogButtonStyle::Blue, {this, update}, closes));
}

//! The address comes from a server: web pages and pages of the known markets are opened, nothing else.
static void openDownload(const QString& address) {
    // QUrl gives the scheme in lower case, so "HTTPS" matches as well. An address without a
    // scheme, such as "host/app.apk", gives an empty one and ends in the warning, which names the
    // scheme but not the address.
    const QString scheme = QUrl(address).scheme();
    if (scheme == u"http" || scheme == u"https" || scheme == u"market")
        StoreChannelAndroid::OpenUrl(address);
    else if (scheme == u"bazaar" || scheme == u"myket")
        StoreChannelAndroid::OpenUriIntent(host::MarketIntent::Action::View, address);
    else
        StoreLog::Warning("GetNewVersion: refused a download address of the kind \"" + scheme + "\".");
}

// The store that the app came from goes first. The server's address is used when that channel has
// no update page or could not open it. With no release or an empty address nothing opens, and the
// log alone tells of it.
void Panel::GetNewVersion(const std::optional<VelkRelease>& release) {
    IStoreChannel& channel = StoreChannelManager::Current();
    if (channel.SupportsUpdate() && channel.OpenUpdatePage() == StoreChannelActionResult::Success) return;
    if (release && !release->DownloadAddress.isEmpty())
        openDownload(release->DownloadAddress);
    else
        StoreLog::Warning("GetNewVersion: no channel update URL and no server DownloadAddress.");
}
