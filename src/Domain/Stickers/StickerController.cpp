#include "Domain/Stickers/StickerController.h"

#include "Core/App/VelkManager.h"
#include "Domain/Stickers/StickerErrorParser.h"
#include "Domain/Stickers/StickerImageStore.h"
#include "Host/Layout/TextTools.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using namespace Velk::Model::Sticker;

static const QString RecentsCategoryName = QStringLiteral("تاریخچه");

static void log(const QString& text) { VelkLog::Log(QStringLiteral("[Sticker] ") + text); }

static void LogResult(const QString& step, const ApiOutcome& result) {
    VelkLog::Warning(QStringLiteral("[Sticker] %1 kind=%2 http=%3 code=%4 error=%5")
                         .arg(step, nameOf(result.ErrorKind()), QString::number(result.HttpStatus()),
                              QString::number(result.ErrorCode()), result.Error()));
}

//! The beginning of an answer's body, in one line.
static QString preview(const ApiOutcome& result) {
    QString body = result.RawResponse();
    body.remove(u'\r').remove(u'\n');
    if (body.isEmpty()) return QStringLiteral("(empty)");
    return body.size() > 180 ? host::cutText(body, 180) + QStringLiteral("...") : body;
}

//! A null in a server's list reads as a record without an id.
template <class Rows>
static void dropNulls(Rows& rows) {
    rows.removeIf([](const auto& row) { return row.id < 1; });
}

template <class Rows>
static void sortByOrder(Rows& rows) {
    std::ranges::stable_sort(rows, [](const auto& a, const auto& b) {
        return std::pair(a.displayOrder, a.id) < std::pair(b.displayOrder, b.id);
    });
}

template <class Rows>
static auto withId(const Rows& rows, int id) -> decltype(&rows[0]) {
    const auto found = std::ranges::find(rows, id, [](const auto& row) { return row.id; });
    return found == rows.end() ? nullptr : &*found;
}

// Whom it belongs to

void StickerController::onCreated() {
    _api = std::make_shared<StickerApi>(VelkManager::Instance());
    StickerImageStore::sweep();
}

void StickerController::onShown() { log(QStringLiteral("OnEnable mode=") + m_mode); }

void StickerController::onHidden() {
    ++m_load;
    ++_packRequest;
    _mutationInFlight = m_isBusy = m_isTabLoading = m_isOpen = false;
    m_actingPackId = m_actingStickerId = 0;
    emit changed();
}

void StickerController::keepOwner() {
    const int id = ownUserId();
    StickerCatalogStore::keepFor(id);
    if (std::exchange(m_owner, id) != id) forgetCatalog();
}

void StickerController::forgetCatalog() {
    forgetTabs();
    _packs.clear();
    _recents.clear();
    _favorites.clear();
    m_listedMode.clear();
    m_favoritesOf.clear();
    m_tabs.clear();
    m_stickers.clear();
    emit tabsChanged();
    emit stickersChanged();
    emit OnFavoritesChanged();
}

void StickerController::forgetTabs() {
    ++m_load;
    ++_packRequest;
    _selectedPack.reset();
    _categories.clear();
    _packCache.clear();
    _categoryCache.clear();
    _catalogRefreshStarted = m_hasLoaded = false;
    m_isTabLoading = false;
    if (!_mutationInFlight) m_isBusy = false; // the load that was busy is void
}

// Opening and closing

void StickerController::OpenPanel() {
    keepOwner();
    log(QStringLiteral("OpenPanel panel=%1 wasActive=%2 cached=%3")
            .arg(object()->objectName(), m_isOpen ? "True" : "False", m_hasLoaded ? "True" : "False"));
    m_isOpen = true;
    emit changed();
    if (!isShown()) return;
    if (m_hasLoaded) return ShowRecents();
    _selectedPackId = RecentsCategoryId;
    host::detach(LoadAsync(false), QStringLiteral("stickers"));
}

void StickerController::ClosePanel() {
    if (!m_isOpen) return;
    log(QStringLiteral("ClosePanel ") + object()->objectName());
    m_isOpen = false;
    emit changed();
}

bool StickerController::TryHandleHardwareBack() {
    if (!m_isOpen || !isShown()) return false;
    ClosePanel();
    return true;
}

QCoro::Task<> StickerController::SetModeAsync(QString nextMode) {
    nextMode = nextMode.trimmed();
    if (nextMode != StickerMode::Normal && nextMode != StickerMode::Game) {
        emit OnError(StickerErrorCodes::InvalidRequest,
                     StickerErrorParser::ToFa(StickerErrorCodes::InvalidRequest));
        co_return;
    }
    if (nextMode == m_mode && m_hasLoaded) co_return;
    m_mode = nextMode;
    forgetTabs();
    co_await LoadAsync(false);
}

