#include "Lobby/Inbox/InboxBannerAutoShower.h"

#include "Core/App/VelkManager.h"
#include "Host/Preferences/Preferences.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Inbox/InboxImageCache.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "Lobby/Menu/MenuTurn.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/InboxApi.h"
#include "UI/Popups/PopupManager.h"
#include "UI/Theme/Theme.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

static const QString tag = u"[InboxBannerAutoShower] "_s;
static bool s_autoShowDoneThisLaunch = false;
static int s_rowOwner = 0; //!< for whom the waiting banners were fetched

//! By the token, which stays during an attempt to sign in.
static int account() {
    const VelkManager* root = VelkManager::Instance();
    return root && root->userData && root->userData->token ? root->userData->token->UserId : 0;
}

void InboxBannerAutoShower::ResetLaunchFlags() { s_autoShowDoneThisLaunch = false; }

bool InboxBannerAutoShower::IsAutoBannerCategory(int category) {
    return category == GeneralCategory || category == BannerCategory || category == ShopBannerCategory;
}

bool InboxBannerAutoShower::GetInboxApi() {
    if (VelkManager* root = VelkManager::Instance(); root && !_inboxApi)
        _inboxApi = std::make_shared<InboxApi>(root);
    return _inboxApi != nullptr;
}

static QCoro::Task<> waitSeconds(double seconds) {
    if (seconds > 0) co_await host::delay(std::chrono::milliseconds(qint64(seconds * 1000)));
}

QCoro::Task<> InboxBannerAutoShower::CheckAndShowPendingBanners() {
    if (s_autoShowDoneThisLaunch) {
        VelkLog::Log(tag + u"skip: already ran this launch"_s);
        co_return;
    }
    if (_isChecking) co_return;
    _isChecking = true;
    const auto done = qScopeGuard([self = host::Ref<InboxBannerAutoShower>(this)] {
        if (self) self->_isChecking = false;
    });
    co_await check();
}

QCoro::Task<> InboxBannerAutoShower::check() {
    if (!GetInboxApi()) {
        VelkLog::Log(tag + u"InboxApi unavailable (VelkManager missing)"_s);
        co_return;
    }
    VelkLog::Log(tag + u"CheckAndShow start (delay=%1s)"_s.arg(delayBeforeFirstBanner));
    co_await whileAlive(this, waitSeconds(delayBeforeFirstBanner));

    s_rowOwner = account();
    List<InboxItemDto> items;
    try {
        items = co_await whileAlive(this, _inboxApi->GetInboxItems());
    } catch (const host::Cancelled&) {
        throw;
    } catch (const std::exception& error) {
        VelkLog::Error(tag + u"Fetch failed: "_s + QString::fromUtf8(error.what()));
        co_return;
    }
    s_autoShowDoneThisLaunch = true;
    if (items.isNull()) {
        VelkLog::Log(tag + u"inbox list null"_s);
        co_return;
    }
    ClearLegacyShownPrefs(items);
    for (const InboxItemDto& item : std::as_const(items))
        VelkLog::Log(tag + u"inbox row id=%1 cat=%2 read=%3 title='%4'"_s.arg(
                               QString::number(item.id), QString::number(item.category),
                               item.isRead ? u"True"_s : u"False"_s, item.title));
    items.removeIf([](const InboxItemDto& item) { return !IsAutoBannerCategory(item.category); });
    std::stable_sort(items.begin(), items.end(),
                     [](const auto& a, const auto& b) { return a.createdAt < b.createdAt; });
    VelkLog::Log(
        tag + u"pending banners=%1 (auto cats: 0/10/11; once per launch, then again next cold start)"_s.arg(
                  items.size()));

    // Each comes when the one before has gone, so nothing covers what a tap has opened
    const auto bannerClicked = std::make_shared<bool>(false);
    for (const InboxItemDto& item : std::as_const(items)) {
        co_await whileAlive(this, ShowBanner(item, bannerClicked));
        if (*bannerClicked) co_return;
        if (account() == s_rowOwner) continue;
        co_await check(); // somebody else has signed in, who has a row of his own
        co_return;
    }
}

QCoro::Task<> InboxBannerAutoShower::ShowBanner(InboxItemDto message, Clicked bannerClicked) {
    try {
        co_await prepareBanner(message, bannerClicked);
    } catch (const host::Cancelled&) {
        throw;
    } catch (const std::exception& error) {
        VelkLog::Error(tag + u"ShowBanner failed for id=%1: %2"_s.arg(QString::number(message.id),
                                                                      QString::fromUtf8(error.what())));
    }
}

