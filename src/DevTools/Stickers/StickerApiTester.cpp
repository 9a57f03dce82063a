/*
 * Fills a developer panel with tests that each make one call of the sticker API and write the
 * answer to the log. onCreated makes the API object and registers the tests in three groups:
 * catalogue and purchase, recents and favourites, and sending. A test reads the panel's fields
 * when it runs, so an edit counts from the next run. Most tests hand the pending call, a label and
 * a success handler to make; failure is set as the text for calls that did not succeed. Inputs
 * that must not go out are caught before the request and end in a warning.
 */
#include "DevTools/Stickers/StickerApiTester.h"

#include "Core/App/VelkManager.h"
#include "Domain/Stickers/StickerErrorParser.h"
#include "Network/Api/WebApiClient/StickerApi.h"

using namespace Velk::Model::Sticker;
using Velk::Model::Social::MessageDto;

// Bounds for the rows in the log, not for the request: of 20 cards the first 12 are listed, while
// the line above them still gives the full count.
static constexpr qsizetype ShownPacks = 8, ShownCards = 12;

// Adds no tag, so headings write "[Sticker]" themselves and the indented rows go without it; warn
// puts it in front.
static void log(const QString& text) { VelkLog::Log(text); }
static void warn(const QString& text) { VelkLog::Warning(QStringLiteral("[Sticker] ") + text); }

void StickerApiTester::onCreated() {
    _api = std::make_shared<StickerApi>(VelkManager::Instance());
    // Set before any test is registered, so each of them reports its failures in the same form.
    setFailureText(&failure);
    addCatalogue();
    addFavourites();
    addSends();
    // Comes last, when the three groups have been registered; a listener that reads the tests at
    // this signal finds them all.
    emit ready();
}

QString StickerApiTester::failure(const QString& label, const ApiOutcome& result) {
    // All eight values go in with one arg call. They are replaced in a single pass, so a "%1"
    // inside a title or an error from the server stays as it is.
    return QStringLiteral(
               "[Sticker] %1 failed: kind=%2, http=%3, errorId=%4, title=%5, fa=%6, trace=%7, error=%8")
        .arg(label, nameOf(result.ErrorKind()), text(result.HttpStatus()),
             text(StickerErrorParser::GetErrorId(result)), StickerErrorParser::GetErrorTitle(result),
             StickerErrorParser::ToFa(result), result.TraceId(), result.Error());
}

// The inverse of setFavoriteText: the ids 3 and 7 become "3,7", and an empty list becomes an empty
// text.
QString StickerApiTester::favoriteText() const {
    QStringList ids;
    for (const int id : favoriteStickerIds)
        ids.append(QString::number(id));
    return ids.join(u',');
}

// Replaces the whole list. "3, 7,,x" gives 3, 7 and 0: the empty part is skipped, the blanks are
// trimmed, and toInt turns what is no number into 0.
void StickerApiTester::setFavoriteText(const QString& text) {
    favoriteStickerIds.clear();
    for (const QString& id : text.split(u',', Qt::SkipEmptyParts))
        favoriteStickerIds.append(id.trimmed().toInt());
}

// Shared by the pack detail and the favourites. The caller brings the formatter for the two flags,
// as this function stands outside the class.
template <class Text>
static void showCards(const List<StickerCard>& cards, Text text) {
    for (qsizetype i = 0; i < std::min(ShownCards, cards.size()); ++i) {
        const StickerCard& card = cards[i];
        log(QStringLiteral("  [%1] id=%2 usable=%3 active=%4 usage=%5 order=%6 image=%7")
                .arg(QString::number(i), QString::number(card.id), text(card.usable), text(card.active),
                     card.usage, QString::number(card.displayOrder), card.imageUrl));
    }
}

