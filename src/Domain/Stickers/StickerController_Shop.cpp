/*
 * Changes the user's favourites and buys packs, one change at a time: a second one is refused
 * while _mutationInFlight is set. Each operation notes the mode, owner or load number before it
 * waits and compares it afterwards, so that a late answer does not land in a sheet that has moved
 * on. Adding and moving a favourite first make sure the list is known, then send it whole through
 * ReplaceFavoritesAsync. A purchase also makes the other sheets forget their catalogs and reloads
 * this one.
 */
#include "Core/App/VelkManager.h"
#include "Domain/Stickers/StickerController.h"
#include "Domain/Stickers/StickerErrorParser.h"
#include "Host/Scene/Scenes.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/VelkApi.h"

#include <QSet>

// Favourites and packs of the sticker sheet

using namespace Velk::Model::Sticker;

// A true result obliges the caller to release the flag after its wait, through endMutation or, as
// in PurchasePackAsync, by hand. A false result has changed nothing.
bool StickerController::beginMutation() {
    if (!_api || _mutationInFlight) return false;
    _mutationInFlight = true;
    setBusy(true);
    return true;
}

void StickerController::endMutation() {
    _mutationInFlight = false;
    m_actingPackId = 0;
    setBusy(false);
}

// Favourites

List<int> StickerController::favoriteIds() const {
    List<int> ids;
    // Ids below 1 are left out because ReplaceFavoritesAsync refuses a whole list over one of
    // them.
    for (const StickerCard& card : _favorites)
        if (card.id > 0) ids.append(card.id);
    return ids;
}

// The caller passes the value m_favoritesChange had before its request and has checked that the
// answer succeeded. If a read starts at 4 and a removal raises the counter to 5, the read may
// predate the removal and is dropped.
void StickerController::ApplyFavorites(const ApiResult<Cards>& answer, int change) {
    if (change != m_favoritesChange) return;
    _favorites = answer.Value();
    m_favoritesOf = m_mode;
}

// Adding and moving send the complete list, so starting from an unknown one would wipe favourites
// on the server. m_favoritesOf names the mode whose list is held and is empty while that list is
// in doubt. Callers check _api first.
QCoro::Task<bool> StickerController::knowFavorites() {
    if (m_favoritesOf == m_mode) co_return true;
    const QString mode = m_mode;
    const int owner = m_owner, change = m_favoritesChange;
    const auto answer = co_await whileAlive(this, _api->GetFavoritesAsync(mode));
    if (!isShown() || mode != m_mode || owner != m_owner) co_return false;
    if (!answer.IsSuccess()) {
        ReportFailure(answer);
        co_return false;
    }
    ApplyFavorites(answer, change);
    emit OnFavoritesChanged();
    // Not simply true, as ApplyFavorites may have dropped the answer.
    co_return m_favoritesOf == m_mode;
}

bool StickerController::endFavoritesChange(const ApiOutcome& answer, const QString& mode, int owner) {
    if (!isShown()) return false;
    // Released before the mode and owner are compared, so that a sheet which switched during the
    // wait does not stay busy.
    endMutation();
    if (mode != m_mode || owner != m_owner) return false;
    if (!answer.IsSuccess()) ReportFailure(answer);
    return answer.IsSuccess();
}

QCoro::Task<bool> StickerController::ReplaceFavoritesAsync(List<int> stickerIds) {
    if (!_api || _mutationInFlight) co_return false;
    // Duplicates show as a smaller set: 7, 7, 9 gives two different ids for three entries and is
    // refused. An empty list passes and clears the favourites.
    const QSet<int> different(stickerIds.begin(), stickerIds.end());
    if (stickerIds.size() > StickerLimits::MaxFavoriteIds || different.size() != stickerIds.size() ||
        std::ranges::any_of(stickerIds, [](int id) { return id < 1; })) {
        emit OnError(StickerErrorCodes::FavoritesInvalid,
                     StickerErrorParser::ToFa(StickerErrorCodes::FavoritesInvalid));
        co_return false;
    }
    // The result can be ignored: both of its conditions were checked above and nothing has waited
    // since.
    beginMutation();
    const QString mode = m_mode;
    const int owner = m_owner;
    // Makes ApplyFavorites drop any read that is still under way.
    ++m_favoritesChange;
    m_favoritesOf.clear(); // whatever becomes of the answer
    const auto answer = co_await whileAlive(this, _api->ReplaceFavoritesAsync(mode, stickerIds));
    if (!endFavoritesChange(answer, mode, owner)) co_return false;
    _favorites = answer.Value();
    m_favoritesOf = mode;
    SaveCatalog();
    emit OnFavoritesChanged();
    co_return true;
}

