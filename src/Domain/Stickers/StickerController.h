#pragma once

#include "Domain/Stickers/StickerCatalogStore.h"
#include "Domain/Stickers/StickerMessageRules.h"
#include "Host/Scene/SceneComponent.h"
#include "Network/Api/WebApiClient/StickerApi.h"
#include "UI/Panels/PanelBase.h"

#include <functional>
#include <map>
#include <tuple>

//! What the sticker sheet of one mode shows and does: History, moods and packs with their stickers,
//! favourites, buying packs, and handing a chosen sticker to the chat of the mode.
//!
//! The catalogue comes from memory, then the device, then the server. Answers for another mode, another tab
//! or an older load change nothing. What goes wrong is told by OnError.
class StickerController : public host::SceneComponent, public IHardwareBackHandler {
    Q_OBJECT
    QML_ELEMENT
    //! StickerMode; `SetModeAsync` changes it later.
    Q_PROPERTY(QString mode MEMBER m_mode NOTIFY changed)
    //! Lists only the packs that have a sticker for this emoji; empty for all.
    Q_PROPERTY(QString emoji MEMBER emoji NOTIFY changed)
    //! Pictures of the app's own art for moods: categoryId or categoryName, and icon. The server's are shown
    //! for the others.
    Q_PROPERTY(QVariantList categoryIcons MEMBER categoryIcons NOTIFY changed)
    Q_PROPERTY(bool open MEMBER m_isOpen NOTIFY changed)
    Q_PROPERTY(bool loading READ isLoading NOTIFY changed)
    Q_PROPERTY(bool unavailable MEMBER m_isUnavailable NOTIFY changed)
    Q_PROPERTY(bool empty MEMBER m_isEmpty NOTIFY changed)
    //! For each: barId, and `icon` of the app's art, `url` of the server's, or `label`.
    Q_PROPERTY(QVariantList tabs MEMBER m_tabs NOTIFY tabsChanged)
    Q_PROPERTY(int selected MEMBER _selectedPackId NOTIFY changed)
    Q_PROPERTY(QString title READ title NOTIFY changed)
    //! The chosen tab's stickers: id, url, usable.
    Q_PROPERTY(QVariantList stickers MEMBER m_stickers NOTIFY stickersChanged)
    //! All usable favourites; the quick bar has places for the first ones.
    Q_PROPERTY(QVariantList favorites READ favorites NOTIFY OnFavoritesChanged)
    Q_PROPERTY(QVariantList quickBar READ quickBar NOTIFY OnFavoritesChanged)
    //! The chosen pack's id, name, price and unit while it can be bought; else empty.
    Q_PROPERTY(QVariantMap offer READ offer NOTIFY changed)

public:
    using StickerCard = Velk::Model::Sticker::StickerCard;
    using StickerCategory = Velk::Model::Sticker::StickerCategory;
    using StickerInfo = Velk::Model::Sticker::StickerInfo;
    using StickerPackDetail = Velk::Model::Sticker::StickerPackDetail;
    using StickerPackPurchaseResult = Velk::Model::Sticker::StickerPackPurchaseResult;
    using StickerPackSummary = Velk::Model::Sticker::StickerPackSummary;
    using MessageDto = Velk::Model::Social::MessageDto;
    using Cards = List<StickerCard>;

    static constexpr int RecentsCategoryId = -2, CategoryBarIdBase = -1000;

    using SceneComponent::SceneComponent;

    Q_INVOKABLE void OpenPanel();
    Q_INVOKABLE void ClosePanel();
    QCoro::Task<> SetModeAsync(QString nextMode);
    QCoro::Task<> LoadAsync(bool forceNetwork = false);
    QCoro::Task<> LoadRecentsAsync();
    Q_INVOKABLE void OnPackClicked(int barId);
    Q_INVOKABLE void OnStickerClicked(int stickerId);

    const StickerPackSummary* FindPack(int packId) const;
    const StickerCategory* FindCategory(int categoryId) const;
    //! Null when no list holds it.
    const StickerCard* FindCard(int stickerId) const;

    // Favourites and packs, in StickerController_Shop.cpp; what is sent, in StickerController_Sending.cpp
    QCoro::Task<bool> ReplaceFavoritesAsync(List<int> stickerIds);
    QCoro::Task<bool> AddFavoriteAsync(int stickerId);
    QCoro::Task<bool> RemoveFavoriteAsync(int stickerId);
    QCoro::Task<bool> MoveFavoriteAsync(int stickerId, int toIndex);
    Q_INVOKABLE void toggleFavorite(int stickerId);
    //! Pays the listed price, or nothing when it has changed.
    QCoro::Task<> PurchasePackAsync(int packId);
    //! Without a mode the controller's own; a blank one asks for the whole pack.
    QCoro::Task<std::optional<StickerPackDetail>> LoadPackAsync(int packId,
                                                                std::optional<QString> packMode = {});
    QCoro::Task<std::optional<StickerInfo>> GetStickerInfoAsync(int stickerId);
    QCoro::Task<std::optional<MessageDto>>
    SendConversationStickerAsync(qint64 conversationId, int stickerId,
                                 std::optional<qint64> replyToMessageId = {});
    QCoro::Task<std::optional<MessageDto>> SendRoomStickerAsync(qint64 roomId, int stickerId,
                                                                std::optional<qint64> replyToMessageId = {});

    //! To be called when a sticker was sent: it comes first in the history of every sheet of that mode.
    static void NotifySent(const QString& sentMode, int stickerId);
    //! Where the picture of a sticker is, as far as any sheet knows.
    static QString FindImageUrl(int stickerId);
    static QString ResolveChatImageUrl(const StickerMessageRules::Payload& sticker, const QString& body);