void StickerApiTester::addCatalogue() {
    addTest("Test GET sticker packs", "TestGetPacks", [this] {
        // An emoji field of nothing but blanks is passed as a null string, which asks for the
        // packs without that filter.
        return make(
            _api->GetPacksAsync(mode, emoji.trimmed().isEmpty() ? QString() : emoji), "GET packs",
            [](const auto& result) {
                const auto& packs = result.Value();
                log(QStringLiteral("[Sticker] GET packs ok: count=%1").arg(packs.size()));
                for (qsizetype i = 0; i < std::min(ShownPacks, packs.size()); ++i) {
                    const StickerPackSummary& pack = packs[i];
                    // The line is put together from two templates, each filled before they are
                    // joined, so the numbering starts again at %1 in the second. A new value has
                    // to be added to the template and to the arg call of the same half.
                    log(QStringLiteral("  [%1] id=%2 name=%3 owned=%4 free=%5 ")
                            .arg(text(i), text(pack.id), pack.name, text(pack.owned), text(!pack.price)) +
                        QStringLiteral("price=%1 unit=%2 stickers=%3 order=%4 image=%5")
                            .arg(text(pack.price), text(pack.mainUnitId), text(pack.stickerCount),
                                 text(pack.displayOrder), pack.imageUrl));
                }
            });
    });
    addTest("Test GET sticker pack", "TestGetPack", [this] {
        // With the filter switched off a null string takes the place of the mode, whatever the
        // mode field holds.
        return make(_api->GetPackAsync(packId, filterPackDetailByMode ? mode : QString()), "GET pack",
                    [](const auto& result) {
                        const auto& pack = result.Value();
                        // A call can succeed and still bring no pack, so this is checked before
                        // anything is read from it. warn returns nothing, which lets it end the
                        // handler in one statement.
                        if (!pack) return warn("GET pack success but pack is null.");
                        log(QStringLiteral("[Sticker] GET pack ok: id=%1 name=%2 active=%3 ")
                                .arg(text(pack->id), pack->name, text(pack->active)) +
                            QStringLiteral("owned=%1 free=%2 price=%3 unit=%4 stickers=%5")
                                .arg(text(pack->owned), text(!pack->price), text(pack->price),
                                     text(pack->mainUnitId), text(pack->stickers.size())));
                        showCards(pack->stickers, [](bool value) { return text(value); });
                    });
    });
    addTest("Test GET sticker", "TestGetSticker", [this] {
        return make(_api->GetStickerAsync(stickerId), "GET sticker", [](const auto& result) {
            const auto& info = result.Value();
            if (!info) return warn("GET sticker success but sticker is null.");
            log(QStringLiteral("[Sticker] GET sticker ok: id=%1 packId=%2 pack=%3 ")
                    .arg(text(info->id), text(info->stickerPackId), info->packName) +
                QStringLiteral("usage=%1 active=%2 owned=%3 usable=%4 image=%5")
                    .arg(info->usage, text(info->active), text(info->owned), text(info->usable),
                         info->imageUrl));
        });
    });
    addTest("Test POST purchase pack", "TestPurchase", [this] { return TestPurchase(); });
}

// A coroutine, unlike the other tests: its checks and locals stay in its frame until the awaited
// purchase has ended.
QCoro::Task<> StickerApiTester::TestPurchase() {
    // Price and unit travel together or not at all. With sendExpectedPrice off both stay empty and
    // the unit field is not even checked.
    std::optional<qint64> price;
    std::optional<quint8> unit;
    if (sendExpectedPrice) {
        // Stops before the request is made. It also keeps the narrowing to quint8 below from
        // changing the number, since just the two known units get past it.
        if (expectedMainUnitId != StickerMainUnits::Coin && expectedMainUnitId != StickerMainUnits::Gem)
            co_return warn("expectedMainUnitId must be 1 (coin) or 2 (gem).");
        price = expectedPrice;
        unit = quint8(expectedMainUnitId);
    }
    const QString label = QStringLiteral("PURCHASE");
    const auto show = [](const auto& result) {
        const auto& bought = result.Value();
        if (!bought) return warn("PURCHASE success but body is null.");
        log(QStringLiteral("[Sticker] PURCHASE ok: packId=%1 alreadyOwned=%2 pricePaid=%3 unit=%4. "
                           "Refresh the wallet when alreadyOwned is false.")
                .arg(text(bought->packId), text(bought->alreadyOwned), text(bought->pricePaid),
                     text(bought->mainUnitId)));
    };
    co_await make(_api->PurchasePackAsync(packId, price, unit), label, show);
}