QCoro::Task<bool> StickerController::AddFavoriteAsync(int stickerId) {
    List<int> ids = favoriteIds();
    if (stickerId < 1) co_return false;
    if (ids.contains(stickerId)) co_return true;
    if (!_api || _mutationInFlight) co_return false;
    if (!co_await knowFavorites()) co_return false;
    // Read again, because knowFavorites may have replaced the list during its wait.
    ids = favoriteIds();
    if (ids.contains(stickerId)) co_return true;
    ids.append(stickerId); // one too many is refused there
    co_return co_await ReplaceFavoritesAsync(ids);
}

QCoro::Task<bool> StickerController::MoveFavoriteAsync(int stickerId, int toIndex) {
    if (!_api || _mutationInFlight) co_return false;
    if (!co_await knowFavorites()) co_return false;
    List<int> ids = favoriteIds();
    if (!ids.removeOne(stickerId)) co_return false;
    // The index counts in the list without the sticker. Moving 3 to index 2 in 3, 5, 8 leaves 5, 8
    // and then gives 5, 8, 3; an index of 9 is also taken as the end, and a negative one as the
    // start.
    ids.insert(std::clamp<qsizetype>(toIndex, 0, ids.size()), stickerId);
    co_return co_await ReplaceFavoritesAsync(ids);
}

// Needs no known list, since the request names only the one sticker. On failure m_favoritesOf
// stays empty, so the next add or move reads the list again.
QCoro::Task<bool> StickerController::RemoveFavoriteAsync(int stickerId) {
    if (stickerId < 1 || !beginMutation()) co_return false;
    const QString mode = m_mode, known = std::exchange(m_favoritesOf, QString());
    const int owner = m_owner;
    ++m_favoritesChange;
    const auto answer = co_await whileAlive(this, _api->RemoveFavoriteAsync(stickerId, mode));
    if (!endFavoritesChange(answer, mode, owner)) co_return false;
    // The server may confirm without sending a list. The sticker is then taken out of the held
    // one, which is as reliable as it was before, hence the old m_favoritesOf.
    if (answer.Value().isNull()) {
        _favorites.removeIf([stickerId](const StickerCard& card) { return card.id == stickerId; });
        m_favoritesOf = known;
    } else {
        _favorites = answer.Value();
        m_favoritesOf = mode;
    }
    SaveCatalog();
    emit OnFavoritesChanged();
    co_return true;
}

void StickerController::toggleFavorite(int stickerId) {
    host::detach(favoriteIds().contains(stickerId) ? RemoveFavoriteAsync(stickerId)
                                                   : AddFavoriteAsync(stickerId),
                 QStringLiteral("favourite sticker"));
}

// Packs

QVariantMap StickerController::offer() const {
    const StickerPackSummary* pack = FindPack(_selectedPackId);
    // Price and unit are dereferenced below on the strength of CanPurchase().
    if (!pack || !pack->CanPurchase()) return {};
    return {
        {"id", pack->id}, {"name", pack->name}, {"price", *pack->price}, {"unit", int(*pack->mainUnitId)}};
}

