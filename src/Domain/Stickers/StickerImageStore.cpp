/*
 * Keeps sticker pictures as files named after their address and downloads those the folder lacks.
 * LoadSpriteAsync asks in order of cost: first a set of paths already checked in this run, then
 * the file itself, then the server. Reading, trial decoding and saving are handed to a worker,
 * while the set is touched only outside those lambdas and has no lock. The answer is a path, or an
 * empty string when any stage fails for good.
 */
#include "Domain/Stickers/StickerImageStore.h"

#include "Core/App/VelkManager.h"
#include "Host/Files/AppFolders.h"
#include "Host/Files/FileReplace.h"
#include "Host/Tasks/WorkerPool.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/AppApi.h"
#include "Storage/ImageCache.h"

#include <QCryptographicHash>
#include <QDir>
#include <QFile>
#include <QSet>
#include <QUrl>

const QString StickerImageStore::FolderName = QStringLiteral("StickerImages");

static QString imageFolder() { return host::persistentFolder() + u'/' + StickerImageStore::FolderName; }

QString StickerImageStore::Hash(const QString& value) {
    // The first 8 of the 32 digest bytes become 16 hex digits, so the name holds no character that
    // a file system could object to.
    return QString::fromLatin1(
        QCryptographicHash::hash(value.toUtf8(), QCryptographicHash::Sha256).left(8).toHex());
}

//! With its dot. Read from the path as it is written in the address: a decoded %2F would lead to another
//! folder.
static QString extensionOf(const QString& imageUrl) {
    const QUrl url(imageUrl);
    // The query isn't part of the path, but PathFor hashes the whole address: cat.png?v=2 and
    // cat.png?v=3 both end in .png and still get separate files.
    const QString file =
        url.isValid() && !url.isRelative() ? url.path(QUrl::FullyEncoded).section(u'/', -1) : QString();
    const qsizetype dot = file.lastIndexOf(u'.');
    const QString extension = dot < 0 ? QString() : file.mid(dot).toLower();
    // The limits count the dot: "Cat.JPEG" gives ".jpeg" with 5 characters, while "cat", "cat."
    // and "cat.backup" all fall back to ".img".
    return extension.size() < 2 || extension.size() > 6 || extension.contains(u'%') ? QStringLiteral(".img")
                                                                                    : extension;
}

QString StickerImageStore::PathFor(const QString& imageUrl) {
    return imageFolder() + u'/' + Hash(imageUrl) + extensionOf(imageUrl);
}

bool StickerImageStore::TryRead(const QString& imageUrl, QByteArray& bytes) {
    bytes.clear();
    if (imageUrl.trimmed().isEmpty()) return false;
    QFile file(PathFor(imageUrl));
    if (!file.exists()) return false;
    if (!file.open(QIODevice::ReadOnly)) {
        VelkLog::Warning(QStringLiteral("[Sticker] Image disk read failed: ") + file.errorString());
        return false;
    }
    bytes = file.readAll();
    // An empty file would otherwise block nothing but be opened again each time. QFile::remove
    // closes the file before deleting it.
    if (bytes.isEmpty()) file.remove();
    return !bytes.isEmpty();
}

void StickerImageStore::Save(const QString& imageUrl, const QByteArray& bytes) {
    if (imageUrl.trimmed().isEmpty() || bytes.isEmpty()) return;
    QDir().mkpath(imageFolder());
    if (const auto written = host::writeFileAtomically(PathFor(imageUrl), bytes); !written)
        VelkLog::Warning(QStringLiteral("[Sticker] Image disk write skipped: ") + written.error);
}

void StickerImageStore::sweep() {
    // Later on such a file may be one that is being written
    static bool isDone = false;
    if (std::exchange(isDone, true)) return;
    QDir files(imageFolder());
    for (const QString& name : files.entryList({QStringLiteral("*.tmp")}, QDir::Files))
        files.remove(name);
}

QCoro::Task<QString> StickerImageStore::LoadSpriteAsync(QString imageUrl) {
    static QSet<QString> seen; // files that held a picture when they were last looked into
    if (imageUrl.trimmed().isEmpty()) co_return QString();
    const QString path = PathFor(imageUrl);
    // A path in the set may have lost its file since, so existence is asked again; if it is gone,
    // the picture is downloaded anew.
    if (seen.contains(path) && QFile::exists(path)) co_return path;
    // A file that can be read but not decoded counts as absent, so the download below replaces it.
    const auto read = [imageUrl] {
        QByteArray bytes;
        return TryRead(imageUrl, bytes) && !ImageCache::Decode(bytes).isNull();
    };
    const bool isThere = co_await host::onWorker(read);
    if (isThere) {
        VelkLog::Log(QStringLiteral("[Sticker] Image disk hit."));
        seen.insert(path);
        co_return path;
    }
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->appApi) {
        VelkLog::Warning(QStringLiteral("[Sticker] Image skipped — appApi is null"));
        co_return QString();
    }
    // This copy of the pointer keeps the api alive while the coroutine is suspended in the
    // download.
    const std::shared_ptr<AppApi> api = root->appApi;
    const QByteArray bytes = co_await api->DownloadImageAsync(imageUrl);
    if (bytes.isEmpty()) {
        VelkLog::Warning(QStringLiteral("[Sticker] Image empty."));
        co_return QString();
    }
    const auto keep = [imageUrl, bytes] {
        // Decoding comes before saving, so that an answer that is no picture never reaches the
        // folder.
        const bool isPicture = !ImageCache::Decode(bytes).isNull();
        if (isPicture) Save(imageUrl, bytes);
        return isPicture;
    };
    const bool isPicture = co_await host::onWorker(keep);
    if (!isPicture) {
        VelkLog::Warning(QStringLiteral("[Sticker] Image decode failed bytes=%1").arg(bytes.size()));
        co_return QString();
    }
    seen.insert(path);
    co_return path;
}
