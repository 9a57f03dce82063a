#include "platform/Chat/Stickers.h"

#include "platform/Pictures/Paths.h"

using namespace Qt::StringLiterals;

namespace platform {

using namespace Velk::Model::Sticker;

namespace {
struct Pack {
    int id;
    QString name;
    std::optional<qint64> price;
    std::optional<quint8> unit;
};

struct Sticker {
    int id;
    int pack;
    int category;
    QString art;
    QList<QString> emojis;
    QLatin1StringView usage;
};

struct Category {
    int id;
    QString name;
    QString art;
};
} // namespace

static const QList<Pack>& packs() {
    static const QList<Pack> list = {
        {1, u"خوش‌خنده"_s, {}, {}},
        {2, u"حال و روز"_s, 1500, StickerMainUnits::Coin},
        {3, u"قهوه‌خانه"_s, 60, StickerMainUnits::Gem},
        {4, u"خانواده‌ی چای‌خانه"_s, 250, StickerMainUnits::Gem},
        {5, u"جنگل شاد"_s, 3000, StickerMainUnits::Coin},
    };
    return list;
}

static const QList<Sticker>& stickers() {
    static const QList<Sticker> list = {
        {101, 1, 1, u"laugh"_s, {u"😂"_s, u"😄"_s}, StickerUsage::Both},
        {102, 1, 1, u"party"_s, {u"🎉"_s}, StickerUsage::Both},
        {103, 1, 2, u"love"_s, {u"😍"_s, u"❤️"_s}, StickerUsage::Both},
        {104, 1, 2, u"clap"_s, {u"👏"_s}, StickerUsage::Both},
        {105, 1, 1, u"cool"_s, {u"😎"_s}, StickerUsage::Both},
        {106, 1, 3, u"wow"_s, {u"😮"_s}, StickerUsage::Both},
        {201, 2, 4, u"cry"_s, {u"😭"_s}, StickerUsage::Both},
        {202, 2, 4, u"angry"_s, {u"😡"_s}, StickerUsage::Both},
        {203, 2, 3, u"think"_s, {u"🤔"_s}, StickerUsage::Both},
        {204, 2, 4, u"sleep"_s, {u"😴"_s}, StickerUsage::Normal},
        {301, 3, 2, u"tea"_s, {u"☕"_s}, StickerUsage::Normal},
        {302, 3, 3, u"hurry"_s, {u"⏰"_s}, StickerUsage::Game},
        {401, 4, 1, u"teahouse-laugh"_s, {u"😂"_s}, StickerUsage::Both},
        {402, 4, 2, u"teahouse-love"_s, {u"😍"_s}, StickerUsage::Both},
        {403, 4, 1, u"teahouse-cheers"_s, {u"🥂"_s}, StickerUsage::Both},
        {404, 4, 4, u"teahouse-cry"_s, {u"😭"_s}, StickerUsage::Both},
        {405, 4, 4, u"teahouse-angry"_s, {u"😡"_s}, StickerUsage::Both},
        {406, 4, 1, u"teahouse-cool"_s, {u"😎"_s}, StickerUsage::Both},
        {407, 4, 3, u"teahouse-wow"_s, {u"😮"_s}, StickerUsage::Both},
        {408, 4, 1, u"teahouse-smile"_s, {u"🙂"_s}, StickerUsage::Both},
        {409, 4, 3, u"teahouse-think"_s, {u"🤔"_s}, StickerUsage::Both},
        {410, 4, 4, u"teahouse-sleep"_s, {u"😴"_s}, StickerUsage::Both},
        {411, 4, 4, u"teahouse-worry"_s, {u"😟"_s}, StickerUsage::Both},
        {412, 4, 1, u"teahouse-party"_s, {u"🎉"_s}, StickerUsage::Both},
        {501, 5, 1, u"animal-lion"_s, {u"🦁"_s}, StickerUsage::Both},
        {502, 5, 1, u"animal-fox"_s, {u"🦊"_s}, StickerUsage::Both},
        {503, 5, 1, u"animal-elephant"_s, {u"🐘"_s}, StickerUsage::Both},
        {504, 5, 2, u"animal-gazelle"_s, {u"🦌"_s}, StickerUsage::Both},
        {505, 5, 3, u"animal-goldfish"_s, {u"🐟"_s}, StickerUsage::Both},
        {506, 5, 3, u"animal-ibex"_s, {u"🐐"_s}, StickerUsage::Both},
        {507, 5, 2, u"animal-nightingale"_s, {u"🐦"_s}, StickerUsage::Both},
        {508, 5, 3, u"animal-owl"_s, {u"🦉"_s}, StickerUsage::Both},
        {509, 5, 2, u"animal-peacock"_s, {u"🦚"_s}, StickerUsage::Both},
        {510, 5, 2, u"animal-rabbit"_s, {u"🐰"_s}, StickerUsage::Both},
        {511, 5, 4, u"animal-rooster"_s, {u"🐓"_s}, StickerUsage::Both},
        {512, 5, 4, u"animal-turtle"_s, {u"🐢"_s}, StickerUsage::Both},
    };
    return list;
}

static const QList<Category>& stickerCategories() {
    static const QList<Category> list = {
        {1, u"شاد"_s, u"party"_s},
        {2, u"مهربان"_s, u"love"_s},
        {3, u"متعجب"_s, u"wow"_s},
        {4, u"ناراحت"_s, u"angry"_s},
    };
    return list;
}

template <class Row>
static const Row* find(const QList<Row>& rows, qint64 id) {
    const auto found = std::find_if(rows.begin(), rows.end(), [&](const Row& row) { return row.id == id; });
    return found == rows.end() ? nullptr : &*found;
}

static const Pack& packWithId(qint64 id) {
    if (const Pack* pack = find(packs(), id)) return *pack;
    throw Refusal{404, StickerErrorCodes::NotFound, u"این استیکر یا بسته پیدا نشد."_s};
}

static const Sticker& stickerWithId(qint64 id) {
    if (const Sticker* sticker = find(stickers(), id)) return *sticker;
    throw Refusal{404, StickerErrorCodes::NotFound, u"این استیکر یا بسته پیدا نشد."_s};
}

static QString picture(const QString& art) { return picturePath(u"stickers/"_s + art); }

static bool fits(const Sticker& sticker, const QString& mode) {
    return sticker.usage == StickerUsage::Both || mode == sticker.usage;
}

static QString checkedMode(const QString& mode) {
    if (mode == StickerMode::Normal || mode == StickerMode::Game) return mode;
    throw Refusal{400, StickerErrorCodes::InvalidRequest, u"درخواست نامعتبر است."_s};
}

static QString modeOf(const Call& call) { return checkedMode(call.text(u"mode"_s)); }

Stickers::Stickers(Server& server, Wallet& wallet) : m_server(server), m_wallet(wallet) {
    server.store.keep(u"stickers"_s, m_state);
    const QString packRoutes = u"/api/v2/sticker-packs"_s, routes = u"/api/v2/stickers"_s;
    server.routes.setBadRequestCode(u"/api/v2/sticker"_s, StickerErrorCodes::InvalidRequest);
    server.routes.get(packRoutes, this, &Stickers::getPacks);
    server.routes.get(packRoutes + u"/{id}"_s, this, &Stickers::getPack);
    server.routes.post(packRoutes + u"/{id}/purchase"_s, this, &Stickers::buyPack);
    server.routes.get(routes + u"/{id}"_s, this, &Stickers::getSticker);
    server.routes.get(routes + u"/me/recents"_s, this, &Stickers::getRecents);
    server.routes.get(routes + u"/me/favorites"_s, this, &Stickers::getFavorites);
    server.routes.put(routes + u"/me/favorites"_s, this, &Stickers::replaceFavorites);
    server.routes.remove(routes + u"/me/favorites/{id}"_s, this, &Stickers::removeFavorite);
    server.routes.get(u"/api/v2/sticker-categories"_s, this, &Stickers::getCategories);
    server.routes.get(u"/api/v2/sticker-categories/{id}/stickers"_s, this, &Stickers::getOfCategory);
}

bool Stickers::owns(int user, int packId) const {
    return !packWithId(packId).price ||
           std::any_of(m_state.owned.begin(), m_state.owned.end(), [&](const OwnedPack& owned) {
               return owned.userId == user && owned.packId == packId;
           });
}

StickerShelf& Stickers::shelf(int user, const QString& mode) {
    for (StickerShelf& shelf : m_state.shelves)
        if (shelf.userId == user && shelf.mode == mode) return shelf;
    m_state.shelves.append({.userId = user, .mode = mode});
    return m_state.shelves.last();
}

StickerCard Stickers::card(int user, int stickerId, const QString& mode) const {
    const Sticker& sticker = stickerWithId(stickerId);
    StickerCard card{.id = sticker.id, .stickerPackId = sticker.pack, .categoryId = sticker.category};
    card.imageUrl = picture(sticker.art);
    card.displayOrder = sticker.id % 100;
    card.emojis = sticker.emojis;
    card.usage = sticker.usage;
    card.active = true;
    card.usable = owns(user, sticker.pack) && (mode.isEmpty() || fits(sticker, mode));
    return card;
}

QList<StickerCard> Stickers::cards(int user, const QList<int>& ids, const QString& mode) const {
    QList<StickerCard> list;
    for (const int id : ids)
        list.append(card(user, id, mode));
    return list;
}

QList<StickerPackSummary> Stickers::getPacks(const Call& call) const {
    const QString mode = modeOf(call), emoji = call.text(u"emoji"_s).trimmed();
    QList<StickerPackSummary> list;
    for (const Pack& pack : packs()) {
        StickerPackSummary summary{.id = pack.id, .name = pack.name};
        for (const Sticker& sticker : stickers()) {
            if (sticker.pack != pack.id || !fits(sticker, mode)) continue;
            if (!emoji.isEmpty() && !sticker.emojis.contains(emoji)) continue;
            if (!summary.stickerCount++) summary.imageUrl = picture(sticker.art);
        }
        if (!summary.stickerCount) continue;
        summary.displayOrder = pack.id;
        summary.owned = owns(call.user, pack.id);
        summary.price = pack.price;
        summary.mainUnitId = pack.unit;
        list.append(summary);
    }
    return list;
}

StickerPackDetail Stickers::getPack(const Call& call) const {
    const Pack& pack = packWithId(call.id());
    const QString mode = call.text(u"mode"_s).isEmpty() ? QString() : modeOf(call);
    StickerPackDetail detail{.id = pack.id, .name = pack.name, .displayOrder = pack.id, .active = true};
    detail.owned = owns(call.user, pack.id);
    detail.price = pack.price;
    detail.mainUnitId = pack.unit;
    for (const Sticker& sticker : stickers())
        if (sticker.pack == pack.id && (mode.isEmpty() || fits(sticker, mode)))
            detail.stickers.append(card(call.user, sticker.id, mode));
    if (!detail.stickers.isEmpty()) detail.imageUrl = detail.stickers.first().imageUrl;
    return detail;
}

StickerPackPurchaseResult Stickers::buyPack(const Call& call,
                                            const std::optional<StickerPackPurchaseRequest>& body) {
    using namespace StickerErrorCodes;
    const Pack& pack = packWithId(call.id());
    if (!pack.price) throw Refusal{400, FreePack, u"این بسته رایگان است."_s};
    if (owns(call.user, pack.id)) return {.packId = pack.id, .alreadyOwned = true};
    if (body && (body->expectedPrice != pack.price || body->expectedMainUnitId != pack.unit))
        throw Refusal{409, PriceChanged, u"قیمت بسته تغییر کرده است."_s};
    if (!m_wallet.spend(call.user, Unit(*pack.unit), *pack.price, u"sticker pack %1"_s.arg(pack.id)))
        throw Refusal{400, InsufficientBalance, u"موجودی سکه یا جم کافی نیست."_s};
    m_state.owned.append({.userId = call.user, .packId = pack.id});
    return {.packId = pack.id, .pricePaid = pack.price, .mainUnitId = pack.unit};
}

StickerInfo Stickers::getSticker(const Call& call) const {
    const StickerCard card = this->card(call.user, stickerWithId(call.id()).id, {});
    StickerInfo info{.id = card.id, .stickerPackId = card.stickerPackId, .categoryId = card.categoryId};
    info.packName = packWithId(card.stickerPackId).name;
    info.imageUrl = card.imageUrl;
    info.emojis = card.emojis;
    info.usage = card.usage;
    info.active = card.active;
    info.owned = info.usable = card.usable;
    return info;
}

QList<StickerCategory> Stickers::getCategories(const Call& call) const {
    const QString mode = modeOf(call);
    QList<StickerCategory> list;
    for (const Category& category : stickerCategories()) {
        const auto count = std::count_if(stickers().begin(), stickers().end(), [&](const Sticker& sticker) {
            return sticker.category == category.id && fits(sticker, mode);
        });
        list.append({.id = category.id,
                     .name = category.name,
                     .icon = picture(category.art),
                     .displayOrder = category.id,
                     .stickerCount = int(count)});
    }
    return list;
}

QList<StickerCard> Stickers::getOfCategory(const Call& call) const {
    const QString mode = modeOf(call);
    if (!find(stickerCategories(), call.id()))
        throw Refusal{404, StickerErrorCodes::CategoryNotFound, u"این دسته پیدا نشد."_s};
    QList<StickerCard> list;
    for (const Sticker& sticker : stickers())
        if (sticker.category == call.id() && fits(sticker, mode))
            list.append(card(call.user, sticker.id, mode));
    return list;
}

QList<StickerCard> Stickers::getRecents(const Call& call) {
    const QString mode = modeOf(call);
    return cards(call.user, shelf(call.user, mode).recents, mode);
}

QList<StickerCard> Stickers::getFavorites(const Call& call) {
    const QString mode = modeOf(call);
    return cards(call.user, shelf(call.user, mode).favorites, mode);
}

QList<StickerCard> Stickers::replaceFavorites(const Call& call, const StickerFavoritesReplaceRequest& body) {
    const QString mode = checkedMode(body.mode);
    const QSet<int> different(body.stickerIds.begin(), body.stickerIds.end());
    const bool areKnown =
        std::all_of(different.begin(), different.end(), [](int id) { return find(stickers(), id); });
    if (!areKnown || different.size() != body.stickerIds.size() ||
        different.size() > StickerLimits::MaxFavoriteIds)
        throw Refusal{400, StickerErrorCodes::FavoritesInvalid, u"لیست علاقه مندی نامعتبر است."_s};
    shelf(call.user, mode).favorites = body.stickerIds;
    return cards(call.user, body.stickerIds, mode);
}

QList<StickerCard> Stickers::removeFavorite(const Call& call) {
    const QString mode = modeOf(call);
    QList<int>& favorites = shelf(call.user, mode).favorites;
    favorites.removeAll(call.id<int>());
    return cards(call.user, favorites, mode);
}

StickerMessagePayload Stickers::send(int user, int stickerId, const QString& mode) {
    using namespace StickerErrorCodes;
    const Sticker& sticker = stickerWithId(stickerId);
    if (!fits(sticker, mode)) throw Refusal{400, WrongMode, u"این استیکر در این گفتگو مجاز نیست."_s};
    if (!owns(user, sticker.pack))
        throw Refusal{403, StickerUnavailable, u"این استیکر را ندارید یا غیرفعال است."_s};

    countSend(user);

    QList<int>& recents = shelf(user, mode).recents;
    recents.removeAll(stickerId);
    recents.prepend(stickerId);
    if (recents.size() > StickerLimits::MaxRecents) recents.removeLast();
    return {.v = 1, .stickerId = sticker.id, .stickerPackId = sticker.pack, .imageUrl = picture(sticker.art)};
}

void Stickers::countSend(int user) {
    const double now = m_server.clock.seconds();
    if (m_sends.wait(user, now))
        throw Refusal{429, StickerErrorCodes::RateLimited, u"تعداد ارسال استیکر زیاد است. کمی صبر کنید."_s,
                      10};
    m_sends.count(user, now);
}

} // namespace platform
