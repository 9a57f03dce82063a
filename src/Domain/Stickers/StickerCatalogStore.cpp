#include "Domain/Stickers/StickerCatalogStore.h"

#include "Core/Records/Serializer.h"
#include "Host/Files/AppFolders.h"
#include "Host/Files/FileReplace.h"
#include "Host/Preferences/Preferences.h"
#include "Logging/VelkLog.h"

#include <QDir>
#include <QFile>

static QString catalogFolder() { return host::persistentFolder() + QStringLiteral("/StickerCache"); }

QString StickerCatalogStore::PathFor(const QString& mode) {
    QString key = mode.trimmed().toLower();
    for (QChar& c : key)
        if (c < u' ' || QStringView(u"/\\:*?\"<>|").contains(c)) c = u'_';
    if (key.isEmpty()) key = QStringLiteral("normal");
    return catalogFolder() + QStringLiteral("/catalog-%1.json").arg(key);
}

std::optional<StickerCatalogFile> StickerCatalogStore::TryLoad(const QString& mode) {
    QFile file(PathFor(mode));
    if (!file.exists()) return {};
    try {
        if (!file.open(QIODevice::ReadOnly)) throw std::runtime_error(file.errorString().toStdString());
        return Serializer::Deserialize<std::optional<StickerCatalogFile>>(file.readAll());
    } catch (const std::exception& error) {
        VelkLog::Warning(QStringLiteral("[Sticker] Catalog disk read failed: ") +
                         QString::fromUtf8(error.what()));
        return {};
    }
}

void StickerCatalogStore::Save(const QString& mode, const Packs& packs, const Cards& recents,
                               const Cards& favorites, const std::map<int, Cards>& packStickers) {
    // Lists that are empty are written as such
    const auto given = [](auto list) {
        if (list.isNull()) list.clear();
        return list;
    };
    StickerCatalogFile body{.packs = given(packs), .recents = given(recents), .favorites = given(favorites)};
    body.packStickers.clear();
    for (const auto& [id, cards] : packStickers)
        body.packStickers.append({.packId = id, .stickers = given(cards)});
    QDir().mkpath(catalogFolder());
    if (const auto written = host::writeFileAtomically(PathFor(mode), Serializer::SerializeUtf8(body));
        !written)
        VelkLog::Warning(QStringLiteral("[Sticker] Catalog disk write skipped: ") + written.error);
}

void StickerCatalogStore::keepFor(int userId) {
    const QString key = QStringLiteral("StickerCatalogUser"), id = QString::number(userId);
    auto& preferences = host::Preferences::instance();
    if (preferences.getText(key) == id) return;
    QDir(catalogFolder()).removeRecursively();
    preferences.setText(key, id);
}