QCoro::Task<> StickerController::PurchasePackAsync(int packId) {
    const StickerPackSummary* found = FindPack(packId);
    // beginMutation comes last because it sets the flag, which an early return after it would
    // leave set.
    if (m_isBusy || !found || !found->CanPurchase() || !beginMutation()) co_return;
    // A copy, since the waits below may replace the packs that found points into. Its price and
    // unit go with the request, so the purchase is made at the listed price.
    const StickerPackSummary listed = *found;
    m_actingPackId = packId;
    const auto answer =
        co_await whileAlive(this, _api->PurchasePackAsync(packId, listed.price, listed.mainUnitId));
    const bool isRefused = answer.HttpStatus() >= 400; // without an answer it may be paid for all the same
    // Done before the isShown() check: the other sheets are out of date even if this one has been
    // closed.
    if (!isRefused) tellOwnershipChanged();
    if (answer.IsSuccess() && answer.Value() && !answer.Value()->alreadyOwned)
        co_await RefreshMainUnitsAsync();
    if (!isShown()) {
        if (!isRefused) forgetCatalog();
        co_return;
    }
    _mutationInFlight = false; // what follows may take as long as the next purchase
    m_actingPackId = 0;
    if (answer.IsSuccess()) {
        // Both caches may still hold the pack as locked.
        _packCache.clear();
        _categoryCache.clear();
        // Should the load fail or be overtaken, the file still has the pack as locked: it is refreshed then
        m_hasLoaded = _catalogRefreshStarted = false;
        co_await LoadAsync(true);
        // The old pointer may not have survived the load. If the pack is no longer listed, the
        // copy from before the purchase is announced.
        found = FindPack(packId);
        emit OnPurchased(found ? *found : listed, answer.Value());
    } else if (StickerErrorParser::IsPriceChanged(answer)) {
        emit OnError(StickerErrorCodes::PriceChanged,
                     StickerErrorParser::ToFa(StickerErrorCodes::PriceChanged));
        const auto fresh = co_await LoadPackAsync(packId);
        // Only price and unit are carried over to the listed pack, looked up after the wait
        // because the list may have changed.
        const auto shown = std::ranges::find(_packs, packId, [](const auto& pack) { return pack.id; });
        if (fresh && shown != _packs.end()) {
            shown->price = fresh->price;
            shown->mainUnitId = fresh->mainUnitId;
        }
        emit OnPriceChanged(fresh);
    } else {
        if (!isRefused) {
            ++m_load;                                     // what is on its way may be from before
            m_hasLoaded = _catalogRefreshStarted = false; // the next opening finds out
        }
        ReportFailure(answer);
    }
    // Another change may have begun during the waits above, and the busy state is then its to end.
    if (isShown() && !_mutationInFlight) setBusy(false);
}

void StickerController::tellOwnershipChanged() {
    for (StickerController* sheet : host::Scenes::instance()->findAll<StickerController>(true))
        if (sheet != this) sheet->forgetCatalog();
}

QCoro::Task<> StickerController::RefreshMainUnitsAsync() {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->velkApi || !root->userData || !root->userData->user) co_return;
    const auto user = root->userData->user;
    const auto units = co_await whileAlive(this, root->velkApi->GetUserMainUnits(user->Id));
    // The user may have changed during the wait, and one user's balance must not be stored for
    // another.
    if (!units.isNull() && root->userData->user == user) root->userData->userMainUnit = units;
}

QCoro::Task<std::optional<StickerPackDetail>>
StickerController::LoadPackAsync(int packId, std::optional<QString> packMode) {
    if (!_api || packId < 1) co_return std::nullopt;
    setBusy(true);
    const int load = m_load;
    const QString wanted = packMode ? packMode->trimmed() : m_mode;
    const auto answer = co_await whileAlive(this, _api->GetPackAsync(packId, wanted));
    if (!isShown()) co_return std::nullopt;
    // The busy state belongs to a running change, such as a purchase, and is left for it to end.
    if (!_mutationInFlight) setBusy(false);
    // An overtaken load ends quietly, without an error and without touching _selectedPack.
    if (load != m_load) co_return std::nullopt;
    if (!answer.IsSuccess() || !answer.Value()) {
        ReportFailure(answer);
        co_return std::nullopt;
    }
    _selectedPack = *answer.Value();
    emit OnPackLoaded(*_selectedPack);
    co_return _selectedPack;
}

QCoro::Task<std::optional<StickerInfo>> StickerController::GetStickerInfoAsync(int stickerId) {
    if (!_api || stickerId < 1) co_return std::nullopt;
    m_actingStickerId = stickerId;
    const auto answer = co_await whileAlive(this, _api->GetStickerAsync(stickerId));
    if (!isShown()) co_return std::nullopt;
    m_actingStickerId = 0;
    if (answer.IsSuccess() && answer.Value()) {
        emit OnStickerInfo(*answer.Value());
        co_return std::optional<StickerInfo>(*answer.Value());
    }
    // A sticker that no longer exists gets its own signal in place of an error.
    if (StickerErrorParser::IsNotFound(answer))
        emit OnStickerWithdrawn(stickerId);
    else
        ReportFailure(answer);
    co_return std::nullopt;
}