static bool looksLikePicture(const QString& value) {
    for (const char* extension : {".png", ".jpg", ".jpeg", ".webp"})
        if (value.endsWith(QLatin1String(extension), Qt::CaseInsensitive)) return true;
    return value.contains(u'/');
}

//! As all numbers are shown.
static QString withPersianNumbers(QString text) {
    static const QRegularExpression number(u"[0-9]+"_s);
    for (auto found = number.match(text); found.hasMatch(); found = number.match(text))
        text.replace(found.capturedStart(), found.capturedLength(),
                     Theme::persianNumbers(found.captured().toLongLong()));
    return text;
}

QCoro::Task<> InboxBannerAutoShower::prepareBanner(InboxItemDto message, Clicked bannerClicked) {
    const auto detail = co_await whileAlive(this, _inboxApi->GetInboxItemDetail(message.id));
    // Whoever fetches a message has read it
    auto* marks = neighbours::find<InboxMarkHooks>();
    if (detail && !message.isRead && marks) host::detach(marks->RefreshFromServer(), "inbox marks");
    const QString id = QString::number(message.id), category = QString::number(message.category);
    QString image, link;
    if (detail && !detail->listItem.isEmpty()) {
        const auto& blocks = detail->listItem;
        auto picked = std::find_if(blocks.begin(), blocks.end(),
                                   [](const auto& block) { return looksLikePicture(block.value); });
        if (picked == blocks.end()) picked = blocks.begin();
        VelkLog::Log(tag + u"detail id=%1 blocks=%2 picked type=%3 value='%4' link='%5'"_s.arg(
                               id, QString::number(blocks.size()), QString::number(picked->type),
                               picked->value, picked->link));
        link = picked->link;
        image = co_await whileAlive(this, InboxImageCache::LoadSpriteAsync(picked->value));
    } else {
        VelkLog::Log(tag + u"detail id=%1 has no listItem blocks"_s.arg(id));
    }
    if (image.isEmpty() && message.title.isEmpty() && message.description.isEmpty()) {
        VelkLog::Log(tag + u"skip id=%1 cat=%2: no image/title/description"_s.arg(id, category));
        co_return;
    }
    QString title = message.title, description = message.description;
    if (message.category == ShopBannerCategory && TryBuildSpecialOfferCopy(link, title, description))
        description = withPersianNumbers(description);
    VelkLog::Log(tag + u"show id=%1 cat=%2 title='%3' desc='%4' hasImage=%5 link='%6'"_s.arg(
                           id, category, title, description, image.isEmpty() ? u"False"_s : u"True"_s, link));
    const auto click = [bannerClicked, kind = message.category, link] {
        *bannerClicked = true;
        HandleBannerClick(kind, link);
    };
    const BannerRequest banner =
        BannerRequest::Create(image).WithTitle(title).WithDescription(description).WithOnClick({this, click});
    const host::Completion<> gone;
    if (startRoutine(showInTurn(banner, gone)).isRunning()) co_await gone;
}

host::Routine InboxBannerAutoShower::showInTurn(BannerRequest banner, host::Completion<> gone) {
    const auto tell = qScopeGuard([&gone] { gone.complete(); });
    const MenuTurn turn(MenuTurn::Banner);
    co_await turn.comes(delayBetweenBanners);
    if (account() != s_rowOwner) co_return;
    PopupManager::Instance()->ShowBanner(banner);
    while (PopupManager::Instance()->HasActiveBanner())
        co_await host::nextFrame();
}

// Where banners lead

void InboxBannerAutoShower::HandleBannerClick(int category, const QString& link) {
    if (category == BannerCategory) {
        bool isNumber = false;
        const int id = link.toInt(&isNumber);
        auto* lottery = neighbours::find<LotteryHooks>();
        if (isNumber && lottery) lottery->InitializeByGameId(id);
    } else if (category == ShopBannerCategory) {
        OpenShopTab();
    }
}

void InboxBannerAutoShower::OpenShopTab() {
    if (auto* menu = neighbours::find<MainMenuPanel>())
        menu->OpenShopTab();
    else
        VelkLog::Warning(tag + u"MainMenuPanel not found; cannot open shop"_s);
}

//! Earlier versions noted which banners they had shown.
void InboxBannerAutoShower::ClearLegacyShownPrefs(const QList<InboxItemDto>& items) {
    auto& preferences = host::Preferences::instance();
    bool isChanged = false;
    for (const InboxItemDto& item : items) {
        const QString key = u"InboxBanner_Shown_%1"_s.arg(item.id);
        if (!IsAutoBannerCategory(item.category) || !preferences.has(key)) continue;
        preferences.remove(key);
        isChanged = true;
        VelkLog::Log(tag + u"cleared legacy prefs key "_s + key);
    }
    if (isChanged) preferences.save();
}