// The catalogue

void StickerController::setBusy(bool busy) {
    m_isBusy = busy;
    emit changed();
}

void StickerController::ApplyPacks(const StickerCatalogStore::Packs& packs) {
    _packs = packs;
    dropNulls(_packs);
    sortByOrder(_packs);
}

void StickerController::ApplyCategories(const List<StickerCategory>& categories) {
    _categories = categories;
    dropNulls(_categories);
    sortByOrder(_categories);
}

void StickerController::SaveCatalog() const {
    if (m_listedMode != m_mode) return;
    StickerCatalogStore::Save(m_mode, _packs, _recents, _favorites, _packCache);
}

void StickerController::RaiseLoaded() {
    emit OnPacksLoaded();
    emit OnRecentsLoaded();
    emit OnFavoritesChanged();
    emit OnStateLoaded();
    m_isEmpty = _packs.isEmpty();
    if (m_isEmpty) emit OnCatalogEmpty();
    emit changed();
}

QCoro::Task<> StickerController::LoadAsync(bool forceNetwork) {
    keepOwner();
    if (m_hasLoaded) {
        log(QStringLiteral("Catalog cache hit"));
        co_return;
    }
    const auto file = forceNetwork ? std::nullopt : StickerCatalogStore::TryLoad(m_mode);
    if (!file) co_return co_await loadFromNetwork();

    m_listedMode = m_mode;
    ApplyPacks(file->packs);
    _recents = file->recents;
    _favorites = file->favorites;
    _packCache.clear();
    for (const StickerPackCards& pack : file->packStickers)
        if (pack.packId > 0) _packCache[pack.packId] = pack.stickers;
    log(QStringLiteral("Catalog disk hit packs=%1 favorites=%2 packDetails=%3")
            .arg(_packs.size())
            .arg(_favorites.size())
            .arg(_packCache.size()));
    // What is known is there at once; the moods are not kept and follow
    const int load = ++m_load;
    if (!_mutationInFlight) m_isBusy = false; // as above
    host::detach(PresentSelection(), QStringLiteral("stickers"));
    emit OnFavoritesChanged();
    co_await LoadCategoriesAsync(load);
    if (!isCurrent(load)) co_return;
    co_await PresentSelection();
    if (!isCurrent(load)) co_return;
    m_hasLoaded = true;
    RaiseLoaded();
    host::detach(RefreshCatalogAsync(), QStringLiteral("stickers"));
}

QCoro::Task<> StickerController::LoadCategoriesAsync(int load) {
    const auto categories = co_await whileAlive(this, _api->GetCategoriesAsync(m_mode));
    if (!isCurrent(load)) co_return;
    applyCategories(categories);
}

//! False when there are none to be had.
bool StickerController::applyCategories(const ApiResult<List<StickerCategory>>& answer) {
    if (!answer.IsSuccess()) {
        LogResult(QStringLiteral("GET categories failed"), answer);
        return false;
    }
    ApplyCategories(answer.Value());
    log(QStringLiteral("GET categories ok count=%1").arg(_categories.size()));
    return true;
}

QCoro::Task<StickerController::CatalogAnswers> StickerController::askForCatalog() {
    auto packs = _api->GetPacksAsync(m_mode, emoji);
    auto categories = _api->GetCategoriesAsync(m_mode);
    auto recents = _api->GetRecentsAsync(m_mode);
    auto favorites = _api->GetFavoritesAsync(m_mode);
    // This object may be gone before they come
    auto packsAnswer = co_await std::move(packs);
    auto categoriesAnswer = co_await std::move(categories);
    auto recentsAnswer = co_await std::move(recents);
    auto favoritesAnswer = co_await std::move(favorites);
    co_return CatalogAnswers(std::move(packsAnswer), std::move(categoriesAnswer), std::move(recentsAnswer),
                             std::move(favoritesAnswer));
}