    const StickerCatalogStore::Packs& Packs() const { return _packs; }
    const List<StickerCategory>& Categories() const { return _categories; }
    const Cards& Recents() const { return _recents; }
    const Cards& Favorites() const { return _favorites; }
    Cards UsableFavorites() const;
    //! There are more favourites than the quick bar has places.
    bool FavoritesExceedQuickBar() const {
        return _favorites.size() > Velk::Model::Sticker::StickerLimits::MaxUsableFavorites;
    }
    //! The pack that was fetched last for the chosen tab.
    const std::optional<StickerPackDetail>& SelectedPack() const { return _selectedPack; }
    //! What is being bought, and what is being asked about or sent; else 0.
    int ActingPackId() const { return m_actingPackId; }
    int ActingStickerId() const { return m_actingStickerId; }
    bool HasLoaded() const { return m_hasLoaded; }
    bool IsBusy() const { return m_isBusy; }

    QString emoji;
    QVariantList categoryIcons;

    int backOrder() const override { return 30; }
    bool TryHandleHardwareBack() override;

signals:
    void changed();
    void tabsChanged();
    void stickersChanged();
    void OnPacksLoaded();
    void OnRecentsLoaded();
    void OnFavoritesChanged();
    void OnStateLoaded();
    void OnCatalogEmpty();
    void OnPackLoaded(const StickerController::StickerPackDetail& pack);
    //! A text for the user; the code is the server's, or 0.
    void OnError(int code, const QString& message);
    void OnRateLimited();
    void OnPurchased(const StickerController::StickerPackSummary& pack,
                     const std::optional<StickerController::StickerPackPurchaseResult>& result);
    //! With the pack as it is offered now, if that could be found out.
    void OnPriceChanged(const std::optional<StickerController::StickerPackDetail>& pack);
    void OnStickerInfo(const StickerController::StickerInfo& info);
    void OnStickerWithdrawn(int stickerId);
    void OnStickerSent(const StickerController::MessageDto& message);

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;

private:
    //! Whether the answer to a request of that load may still be used.
    bool isCurrent(int load) const { return isShown() && load == m_load; }
    bool isLoading() const { return m_isBusy || m_isTabLoading; }
    QString title() const;
    QVariantList favorites() const;
    QVariantList quickBar() const;
    QVariantMap offer() const;
    //! Nothing of a former user stays.
    void keepOwner();
    void forgetCatalog();
    //! Drops what was fetched tab by tab, and all answers on their way. The lists stay until others come.
    void forgetTabs();
    //! After a purchase: all other sheets have to ask again what can be sent.
    void tellOwnershipChanged();

    //! Packs, moods, history and favourites.
    using CatalogAnswers = std::tuple<ApiResult<StickerCatalogStore::Packs>, ApiResult<List<StickerCategory>>,
                                      ApiResult<Cards>, ApiResult<Cards>>;
    //! All at the same time.
    QCoro::Task<CatalogAnswers> askForCatalog();
    QCoro::Task<> loadFromNetwork();
    QCoro::Task<> LoadCategoriesAsync(int load);
    QCoro::Task<> RefreshCatalogAsync();
    QCoro::Task<> PresentSelection();
    void RebuildPackButtons();
    QString FindCategoryIcon(const StickerCategory& category) const;
    void ShowRecents();
    QCoro::Task<> ShowCategoryStickers(int categoryId);
    QCoro::Task<> ShowPackStickers(int packId);
    //! Moves on to another tab: what is on its way for the former is dropped.
    int selectTab(int barId);
    void RebuildStickerButtons(Cards cards, bool keepOrder);
    void ApplyPacks(const StickerCatalogStore::Packs& packs);
    void ApplyCategories(const List<StickerCategory>& categories);
    bool applyCategories(const ApiResult<List<StickerCategory>>& answer);
    void SaveCatalog() const;
    void RaiseLoaded();
    void RememberRecent(int stickerId);
    void ReportFailure(const ApiOutcome& result);

    //! Purchases and changes of the favourites exclude each other.
    bool beginMutation();
    void endMutation();
    void setBusy(bool busy);
    QCoro::Task<> RefreshMainUnitsAsync();
    QCoro::Task<std::optional<MessageDto>>
    SendAsync(int stickerId, std::function<QCoro::Task<ApiResult<MessageDto>>()> call);
    List<int> favoriteIds() const;
    //! Ends a change of the favourites that was begun for this mode and user. False when there is nothing to
    //! show of it: it failed, or they are others by now.
    bool endFavoritesChange(const ApiOutcome& answer, const QString& mode, int owner);
    //! Takes an answer's favourites, unless they were changed since it was asked for.
    void ApplyFavorites(const ApiResult<Cards>& answer, int change);
    //! The server takes a whole list: one made from less than all favourites would delete the others.
    QCoro::Task<bool> knowFavorites();

    QString m_mode = QStringLiteral("normal");
    StickerCatalogStore::Packs _packs;
    List<StickerCategory> _categories;
    Cards _recents, _favorites;
    std::map<int, Cards> _packCache, _categoryCache;
    std::optional<StickerPackDetail> _selectedPack;
    std::shared_ptr<StickerApi> _api;
    QVariantList m_tabs, m_stickers;
    QString m_listedMode;  // which mode's lists these are; another's while they are on their way
    QString m_favoritesOf; // the mode whose favourites are as on the server; empty while they may not be
    int m_favoritesChange = 0;
    int _selectedPackId = 0;
    int _packRequest = 0, m_load = 0, m_owner = 0;
    int m_actingPackId = 0, m_actingStickerId = 0;
    bool m_hasLoaded = false, m_isBusy = false, m_isTabLoading = false, _mutationInFlight = false;
    bool _catalogRefreshStarted = false;
    bool m_isOpen = false, m_isUnavailable = false, m_isEmpty = false;
};
