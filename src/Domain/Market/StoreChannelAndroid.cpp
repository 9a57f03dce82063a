/*
 * Hands a page address, a market intent or a text to the device's link and share services and
 * turns the outcome into a StoreChannelActionResult. The three calls share resultOf, so a failure
 * is logged in one place, while an unsupported action comes back without a log line.
 */
#include "Domain/Market/StoreChannelAndroid.h"

#include "Core/Device/AppDevice.h"
#include "Domain/Market/StoreLog.h"

static StoreChannelActionResult resultOf(host::DeviceOutcome outcome, const QString& what) {
    switch (outcome) {
    case host::DeviceOutcome::Done:
        return StoreChannelActionResult::Success;
    case host::DeviceOutcome::Unsupported:
        return StoreChannelActionResult::Unsupported;
    case host::DeviceOutcome::Failed:
        break;
    }
    StoreLog::Error(what);
    return StoreChannelActionResult::Failed;
}

StoreChannelActionResult StoreChannelAndroid::OpenUrl(const QString& url) {
    if (url.isEmpty()) return StoreChannelActionResult::Unsupported;
    return resultOf(appDevice().links->open(url), "OpenURL failed (" + url + ")");
}

StoreChannelActionResult StoreChannelAndroid::OpenUriIntent(host::MarketIntent::Action action,
                                                            const QString& uri, const QString& packageName) {
    return resultOf(appDevice().links->openMarket({action, QUrl(uri), packageName}),
                    "Intent failed (" + uri + ")");
}

StoreChannelActionResult StoreChannelAndroid::ShareText(const QString& text) {
    // An empty text counts as Failed, an empty address in OpenUrl as Unsupported; neither reaches
    // the device or the log.
    if (text.isEmpty()) return StoreChannelActionResult::Failed;
    return resultOf(appDevice().shareSheet->share(text), "Share failed");
}
