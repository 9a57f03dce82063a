/*
 * Turns a tapped sticker into a message and keeps the recent stickers in step with what was sent.
 * A tap hands a usable sticker to a chat receiver of the sheet's mode, while a locked one opens
 * its pack instead. Direct sends to conversations and rooms differ only in the request they build:
 * both go through SendAsync, which checks, passes the gate, waits and records the sticker. Images
 * for chat messages are looked up among the cards the sheets already hold.
 */
#include "Domain/Stickers/StickerController.h"
#include "Domain/Stickers/StickerErrorParser.h"
#include "Domain/Stickers/StickerReceiver.h"
#include "Domain/Stickers/StickerSendGate.h"
#include "Host/Scene/Scenes.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"

// How stickers are sent from the sheet, and what it remembers of them

using namespace Velk::Model::Sticker;

static void logSending(const QString& text) { VelkLog::Log(QStringLiteral("[Sticker] ") + text); }

// The first receiver whose mode equals the sheet's gets the sticker, and the panel closes without
// waiting for that send to finish. If none matches, the panel stays open and only the log tells.
void StickerController::OnStickerClicked(int stickerId) {
    const StickerCard* card = FindCard(stickerId);
    if (!card) return logSending(QStringLiteral("Sticker click ignored"));
    if (!card->usable) {
        if (card->stickerPackId < 1)
            return logSending(QStringLiteral("Locked sticker id=%1 has no stickerPackId").arg(stickerId));
        logSending(
            QStringLiteral("Locked sticker id=%1 open pack=%2").arg(stickerId).arg(card->stickerPackId));
        return host::detach(ShowPackStickers(card->stickerPackId), QStringLiteral("stickers"));
    }
    logSending(QStringLiteral("Sticker click id=%1 mode=%2").arg(stickerId).arg(m_mode));
    for (StickerReceiver* chat : host::Scenes::instance()->findAll<StickerReceiver>(true)) {
        if (chat->stickerMode() != m_mode) continue;
        host::detach(chat->SendStickerMessage(stickerId), QStringLiteral("sticker"));
        return ClosePanel();
    }
    logSending(m_mode == StickerMode::Game ? QStringLiteral("Send skipped — GamesChatManager not found")
                                           : QStringLiteral("Send skipped — ChatPageController not found"));
}

// Modes are compared without regard to case, and sheets that are not shown are passed over. A
// blank mode or an id below 1 changes nothing.
void StickerController::NotifySent(const QString& sentMode, int stickerId) {
    const QString mode = sentMode.trimmed();
    if (stickerId < 1 || mode.isEmpty()) return;
    for (StickerController* sheet : host::Scenes::instance()->findAll<StickerController>())
        if (sheet->isShown() && sheet->m_mode.compare(mode, Qt::CaseInsensitive) == 0)
            sheet->RememberRecent(stickerId);
}

void StickerController::RememberRecent(int stickerId) {
    const StickerCard* known = FindCard(stickerId);
    // Without a card there is nothing to put in front, so the whole list is fetched again.
    if (!known) return host::detach(LoadRecentsAsync(), QStringLiteral("stickers"));
    // A copy, because the pointer could refer to an entry of _recents, which the next lines remove
    // and move.
    const StickerCard card = *known;
    // Removing before prepending keeps each sticker in the list once: sending 5 with 3, 5, 8
    // remembered gives 5, 3, 8.
    _recents.removeIf([stickerId](const StickerCard& recent) { return recent.id == stickerId; });
    _recents.prepend(card);
    while (_recents.size() > StickerLimits::MaxRecents)
        _recents.removeLast();
    SaveCatalog();
    emit OnRecentsLoaded();
    if (_selectedPackId == RecentsCategoryId) ShowRecents();
}

QCoro::Task<> StickerController::LoadRecentsAsync() {
    if (!_api) co_return;
    // Taken before the wait, so that an answer belonging to an earlier load is dropped and cannot
    // overwrite newer recents.
    const int load = m_load;
    const auto answer = co_await whileAlive(this, _api->GetRecentsAsync(m_mode));
    if (!isCurrent(load)) co_return;
    if (!answer.IsSuccess()) co_return ReportFailure(answer);
    _recents = answer.Value();
    emit OnRecentsLoaded();
    if (_selectedPackId == RecentsCategoryId) ShowRecents();
}

QString StickerController::FindImageUrl(int stickerId) {
    if (stickerId < 1) return {};
    // A card with a blank address does not end the search, since another sheet may hold the same
    // sticker with its address.
    for (const StickerController* sheet : host::Scenes::instance()->findAll<StickerController>(true))
        if (const StickerCard* card = sheet->FindCard(stickerId); card && !card->imageUrl.trimmed().isEmpty())
            return card->imageUrl;
    return {};
}

QString StickerController::ResolveChatImageUrl(const StickerMessageRules::Payload& sticker,
                                               const QString& body) {
    if (sticker && !sticker->imageUrl.trimmed().isEmpty()) return sticker->imageUrl;
    // A payload with an id settles the matter here: if no sheet knows the image, the result is
    // empty and the body is not tried. The body is parsed only when the payload is absent or has
    // neither address nor id.
    if (sticker && sticker->stickerId > 0) return FindImageUrl(sticker->stickerId);
    int id = 0;
    QString name;
    return StickerMessageRules::TryParseLegacyBody(body, id, name) ? FindImageUrl(id) : QString();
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
    // The request is only prepared here. It takes its own copy of _api, and SendAsync calls it
    // after checking that _api is set.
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

// An empty result does not prove that nothing was sent, because the answer is also dropped when
// the sheet is no longer shown after the wait. A sticker without a known card is let through, and
// the server decides.
QCoro::Task<std::optional<StickerController::MessageDto>>
StickerController::SendAsync(int stickerId, std::function<QCoro::Task<ApiResult<MessageDto>>()> call) {
    if (!_api || stickerId < 1) co_return std::nullopt;
    if (const StickerCard* card = FindCard(stickerId); card && !card->usable) {
        emit OnError(StickerErrorCodes::StickerUnavailable,
                     StickerErrorParser::ToFa(StickerErrorCodes::StickerUnavailable));
        co_return std::nullopt;
    }
    // Asked last, so that a send refused by the checks above does not use up the allowance.
    if (!StickerSendGate::TryConsume()) {
        emit OnRateLimited();
        co_return std::nullopt;
    }
    m_actingStickerId = stickerId;
    const auto answer = co_await whileAlive(this, call());
    if (!isShown()) co_return std::nullopt;
    m_actingStickerId = 0;
    // A success without a message is handled as a failure, which is what makes the dereferences
    // below valid.
    if (!answer.IsSuccess() || !answer.Value()) {
        ReportFailure(answer);
        co_return std::nullopt;
    }
    RememberRecent(stickerId);
    emit OnStickerSent(*answer.Value());
    co_return std::optional<MessageDto>(*answer.Value());
}
