#pragma once

#include "Domain/Market/StoreChannel.h"
#include "Host/Device/Links.h"

//! Hands pages and texts to the device.
struct StoreChannelAndroid {
    static constexpr QLatin1StringView AppPackageName{"com.velkco.velk"};

    static StoreChannelActionResult OpenUrl(const QString& url);
    //! Opens a page inside a market app; with a package name only that app may take it.
    static StoreChannelActionResult OpenUriIntent(host::MarketIntent::Action action, const QString& uri,
                                                  const QString& packageName = {});
    static StoreChannelActionResult ShareText(const QString& text);
};
