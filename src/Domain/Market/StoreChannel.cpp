/*
 * Gives the app one object through which it opens store pages, rates and shares, whichever store
 * the build is for. StoreChannelBase checks what a channel supports and passes the work to
 * StoreChannelAndroid; the classes below supply names, addresses and the intents for rating.
 * StoreChannelManager holds the one current channel and has the factory make it on first use.
 * MarketPlatformMatcher stands apart and recognises a store in the server's texts.
 */
#include "Domain/Market/StoreChannel.h"

#include "Domain/Market/StoreAddresses.h"
#include "Domain/Market/StoreChannelAndroid.h"
#include "Domain/Market/StoreLog.h"

using Result = StoreChannelActionResult;
using Android = StoreChannelAndroid;

QString StoreChannelBase::AppPackageName() const { return Android::AppPackageName; }

Result StoreChannelBase::OpenUpdatePage() {
    // A channel without this page gets a warning in the log and the result Unsupported, and its
    // address is not asked for.
    return SupportsUpdate() ? Android::OpenUrl(UpdateUrl()) : Unsupported("Update page");
}

Result StoreChannelBase::OpenAppPage() {
    return SupportsAppPage() ? Android::OpenUrl(AppPageUrl()) : Unsupported("App page");
}

Result StoreChannelBase::Unsupported(const char* feature) const {
    StoreLog::Warning(QString("[%1] %2 is not supported.").arg(DisplayName(), feature));
    return Result::Unsupported;
}

Result StoreChannelBase::ShareOnAndroid(const QString& message) const {
    return Android::ShareText(BuildShareText(message, ShareUrl()));
}

QString StoreChannelBase::BuildShareText(const QString& message, const QString& url) {
    // The line break is there only between two parts that both have text; with neither, the result
    // is an empty string.
    if (message.isEmpty()) return url.isEmpty() ? QString("") : url;
    return url.isEmpty() ? message : message + u'\n' + url;
}

namespace {

// A store with just a kind and a name. The factory uses it directly for stores that bring no pages
// of their own.
template <StoreKind kind>
class NamedChannel : public StoreChannelBase {
public:
    // Keeps the pointer, not a copy, so the name has to outlive the channel; the callers here pass
    // literals.
    explicit NamedChannel(const char* name) : m_name(name) {}
    StoreKind Kind() const final { return kind; }
    QString DisplayName() const final { return m_name; }

private:
    const char* m_name;
};

//! A market with one page that serves for everything.
template <StoreKind kind>
class PageChannel : public NamedChannel<kind> {
public:
    PageChannel(const char* name, QString page) : NamedChannel<kind>(name), m_page(std::move(page)) {}
    QString UpdateUrl() const final { return m_page; }
    QString AppPageUrl() const final { return m_page; }
    QString ShareUrl() const final { return m_page; }
    bool SupportsShare() const final { return true; }
    // The base class depends on the template parameter, so without `this->` the compiler would not
    // find ShareOnAndroid.
    Result ShareApp(const QString& message) final { return this->ShareOnAndroid(message); }

private:
    const QString m_page;
};

QString appPage(QLatin1StringView market) {
    // The market's address must not end in a slash, or the result would have two in a row.
    return market + QLatin1String("/app/") + Android::AppPackageName;
}

class BazaarStoreChannel final : public PageChannel<StoreKind::Bazaar> {
public:
    static constexpr QLatin1StringView BazaarPackage{"com.farsitel.bazaar"};

    BazaarStoreChannel() : PageChannel("Cafe Bazaar", appPage(StoreAddresses::Bazaar)) {}
    bool SupportsRateComment() const override { return true; }
    Result OpenRatePage() override {
        return Android::OpenUriIntent(host::MarketIntent::Action::Edit,
                                      "bazaar://details?id=" + AppPackageName(), BazaarPackage);
    }
};

class MyketStoreChannel final : public PageChannel<StoreKind::Myket> {
public:
    MyketStoreChannel() : PageChannel("Myket", appPage(StoreAddresses::Myket)) {}
    bool SupportsRateComment() const override { return true; }
    Result OpenRatePage() override {
        return Android::OpenUriIntent(host::MarketIntent::Action::View,
                                      "myket://comment?id=" + AppPackageName());
    }
};

// The holder is made at the first call, so it is ready even for code that runs during static
// initialisation. It stays empty until Current() or use() fills it.
std::unique_ptr<IStoreChannel>& current() {
    static std::unique_ptr<IStoreChannel> channel;
    return channel;
}

} // namespace

std::unique_ptr<IStoreChannel> StoreChannelFactory::Create(StoreKind kind) {
    switch (kind) {
    case StoreKind::Bazaar:
        return std::make_unique<BazaarStoreChannel>();
    case StoreKind::Myket:
        return std::make_unique<MyketStoreChannel>();
    case StoreKind::GooglePlay:
        return std::make_unique<NamedChannel<StoreKind::GooglePlay>>("Google Play");
    case StoreKind::AppStore:
        return std::make_unique<NamedChannel<StoreKind::AppStore>>("App Store");
    case StoreKind::Steam:
        return std::make_unique<NamedChannel<StoreKind::Steam>>("Steam");
    case StoreKind::Personal:
        return std::make_unique<PageChannel<StoreKind::Personal>>("Personal", StoreAddresses::Product);
    // Leaves the switch for the common return, which also catches values outside the list, so the
    // factory never gives null.
    case StoreKind::Fake:
        break;
    }
    return std::make_unique<NamedChannel<StoreKind::Fake>>("Fake");
}

IStoreChannel& StoreChannelManager::Current() {
    if (!current()) current() = StoreChannelFactory::Create();
    return *current();
}

// Destroys the former channel, so references that Current() gave out before must not be used after
// this. Passing null makes the next Current() create the default one again.
void StoreChannelManager::use(std::unique_ptr<IStoreChannel> channel) { current() = std::move(channel); }

bool MarketPlatformMatcher::MatchesStore(StoreKind store, const QString& name, const QString& description,
                                         const QString& addressUrl) {
    // The spaces keep a name from being found across two fields: "ba" followed by "zaar" is no
    // match.
    const QString text = name + u' ' + description + u' ' + addressUrl;
    const auto names = [&text](QLatin1StringView latin, QStringView persian) {
        return text.contains(latin, Qt::CaseInsensitive) || text.contains(persian);
    };
    if (store == StoreKind::Bazaar) return names(QLatin1String("bazaar"), u"بازار");
    if (store == StoreKind::Myket) return names(QLatin1String("myket"), u"مایکت");
    return false;
}
