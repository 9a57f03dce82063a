#pragma once

#include "Domain/Market/StoreKind.h"

#include <memory>

enum class StoreChannelActionResult : int { Success = 0, Unsupported = 1, Failed = 2 };

//! What the app does with the market that it came from. Nothing here throws.
class IStoreChannel {
public:
    virtual ~IStoreChannel() = default;

    virtual StoreKind Kind() const = 0;
    virtual QString DisplayName() const = 0;
    virtual QString AppPackageName() const = 0;
    virtual QString UpdateUrl() const = 0;
    virtual QString AppPageUrl() const = 0;
    virtual QString ShareUrl() const = 0;
    virtual bool SupportsRateComment() const = 0;
    virtual bool SupportsUpdate() const = 0;
    virtual bool SupportsAppPage() const = 0;
    virtual bool SupportsShare() const = 0;
    virtual StoreChannelActionResult OpenRatePage() = 0;
    virtual StoreChannelActionResult OpenUpdatePage() = 0;
    virtual StoreChannelActionResult OpenAppPage() = 0;
    virtual StoreChannelActionResult ShareApp(const QString& message = {}) = 0;
};

//! A market of which nothing is known: it supports no more than it has addresses for.
class StoreChannelBase : public IStoreChannel {
public:
    QString AppPackageName() const override;
    QString UpdateUrl() const override { return {}; }
    QString AppPageUrl() const override { return {}; }
    QString ShareUrl() const override { return {}; }
    bool SupportsRateComment() const override { return false; }
    bool SupportsUpdate() const override { return !UpdateUrl().isEmpty(); }
    bool SupportsAppPage() const override { return !AppPageUrl().isEmpty(); }
    bool SupportsShare() const override { return false; }
    StoreChannelActionResult OpenRatePage() override { return Unsupported("Rate/comment"); }
    StoreChannelActionResult OpenUpdatePage() override;
    StoreChannelActionResult OpenAppPage() override;
    StoreChannelActionResult ShareApp(const QString& /*message*/ = {}) override {
        return Unsupported("Share");
    }

    //! Both in two lines, or the one that is not empty.
    static QString BuildShareText(const QString& message, const QString& url);

protected:
    StoreChannelActionResult Unsupported(const char* feature) const;
    //! Hands the message, with the app's address below it, to the device's share sheet.
    StoreChannelActionResult ShareOnAndroid(const QString& message) const;
};

struct StoreChannelFactory {
    static std::unique_ptr<IStoreChannel> Create(StoreKind kind = StoreKindResolver::Current());
    static StoreKind ResolveKindFromDefines() { return StoreKindResolver::Current(); }
};

struct StoreChannelManager {
    //! The channel of this build; the same one as long as the app runs.
    static IStoreChannel& Current();
    //! For tests; null brings the build's own back.
    static void use(std::unique_ptr<IStoreChannel> channel);
};

struct MarketPlatformMatcher {
    //! Whether a market of the server's catalogue is the given one.
    static bool MatchesStore(StoreKind store, const QString& name, const QString& description,
                             const QString& addressUrl);
};
