/*
 * Fills a one-line chat entry from a message; a sending time that cannot be parsed is shown as the
 * text it came in.
 */
#include "Domain/Chat/ChatMessageItem.h"

#include "Core/Records/DateTime.h"
#include "Domain/Stickers/StickerMessageRules.h"

void ChatMessageItem::Setup(const Velk::Model::Social::MessageDto& data) {
    message = data;
    messageText = StickerMessageRules::Preview(data.TypeId, data.Sticker, data.Body);
    const auto sent = DateTime::fromText(data.SentAt.toStdString());
    timeText = sent ? sent->toLocal().time().toString(QStringLiteral("HH:mm")) : QString(data.SentAt);
    emit changed();
}
