#include "Core/App/VelkManager.h"
#include "Domain/Chat/StickerController.h"
#include "Domain/Chat/StickerErrorParser.h"
#include "Domain/Chat/StickerSendGate.h"
#include "Host/Tasks/Detach.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/VelkApi.h"
#include "UI/Pages/Wanted.h"

#include <QSet>

// Favourites, packs and direct sends of the sticker sheet

using namespace Velk::Model::Sticker;

bool StickerController::beginMutation() {
    if (!_api || _mutationInFlight) return false;
    _mutationInFlight = true;
    setBusy(true);
    return true;
}

void StickerController::endMutation() {
    _mutationInFlight = false;
    setBusy(false);
}

// Favourites

List<int> StickerController::favoriteIds() const {
    List<int> ids;
    for (const StickerCard& card : _favorites)
        if (card.id > 0) ids.append(card.id);
    return ids;
}

QCoro::Task<bool> StickerController::ReplaceFavoritesAsync(List<int> stickerIds) {
    if (!_api || _mutationInFlight) co_return false;
    const QSet<int> different(stickerIds.begin(), stickerIds.end());
    if (stickerIds.size() > StickerLimits::MaxFavoriteIds || different.size() != stickerIds.size() ||
        std::ranges::any_of(stickerIds, [](int id) { return id < 1; })) {
        emit OnError(StickerErrorCodes::FavoritesInvalid,
                     StickerErrorParser::ToFa(StickerErrorCodes::FavoritesInvalid));
        co_return false;
    }
    beginMutation();
    const int load = m_load;
    const auto answer = co_await whileAlive(this, _api->ReplaceFavoritesAsync(m_mode, stickerIds));
    if (!isCurrent(load)) {
        if (isShown()) endMutation();
        co_return false;
    }
    endMutation();
    if (!answer.IsSuccess()) {
        ReportFailure(answer);
        co_return false;
    }
    _favorites = answer.Value();
    SaveCatalog();
    emit OnFavoritesChanged();
    co_return true;
}

QCoro::Task<bool> StickerController::AddFavoriteAsync(int stickerId) {
    List<int> ids = favoriteIds();
    if (stickerId < 1) co_return false;
    if (ids.contains(stickerId)) co_return true;
    ids.append(stickerId); // one too many is refused there
    co_return co_await ReplaceFavoritesAsync(ids);
}

QCoro::Task<bool> StickerController::MoveFavoriteAsync(int stickerId, int toIndex) {
    List<int> ids = favoriteIds();
    if (!ids.removeOne(stickerId)) co_return false;
    ids.insert(std::clamp<qsizetype>(toIndex, 0, ids.size()), stickerId);
    co_return co_await ReplaceFavoritesAsync(ids);
}

QCoro::Task<bool> StickerController::RemoveFavoriteAsync(int stickerId) {
    if (stickerId < 1 || !beginMutation()) co_return false;
    const int load = m_load;
    const auto answer = co_await whileAlive(this, _api->RemoveFavoriteAsync(stickerId, m_mode));
    if (!isCurrent(load)) {
        if (isShown()) endMutation();
        co_return false;
    }
    endMutation();
    if (!answer.IsSuccess()) {
        ReportFailure(answer);
        co_return false;
    }
    if (answer.Value().isNull())
        _favorites.removeIf([stickerId](const StickerCard& card) { return card.id == stickerId; });
    else
        _favorites = answer.Value();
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
    if (!pack || !pack->CanPurchase()) return {};
    return {
        {"id", pack->id}, {"name", pack->name}, {"price", *pack->price}, {"unit", int(*pack->mainUnitId)}};
}

QCoro::Task<> StickerController::PurchasePackAsync(int packId) {
    const StickerPackSummary* listed = FindPack(packId);
    if (m_isBusy || !listed || !listed->CanPurchase() || !beginMutation()) co_return;
    const int load = m_load;
    const auto answer =
        co_await whileAlive(this, _api->PurchasePackAsync(packId, listed->price, listed->mainUnitId));
    if (!isCurrent(load)) {
        if (isShown()) endMutation();
        co_return;
    }
    if (answer.IsSuccess()) {
        if (answer.Value() && !answer.Value()->alreadyOwned) co_await RefreshMainUnitsAsync();
        // What can be sent has changed everywhere
        _mutationInFlight = false;
        _packCache.clear();
        _categoryCache.clear();
        m_hasLoaded = false;
        co_await LoadAsync(true);
        emit OnPurchased(packId);
    } else if (StickerErrorParser::IsPriceChanged(answer)) {
        emit OnError(StickerErrorCodes::PriceChanged,
                     StickerErrorParser::ToFa(StickerErrorCodes::PriceChanged));
        _mutationInFlight = false;
        const auto fresh = co_await LoadPackAsync(packId, m_mode);
        const auto shown = std::ranges::find(_packs, packId, [](const auto& pack) { return pack.id; });
        if (fresh && shown != _packs.end()) {
            shown->price = fresh->price;
            shown->mainUnitId = fresh->mainUnitId;
        }
        emit OnPriceChanged(packId);
    } else {
        ReportFailure(answer);
    }
    if (isShown()) endMutation();
}

