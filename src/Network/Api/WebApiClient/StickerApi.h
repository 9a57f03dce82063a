#pragma once

#include "Core/Records/Model/Social.h"
#include "Core/Records/Model/Sticker.h"
#include "Network/Api/WebApi/WebApiBase.h"

//! The sticker catalogue, and messages with stickers. `mode` is one of StickerMode; an operation that needs
//! one fails without a request when it is blank.
class StickerApi : public WebApiBase {
    using Ct = host::CancellationToken;

public:
    using MessageDto = Velk::Model::Social::MessageDto;
    using StickerCard = Velk::Model::Sticker::StickerCard;
    using StickerCategory = Velk::Model::Sticker::StickerCategory;
    using StickerInfo = Velk::Model::Sticker::StickerInfo;
    using StickerPackDetail = Velk::Model::Sticker::StickerPackDetail;
    using StickerPackPurchaseResult = Velk::Model::Sticker::StickerPackPurchaseResult;
    using StickerPackSummary = Velk::Model::Sticker::StickerPackSummary;

    explicit StickerApi(ApiContext app) : WebApiBase(std::move(app)) {}

    Result<List<StickerPackSummary>> GetPacksAsync(const QString& mode, const QString& emoji = {},
                                                   const Ct& ct = {});
    Result<StickerPackDetail> GetPackAsync(int packId, const QString& mode = {}, const Ct& ct = {});
    //! The price that the user was shown is given whole or not at all; the server refuses a changed one.
    Result<StickerPackPurchaseResult> PurchasePackAsync(int packId, std::optional<qint64> expectedPrice = {},
                                                        std::optional<quint8> expectedMainUnitId = {},
                                                        const Ct& ct = {});
    Result<StickerInfo> GetStickerAsync(int stickerId, const Ct& ct = {});
    Result<List<StickerCategory>> GetCategoriesAsync(const QString& mode, const Ct& ct = {});
    Result<List<StickerCard>> GetCategoryStickersAsync(int categoryId, const QString& mode,
                                                       const Ct& ct = {});
    Result<List<StickerCard>> GetRecentsAsync(const QString& mode, const Ct& ct = {});

    // The last two give the favourites as the server now holds them
    Result<List<StickerCard>> GetFavoritesAsync(const QString& mode, const Ct& ct = {});
    Result<List<StickerCard>> ReplaceFavoritesAsync(const QString& mode, const List<int>& stickerIds,
                                                    const Ct& ct = {});
    Result<List<StickerCard>> RemoveFavoriteAsync(int stickerId, const QString& mode, const Ct& ct = {});

    // Each gives the stored message
    Result<MessageDto> SendConversationStickerAsync(qint64 conversationId, int stickerId,
                                                    std::optional<qint64> replyToMessageId = {},
                                                    const Ct& ct = {});
    Result<MessageDto> SendRoomStickerAsync(qint64 roomId, int stickerId,
                                            std::optional<qint64> replyToMessageId = {}, const Ct& ct = {});
    Result<MessageDto> SendRoomTextAsync(qint64 roomId, const QString& body,
                                         std::optional<qint64> replyToMessageId = {}, const Ct& ct = {});
};