void StickerApiTester::addFavourites() {
    // What the four list calls have in common. The handler copies the label, because it can run
    // after this function has returned and its parameters are gone.
    const auto list = [this](QCoro::Task<ApiResult<List<StickerCard>>> call, const QString& label) {
        return make(std::move(call), label, [label](const auto& result) {
            log(QStringLiteral("[Sticker] %1 ok: http=%2 count=%3")
                    .arg(label, text(result.HttpStatus()), text(result.Value().size())));
            showCards(result.Value(), [](bool value) { return text(value); });
        });
    };
    // The tests copy `list` rather than refer to it: it is a local of addFavourites, and they run
    // long after that has ended.
    addTest("Test GET recents", "TestGetRecents",
            [this, list] { return list(_api->GetRecentsAsync(mode), "GET recents"); });
    addTest("Test GET favorites", "TestGetFavorites",
            [this, list] { return list(_api->GetFavoritesAsync(mode), "GET favorites"); });
    addTest("Test PUT favorites", "TestReplaceFavorites", [this, list]() -> QCoro::Task<> {
        // An empty list goes out only with allowClearFavorites on, since the call replaces what
        // the mode has. With ids 3 and 7 the switch does not matter.
        if (!favoriteStickerIds.isEmpty() || allowClearFavorites)
            return list(_api->ReplaceFavoritesAsync(mode, favoriteStickerIds), "PUT favorites");
        warn("PUT favorites is empty and would clear this mode. Enable allowClearFavorites to send it.");
        // This lambda is no coroutine itself but must return a task, so it gives back one that
        // ends at once. The inner lambda captures nothing, so nothing is left dangling when it is
        // destroyed.
        return []() -> QCoro::Task<> { co_return; }();
    });
    addTest("Test DELETE favorite", "TestRemoveFavorite",
            [this, list] { return list(_api->RemoveFavoriteAsync(stickerId, mode), "DELETE favorite"); });
}

// The request is wrapped in a function so that it is not made until `missing` has been looked at.
// An empty `missing` means that the input is complete; any other text is logged and `call` is left
// alone.
QCoro::Task<> StickerApiTester::send(const QString& label, const QString& missing,
                                     std::function<QCoro::Task<ApiResult<MessageDto>>()> call) {
    if (!missing.isEmpty()) {
        warn(missing);
        return []() -> QCoro::Task<> { co_return; }();
    }
    return make(call(), label, [label](const auto& result) {
        const auto& message = result.Value();
        if (!message) return warn(label + QStringLiteral(" success but message is null."));
        // Room texts come through this handler too, so a message without a sticker is logged as
        // such and not treated as a failure.
        const auto& sticker = message->Sticker;
        log(QStringLiteral("[Sticker] %1 ok: id=%2 typeId=%3 messageType=%4 senderId=%5 ")
                .arg(label, text(message->Id), text(message->TypeId), message->MessageType,
                     text(message->SenderId)) +
            (sticker ? QStringLiteral("stickerId=%1 packId=%2 v=%3 image=%4")
                           .arg(text(sticker->stickerId), text(sticker->stickerPackId), text(sticker->v),
                                sticker->imageUrl)
                     : QStringLiteral("sticker=null")));
    });
}

void StickerApiTester::addSends() {
    // Evaluated on each run, not at registration, so a roomId typed in later is seen. Ids start at
    // 1 here: the default of 0 counts as not filled in.
    const auto noRoom = [this] { return roomId < 1 ? QStringLiteral("roomId is required.") : QString(); };
    addTest("Test POST conversation sticker", "TestSendConversationSticker", [this] {
        return send("SEND conversation sticker",
                    conversationId < 1 ? QStringLiteral("conversationId is required.") : QString(), [this] {
                        // reply() gives no value unless replyToMessageId is above 0, so the
                        // default sends a plain message.
                        return _api->SendConversationStickerAsync(conversationId, stickerId, reply());
                    });
    });
    addTest("Test POST room sticker", "TestSendRoomSticker", [this, noRoom] {
        return send("SEND room sticker", noRoom(),
                    [this] { return _api->SendRoomStickerAsync(roomId, stickerId, reply()); });
    });
    addTest("Test POST room text", "TestSendRoomText", [this, noRoom] {
        return send("SEND room text", noRoom(),
                    [this] { return _api->SendRoomTextAsync(roomId, roomText, reply()); });
    });
}