QCoro::Task<> StickerController::RefreshMainUnitsAsync() {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->velkApi || !root->userData || !root->userData->user) co_return;
    const auto user = root->userData->user;
    const auto units = co_await whileAlive(this, root->velkApi->GetUserMainUnits(user->Id));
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
    if (!_mutationInFlight) setBusy(false);
    if (load != m_load) co_return std::nullopt;
    if (!answer.IsSuccess() || !answer.Value()) {
        ReportFailure(answer);
        co_return std::nullopt;
    }
    SelectedPack = *answer.Value();
    emit OnPackLoaded(packId);
    co_return SelectedPack;
}

QCoro::Task<std::optional<StickerInfo>> StickerController::GetStickerInfoAsync(int stickerId) {
    if (!_api || stickerId < 1) co_return std::nullopt;
    const auto answer = co_await whileAlive(this, _api->GetStickerAsync(stickerId));
    if (!isShown()) co_return std::nullopt;
    if (answer.IsSuccess() && answer.Value()) {
        emit OnStickerInfo(stickerId);
        co_return std::optional<StickerInfo>(*answer.Value());
    }
    if (StickerErrorParser::IsNotFound(answer))
        emit OnStickerWithdrawn(stickerId);
    else
        ReportFailure(answer);
    co_return std::nullopt;
}

// Direct sends

QCoro::Task<std::optional<StickerController::MessageDto>>
StickerController::SendConversationStickerAsync(qint64 conversationId, int stickerId,
                                                std::optional<qint64> replyToMessageId) {
    if (conversationId < 1) {
        emit OnError(StickerErrorCodes::InvalidRequest,
                     StickerErrorParser::ToFa(StickerErrorCodes::InvalidRequest));
        co_return std::nullopt;
    }
    const std::function<QCoro::Task<ApiResult<MessageDto>>()> send = [=, api = _api] {
        return api->SendConversationStickerAsync(conversationId, stickerId, replyToMessageId);
    };
    co_return co_await SendAsync(stickerId, send);
}

QCoro::Task<std::optional<StickerController::MessageDto>>
StickerController::SendRoomStickerAsync(qint64 roomId, int stickerId,
                                        std::optional<qint64> replyToMessageId) {
    if (roomId < 1) {
        emit OnError(StickerErrorCodes::InvalidRequest,
                     StickerErrorParser::ToFa(StickerErrorCodes::InvalidRequest));
        co_return std::nullopt;
    }
    const std::function<QCoro::Task<ApiResult<MessageDto>>()> send = [=, api = _api] {
        return api->SendRoomStickerAsync(roomId, stickerId, replyToMessageId);
    };
    co_return co_await SendAsync(stickerId, send);
}

QCoro::Task<std::optional<StickerController::MessageDto>>
StickerController::SendAsync(int stickerId, std::function<QCoro::Task<ApiResult<MessageDto>>()> call) {
    if (!_api || stickerId < 1) co_return std::nullopt;
    if (const StickerCard* card = FindCard(stickerId); card && !card->usable) {
        emit OnError(StickerErrorCodes::StickerUnavailable,
                     StickerErrorParser::ToFa(StickerErrorCodes::StickerUnavailable));
        co_return std::nullopt;
    }
    if (!StickerSendGate::TryConsume()) {
        emit OnRateLimited();
        co_return std::nullopt;
    }
    const auto answer = co_await whileAlive(this, call());
    if (!isShown()) co_return std::nullopt;
    if (!answer.IsSuccess() || !answer.Value()) {
        ReportFailure(answer);
        co_return std::nullopt;
    }
    RememberRecent(stickerId);
    emit OnStickerSent(answer.Value()->Id);
    co_return std::optional<MessageDto>(*answer.Value());
}
