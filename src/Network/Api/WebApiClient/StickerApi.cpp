#include "Network/Api/WebApiClient/StickerApi.h"

#include "Network/Api/WebApiClient/ApiRoutes.h"

using namespace Velk::Model::Sticker;
using host::CancellationToken;
using Velk::Model::Social::MessageDto;
namespace MessageTypes = Velk::Model::Social::MessageTypes;

static bool isMissing(const QString& mode) { return mode.trimmed().isEmpty(); }

static QString modeIsRequired() { return QStringLiteral("mode is required (normal or game)"); }

static SendStickerMessageRequest StickerSendBody(int typeId, int stickerId,
                                                 std::optional<qint64> replyToMessageId) {
    return {.typeId = typeId, .stickerId = stickerId, .replyToMessageId = replyToMessageId};
}

QCoro::Task<ApiResult<List<StickerPackSummary>>>
StickerApi::GetPacksAsync(const QString& mode, const QString& emoji, const CancellationToken& ct) {
    if (isMissing(mode))
        return failed<List<StickerPackSummary>>(ApiErrorKind::Configuration, modeIsRequired());
    return GetAsync<List<StickerPackSummary>>(ApiRoutes::StickerPacks(mode, emoji), {.ct = ct});
}

QCoro::Task<ApiResult<StickerPackDetail>> StickerApi::GetPackAsync(int packId, const QString& mode,
                                                                   const CancellationToken& ct) {
    return GetAsync<StickerPackDetail>(ApiRoutes::StickerPack(packId, mode), {.ct = ct});
}

QCoro::Task<ApiResult<StickerPackPurchaseResult>>
StickerApi::PurchasePackAsync(int packId, std::optional<qint64> expectedPrice,
                              std::optional<quint8> expectedMainUnitId, const CancellationToken& ct) {
    if (expectedPrice.has_value() != expectedMainUnitId.has_value())
        return failed<StickerPackPurchaseResult>(
            ApiErrorKind::Configuration,
            QStringLiteral("expectedPrice and expectedMainUnitId must be sent together"));
    const StickerPackPurchaseRequest body{.expectedPrice = expectedPrice,
                                          .expectedMainUnitId = expectedMainUnitId};
    return PostAsync<StickerPackPurchaseResult>(ApiRoutes::StickerPackPurchase(packId),
                                                expectedPrice ? Body(body) : Body(), {.ct = ct});
}

QCoro::Task<ApiResult<StickerInfo>> StickerApi::GetStickerAsync(int stickerId, const CancellationToken& ct) {
    return GetAsync<StickerInfo>(ApiRoutes::StickerById(stickerId), {.ct = ct});
}

QCoro::Task<ApiResult<List<StickerCategory>>> StickerApi::GetCategoriesAsync(const QString& mode,
                                                                             const CancellationToken& ct) {
    if (isMissing(mode)) return failed<List<StickerCategory>>(ApiErrorKind::Configuration, modeIsRequired());
    return GetAsync<List<StickerCategory>>(ApiRoutes::StickerCategories(mode), {.ct = ct});
}

QCoro::Task<ApiResult<List<StickerCard>>>
StickerApi::GetCategoryStickersAsync(int categoryId, const QString& mode, const CancellationToken& ct) {
    if (isMissing(mode)) return failed<List<StickerCard>>(ApiErrorKind::Configuration, modeIsRequired());
    return GetAsync<List<StickerCard>>(ApiRoutes::StickerCategoryStickers(categoryId, mode), {.ct = ct});
}

QCoro::Task<ApiResult<List<StickerCard>>> StickerApi::GetRecentsAsync(const QString& mode,
                                                                      const CancellationToken& ct) {
    if (isMissing(mode)) return failed<List<StickerCard>>(ApiErrorKind::Configuration, modeIsRequired());
    return GetAsync<List<StickerCard>>(ApiRoutes::StickerRecents(mode), {.ct = ct});
}

QCoro::Task<ApiResult<List<StickerCard>>> StickerApi::GetFavoritesAsync(const QString& mode,
                                                                        const CancellationToken& ct) {
    if (isMissing(mode)) return failed<List<StickerCard>>(ApiErrorKind::Configuration, modeIsRequired());
    return GetAsync<List<StickerCard>>(ApiRoutes::StickerFavorites(mode), {.ct = ct});
}

QCoro::Task<ApiResult<List<StickerCard>>> StickerApi::ReplaceFavoritesAsync(const QString& mode,
                                                                            const List<int>& stickerIds,
                                                                            const CancellationToken& ct) {
    if (isMissing(mode)) return failed<List<StickerCard>>(ApiErrorKind::Configuration, modeIsRequired());
    const StickerFavoritesReplaceRequest body{.mode = mode.trimmed(), .stickerIds = QList<int>(stickerIds)};
    return PutAsync<List<StickerCard>>(ApiRoutes::StickerFavoritesReplace, body, {.ct = ct});
}

QCoro::Task<ApiResult<List<StickerCard>>> StickerApi::RemoveFavoriteAsync(int stickerId, const QString& mode,
                                                                          const CancellationToken& ct) {
    if (isMissing(mode)) return failed<List<StickerCard>>(ApiErrorKind::Configuration, modeIsRequired());
    return DeleteAsync<List<StickerCard>>(ApiRoutes::StickerFavoriteDelete(stickerId, mode), {.ct = ct});
}

QCoro::Task<ApiResult<MessageDto>>
StickerApi::SendConversationStickerAsync(qint64 conversationId, int stickerId,
                                         std::optional<qint64> replyToMessageId,
                                         const CancellationToken& ct) {
    return PostAsync<MessageDto>(ApiRoutes::SocialSendMessage(conversationId),
                                 StickerSendBody(MessageTypes::Sticker, stickerId, replyToMessageId),
                                 {.ct = ct});
}

QCoro::Task<ApiResult<MessageDto>> StickerApi::SendRoomStickerAsync(qint64 roomId, int stickerId,
                                                                    std::optional<qint64> replyToMessageId,
                                                                    const CancellationToken& ct) {
    return PostAsync<MessageDto>(ApiRoutes::RoomSendMessage(roomId),
                                 StickerSendBody(MessageTypes::StickerGame, stickerId, replyToMessageId),
                                 {.ct = ct});
}

QCoro::Task<ApiResult<MessageDto>> StickerApi::SendRoomTextAsync(qint64 roomId, const QString& body,
                                                                 std::optional<qint64> replyToMessageId,
                                                                 const CancellationToken& ct) {
    const SendStickerMessageRequest message{
        .typeId = MessageTypes::Text, .body = body, .replyToMessageId = replyToMessageId};
    return PostAsync<MessageDto>(ApiRoutes::RoomSendMessage(roomId), message, {.ct = ct});
}
