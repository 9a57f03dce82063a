/*
 * Tells stickers from texts by type, payload or body prefix, and takes the old text form apart.
 * After the prefix comes either "n:" and a name, or an id that a bar and a name may follow.
 */
#include "Domain/Stickers/StickerMessageRules.h"

#include "Core/Records/Model/Social.h"

const QString StickerMessageRules::PreviewLabel = QStringLiteral("استیکر");
const QString StickerMessageRules::LegacyBodyPrefix = QStringLiteral("#velk_sticker:");

bool StickerMessageRules::IsSticker(quint8 typeId, const Payload& sticker) {
    namespace MessageTypes = Velk::Model::Social::MessageTypes;
    return sticker || typeId == MessageTypes::Sticker || typeId == MessageTypes::StickerGame;
}

bool StickerMessageRules::TryParseLegacyBody(const QString& body, int& stickerId, QString& stickerName) {
    stickerId = 0;
    stickerName = QString();
    if (!IsLegacyBody(body)) return false;
    const QString rest = body.mid(LegacyBodyPrefix.size()).trimmed();
    if (rest.startsWith(QLatin1String("n:"), Qt::CaseInsensitive)) {
        stickerName = rest.mid(2).trimmed();
        return !stickerName.isEmpty();
    }
    const qsizetype bar = rest.indexOf(u'|');
    if (bar >= 0 && bar + 1 < rest.size()) stickerName = rest.mid(bar + 1).trimmed();
    bool isNumber = false;
    // Without a bar, left(-1) returns the whole text. "12|Cat" gives 12 and "Cat", "12" gives 12
    // and no name; "x|Cat" fails with the name already filled in.
    const int id = rest.left(bar).trimmed().toInt(&isNumber);
    if (!isNumber || id < 1) return false;
    stickerId = id;
    return true;
}
