#pragma once

#include "Core/Records/Model/Sticker.h"
#include "platform/Economy/Wallet.h"
#include "platform/Server/RateLimit.h"

namespace platform {

struct OwnedPack {
    Q_GADGET
    FIELD(int, userId) = 0;
    FIELD(int, packId) = 0;
};

//! The stickers that a user likes or used last, for one mode.
struct StickerShelf {
    Q_GADGET
    FIELD(int, userId) = 0;
    FIELD(QString, mode);
    FIELD(QList<int>, recents); //!< newest first
    FIELD(QList<int>, favorites);
};

struct StickersState {
    Q_GADGET
    FIELD(QList<OwnedPack>, owned);
    FIELD(QList<StickerShelf>, shelves);
};

//! The sticker catalogue, who owns which pack, and which stickers they may send.
class Stickers {
public:
    Stickers(Server& server, Wallet& wallet);

    //! The sticker of a new message; remembers its use. Refuses one that the user may not send in this mode,
    //! and too many in a short time.
    Velk::Model::Sticker::StickerMessagePayload send(int user, int stickerId, const QString& mode);
    //! Counts a sticker that is sent in any way; refuses too many in a short time.
    void countSend(int user);

private:
    using StickerCard = Velk::Model::Sticker::StickerCard;

    QList<Velk::Model::Sticker::StickerPackSummary> getPacks(const Call& call) const;
    Velk::Model::Sticker::StickerPackDetail getPack(const Call& call) const;
    Velk::Model::Sticker::StickerPackPurchaseResult
    buyPack(const Call& call, const std::optional<Velk::Model::Sticker::StickerPackPurchaseRequest>& body);
    Velk::Model::Sticker::StickerInfo getSticker(const Call& call) const;
    QList<Velk::Model::Sticker::StickerCategory> getCategories(const Call& call) const;
    QList<StickerCard> getOfCategory(const Call& call) const;
    QList<StickerCard> getRecents(const Call& call);
    QList<StickerCard> getFavorites(const Call& call);
    QList<StickerCard> replaceFavorites(const Call& call,
                                        const Velk::Model::Sticker::StickerFavoritesReplaceRequest& body);
    QList<StickerCard> removeFavorite(const Call& call);

    bool owns(int user, int packId) const;
    StickerShelf& shelf(int user, const QString& mode);
    StickerCard card(int user, int stickerId, const QString& mode) const;
    QList<StickerCard> cards(int user, const QList<int>& ids, const QString& mode) const;

    Server& m_server;
    Wallet& m_wallet;
    StickersState m_state;
    RateLimit m_sends{{Velk::Model::Sticker::StickerLimits::MaxSendsPer10Seconds, 10}};
};

} // namespace platform