QCoro::Task<> StickerController::loadFromNetwork() {
    if (!_api) co_return log(QStringLiteral("LoadAsync aborted — API is null"));
    const int load = ++m_load;
    m_isUnavailable = false;
    setBusy(true);
    log(QStringLiteral("GET packs/categories/recents/favorites mode=%1 emoji=%2")
            .arg(m_mode, emoji.trimmed().isEmpty() ? QStringLiteral("(none)") : emoji.trimmed()));
    const int favoritesChange = m_favoritesChange;
    const auto [packs, categories, recents, favorites] = co_await whileAlive(this, askForCatalog());
    const auto isDropped = [this, load] {
        if (isCurrent(load)) return false;
        if (!isShown()) m_isBusy = false;
        log(QStringLiteral("LoadAsync dropped — active=%1 cancelled=%2")
                .arg(isShown() ? "True" : "False", load == m_load ? "False" : "True"));
        return true;
    };
    if (isDropped()) co_return;

    // One failure is enough to tell the user
    bool isTold = false;
    const auto fails = [&](const ApiOutcome& result, const char* what) {
        if (result.IsSuccess()) return false;
        if (!isTold) {
            LogResult(QStringLiteral("GET %1 failed").arg(QLatin1String(what)), result);
            ReportFailure(result);
        }
        return isTold = true;
    };
    if (!fails(packs, "packs")) {
        ApplyPacks(packs.Value());
        log(QStringLiteral("GET packs ok http=%1 count=%2 body=%3")
                .arg(QString::number(packs.HttpStatus()), QString::number(_packs.size()), preview(packs)));
        if (std::exchange(m_listedMode, m_mode) != m_mode) {
            // Those of the other mode don't stand in for what may fail to come
            _recents.clear();
            if (m_favoritesOf != m_mode) _favorites.clear();
        }
    }
    if (!applyCategories(categories)) _categories.clear();
    if (!fails(recents, "recents")) {
        _recents = recents.Value();
        log(QStringLiteral("GET recents ok count=%1").arg(_recents.size()));
    }
    if (!fails(favorites, "favorites")) {
        ApplyFavorites(favorites, favoritesChange);
        log(QStringLiteral("GET favorites ok count=%1 body=%2")
                .arg(QString::number(_favorites.size()), preview(favorites)));
    }
    if (!packs.IsSuccess()) {
        log(QStringLiteral("LoadAsync stops — pack list failed"));
    } else {
        co_await PresentSelection();
        if (isDropped()) co_return;
        m_hasLoaded = _catalogRefreshStarted = true;
        SaveCatalog();
        RaiseLoaded();
    }
    if (!_mutationInFlight) setBusy(false);
}

//! Whether these can't be the pack's stickers of today. It may have been bought elsewhere.
static bool isStale(const StickerController::Cards& cards, const StickerPackSummary& pack) {
    const bool canBeSent = std::ranges::any_of(cards, &StickerCard::usable);
    return cards.size() != pack.stickerCount ||
           (!cards.isEmpty() && canBeSent != (pack.owned || !pack.price));
}

QCoro::Task<> StickerController::RefreshCatalogAsync() {
    if (_catalogRefreshStarted || !_api) co_return;
    _catalogRefreshStarted = true;
    const int load = m_load; // a newer load knows better
    log(QStringLiteral("Refresh catalog once for new stickers"));
    const int favoritesChange = m_favoritesChange;
    const auto [packs, categories, recents, favorites] = co_await whileAlive(this, askForCatalog());
    if (!isCurrent(load)) co_return;
    if (!packs.IsSuccess()) {
        m_hasLoaded = _catalogRefreshStarted = false; // the next opening tries again
        co_return LogResult(QStringLiteral("Refresh packs failed"), packs);
    }
    ApplyPacks(packs.Value());
    if (categories.IsSuccess()) ApplyCategories(categories.Value());
    if (recents.IsSuccess()) _recents = recents.Value();
    if (favorites.IsSuccess()) ApplyFavorites(favorites, favoritesChange);
    _categoryCache.clear();
    std::erase_if(_packCache, [this](const auto& entry) { return !FindPack(entry.first); });
    const auto listed = _packs;
    for (const StickerPackSummary& pack : listed) {
        const auto known = _packCache.find(pack.id);
        if (known != _packCache.end() && !isStale(known->second, pack)) continue;
        const auto detail = co_await whileAlive(this, _api->GetPackAsync(pack.id, m_mode));
        if (!isCurrent(load)) co_return;
        if (!detail.IsSuccess() || !detail.Value()) continue;
        _packCache[pack.id] = detail.Value()->stickers;
        log(QStringLiteral("New sticker rows for pack id=%1 count=%2")
                .arg(pack.id)
                .arg(detail.Value()->stickers.size()));
    }
    SaveCatalog();
    co_await PresentSelection();
    if (!isCurrent(load)) co_return;
    m_hasLoaded = true;
    RaiseLoaded();
}

const StickerPackSummary* StickerController::FindPack(int packId) const { return withId(_packs, packId); }

