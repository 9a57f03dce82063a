#pragma once

#include "Core/Records/Model/Inbox.h"
#include "Core/Records/UserData.h"
#include "Host/Scene/SceneComponent.h"
#include "UI/Pages/Neighbours.h"

class InboxApi;
struct BannerRequest;

//! Shows the messages that are meant for it as banners over the main menu, once for each start of the app,
//! oldest first and each in its turn. A banner may lead to a lottery or to the shop; a tap on one ends the
//! row.
class InboxBannerAutoShower : public host::SceneComponent, public InboxBannerHooks {
    Q_OBJECT
    QML_ELEMENT

public:
    static constexpr int GeneralCategory = 0, BannerCategory = 10, ShopBannerCategory = 11;

    using SceneComponent::SceneComponent;

    QCoro::Task<> CheckAndShowPendingBanners() override;
    //! For tests that start the app several times in one process.
    static void ResetLaunchFlags();

    static bool IsAutoBannerCategory(int category);
    //! Writes what the offer that the link names gives for how much. False when the shop has no special
    //! offer.
    static bool TryBuildSpecialOfferCopy(const QString& link, QString& title, QString& description);

    double delayBeforeFirstBanner = 1.5, delayBetweenBanners = 0.3;

private:
    using InboxItemDto = Velk::Model::Inbox::InboxItemDto;
    using Clicked = std::shared_ptr<bool>;

    QCoro::Task<> check();
    //! Ends when the banner has gone.
    QCoro::Task<> ShowBanner(InboxItemDto message, Clicked bannerClicked);
    QCoro::Task<> prepareBanner(InboxItemDto message, Clicked bannerClicked);
    host::Routine showInTurn(BannerRequest banner, host::Completion<> gone);
    static void HandleBannerClick(int category, const QString& link);
    static void OpenShopTab();
    static void ClearLegacyShownPrefs(const QList<InboxItemDto>& items);
    static std::optional<MainUnitShopItem> ResolveSpecialOfferForBanner(const QString& link);
    static QString BuildSpecialOfferBannerDescription(const MainUnitShopItem& offer);
    static void ParseBaseAndBonusCoins(const MainUnitShopItem& offer, QString& baseCoins,
                                       QString& bonusCoins);
    static QString FormatCoinToken(const QString& text);
    bool GetInboxApi();

    std::shared_ptr<InboxApi> _inboxApi;
    bool _isChecking = false;
};
