#pragma once

#include "Core/Records/Model/Sticker.h"

#include <QString>

#include <optional>

//! How every chat tells a sticker from a text. In older messages a sticker is a text of a certain form.
class StickerMessageRules {
public:
    using Payload = std::optional<Velk::Model::Sticker::StickerMessagePayload>;

    static const QString PreviewLabel;
    static const QString LegacyBodyPrefix;

    static bool IsSticker(quint8 typeId, const Payload& sticker);
    static bool IsSticker(quint8 typeId, const Payload& sticker, const QString& body) {
        return IsSticker(typeId, sticker) || IsLegacyBody(body);
    }
    static bool IsLegacyBody(const QString& body) { return body.startsWith(LegacyBodyPrefix); }
    //! True when the body names a sticker by an id above 0 or by a name.
    static bool TryParseLegacyBody(const QString& body, int& stickerId, QString& stickerName);
    //! What stands for the message in a line of text.
    static QString Preview(quint8 typeId, const Payload& sticker, const QString& body) {
        return IsSticker(typeId, sticker, body) ? PreviewLabel : body;
    }
};