const StickerCategory* StickerController::FindCategory(int categoryId) const {
    return withId(_categories, categoryId);
}

const StickerCard* StickerController::FindCard(int stickerId) const {
    if (stickerId < 1) return nullptr;
    if (_selectedPack)
        if (const auto* card = withId(_selectedPack->stickers, stickerId)) return card;
    if (const auto* card = withId(_recents, stickerId)) return card;
    if (const auto* card = withId(_favorites, stickerId)) return card;
    for (const auto* cache : {&_packCache, &_categoryCache})
        for (const auto& [id, cards] : *cache)
            if (const auto* card = withId(cards, stickerId)) return card;
    return nullptr;
}

// Tabs

QCoro::Task<> StickerController::PresentSelection() {
    RebuildPackButtons();
    const int bar = _selectedPackId;
    if (bar < CategoryBarIdBase && FindCategory(CategoryBarIdBase - bar))
        co_await ShowCategoryStickers(CategoryBarIdBase - bar);
    else if (bar < 0)
        ShowRecents();
    else if (!_packs.isEmpty())
        co_await ShowPackStickers(FindPack(bar) ? bar : _packs.first().id);
    else {
        log(QStringLiteral("No packs to show"));
        RebuildStickerButtons({}, true);
    }
}

QString StickerController::FindCategoryIcon(const StickerCategory& category) const {
    const QString name = category.name.trimmed();
    QString ofName;
    for (const QVariant& value : categoryIcons) {
        const QVariantMap entry = value.toMap();
        const QString icon = entry["icon"].toString();
        if (icon.isEmpty()) continue;
        if (entry["categoryId"].toInt() == category.id) return icon;
        const QString wanted = entry["categoryName"].toString().trimmed();
        if (ofName.isEmpty() && !name.isEmpty() && wanted.compare(name, Qt::CaseInsensitive) == 0)
            ofName = icon;
    }
    return ofName;
}

void StickerController::RebuildPackButtons() {
    QVariantList tabs{QVariantMap{{"barId", RecentsCategoryId}, {"icon", "ui/history"}}};
    for (const StickerCategory& category : std::as_const(_categories)) {
        QVariantMap tab{{"barId", CategoryBarIdBase - category.id}, {"label", category.name}};
        if (const QString own = FindCategoryIcon(category); !own.isEmpty())
            tab["icon"] = own;
        else if (StickerCategoryIcons::IsImageIcon(category.icon))
            tab["url"] = QString(category.icon).replace(u'\\', u'/');
        else if (!category.icon.trimmed().isEmpty())
            tab["label"] = host::cutText(category.icon, 16);
        tabs.append(tab);
    }
    for (const StickerPackSummary& pack : std::as_const(_packs))
        tabs.append(QVariantMap{{"barId", pack.id}, {"label", pack.name}, {"url", pack.imageUrl}});
    if (tabs == m_tabs) return;
    m_tabs = std::move(tabs);
    emit tabsChanged();
}

QString StickerController::title() const {
    if (_selectedPackId == RecentsCategoryId) return RecentsCategoryName;
    if (_selectedPackId < CategoryBarIdBase) {
        const auto* category = FindCategory(CategoryBarIdBase - _selectedPackId);
        return category ? category->name : QString();
    }
    const auto* pack = FindPack(_selectedPackId);
    return pack ? pack->name : QString();
}

void StickerController::OnPackClicked(int barId) {
    log(QStringLiteral("Pack clicked id=%1").arg(barId));
    if (barId == RecentsCategoryId)
        ShowRecents();
    else
        host::detach(barId < CategoryBarIdBase ? ShowCategoryStickers(CategoryBarIdBase - barId)
                                               : ShowPackStickers(barId),
                     QStringLiteral("stickers"));
}

int StickerController::selectTab(int barId) {
    _selectedPackId = barId;
    m_isTabLoading = m_isUnavailable = false; // what failed was the former tab
    emit changed();
    return ++_packRequest;
}

void StickerController::ShowRecents() {
    _selectedPack.reset();
    selectTab(RecentsCategoryId);
    RebuildStickerButtons(_recents, true);
}

QCoro::Task<> StickerController::ShowCategoryStickers(int categoryId) {
    if (!_api || categoryId < 1) co_return;
    _selectedPack.reset();
    const int request = selectTab(CategoryBarIdBase - categoryId);
    if (const auto known = _categoryCache.find(categoryId); known != _categoryCache.end()) {
        log(QStringLiteral("Category cache hit id=%1 stickers=%2").arg(categoryId).arg(known->second.size()));
        co_return RebuildStickerButtons(known->second, true);
    }
    m_isTabLoading = true;
    emit changed();
    log(QStringLiteral("GET category stickers id=%1 mode=%2").arg(categoryId).arg(m_mode));
    const auto answer = co_await whileAlive(this, _api->GetCategoryStickersAsync(categoryId, m_mode));
    if (!isShown() || request != _packRequest) co_return;
    m_isTabLoading = false;
    emit changed();
    if (answer.IsSuccess()) {
        log(QStringLiteral("GET category stickers ok id=%1 count=%2")
                .arg(categoryId)
                .arg(answer.Value().size()));
        _categoryCache[categoryId] = answer.Value();
        RebuildStickerButtons(answer.Value(), true);
    } else if (answer.HttpStatus() == 404 || StickerErrorParser::IsCategoryNotFound(answer)) {
        log(QStringLiteral("Category missing id=%1 — refresh list").arg(categoryId));
        const int load = m_load;
        co_await LoadCategoriesAsync(load);
        if (!isCurrent(load)) co_return;
        RebuildPackButtons();
        if (request == _packRequest) ShowRecents();
    } else {
        LogResult(QStringLiteral("GET category stickers failed"), answer);
        ReportFailure(answer);
    }
}

QCoro::Task<> StickerController::ShowPackStickers(int packId) {
    if (!_api || packId < 1) co_return;
    const int request = selectTab(packId);
    if (const auto known = _packCache.find(packId); known != _packCache.end()) {
        log(QStringLiteral("Pack cache hit id=%1 stickers=%2").arg(packId).arg(known->second.size()));
        co_return RebuildStickerButtons(known->second, false);
    }
    log(QStringLiteral("GET pack id=%1 mode=%2 request=%3").arg(packId).arg(m_mode).arg(request));
    const auto answer = co_await whileAlive(this, _api->GetPackAsync(packId, m_mode));
    if (request != _packRequest)
        co_return log(QStringLiteral("GET pack dropped id=%1 request=%2 latest=%3")
                          .arg(packId)
                          .arg(request)
                          .arg(_packRequest));
    if (!isShown()) co_return;
    if (!answer.IsSuccess() || !answer.Value()) {
        LogResult(QStringLiteral("GET pack failed id=%1").arg(packId), answer);
        ReportFailure(answer);
        co_return RebuildStickerButtons({}, true);
    }
    _selectedPack = *answer.Value();
    log(QStringLiteral("GET pack ok id=%1 name=%2 stickers=%3")
            .arg(QString::number(packId), _selectedPack->name,
                 QString::number(_selectedPack->stickers.size())));
    _packCache[packId] = _selectedPack->stickers;
    SaveCatalog();
    emit OnPackLoaded(*_selectedPack);
    RebuildStickerButtons(_selectedPack->stickers, false);
}

static QVariantList shownCards(const StickerController::Cards& cards) {
    QVariantList list;
    for (const StickerCard& card : cards)
        list.append(QVariantMap{{"id", card.id}, {"url", card.imageUrl}, {"usable", card.usable}});
    return list;
}

void StickerController::RebuildStickerButtons(Cards cards, bool keepOrder) {
    dropNulls(cards);
    if (cards.isEmpty()) log(QStringLiteral("Sticker list empty for packId=%1").arg(_selectedPackId));
    if (!keepOrder) sortByOrder(cards);
    m_stickers = shownCards(cards);
    emit stickersChanged();
}

StickerController::Cards StickerController::UsableFavorites() const {
    Cards usable = _favorites;
    usable.removeIf([](const StickerCard& card) { return !card.usable; });
    return usable;
}

QVariantList StickerController::favorites() const { return shownCards(UsableFavorites()); }

QVariantList StickerController::quickBar() const {
    return favorites().mid(0, StickerLimits::MaxUsableFavorites);
}

void StickerController::ReportFailure(const ApiOutcome& result) {
    if (result.ErrorKind() == ApiErrorKind::Cancelled) return log(QStringLiteral("Request cancelled"));
    if (StickerErrorParser::IsRateLimited(result)) {
        emit OnRateLimited();
        return;
    }
    const bool isAuth = result.ErrorKind() == ApiErrorKind::Auth;
    emit OnError(isAuth ? 0 : StickerErrorParser::GetErrorId(result).value_or(0),
                 StickerErrorParser::ToFa(result));
    if (!isAuth && !result.IsUnanswered()) return;
    m_isUnavailable = true;
    emit changed();
}
