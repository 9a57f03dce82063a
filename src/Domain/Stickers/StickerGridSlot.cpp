/*
 * Shows one sticker image in a grid cell, found by address or, failing that, by sticker id. Each
 * change of either starts a new generation, and a load that ends under an older one is discarded,
 * so a reused cell does not show its previous sticker.
 */
#include "Domain/Stickers/StickerGridSlot.h"

#include "Core/App/VelkManager.h"
#include "Domain/Stickers/StickerController.h"
#include "Domain/Stickers/StickerImageStore.h"
#include "Host/Tasks/Detach.h"
#include "Network/Api/WebApiClient/StickerApi.h"
#include "Network/Socket/Services/SocketService.h"

void StickerGridSlot::setUrl(const QString& url) {
    if (url == m_url) return;
    m_url = url;
    bindAgain();
}

void StickerGridSlot::setStickerId(int id) {
    if (id == m_stickerId) return;
    m_stickerId = id;
    bindAgain();
}

void StickerGridSlot::componentComplete() {
    Picture::componentComplete();
    // Until now the setters only stored their values; this starts the first load.
    m_isComplete = true;
    bindAgain();
}

void StickerGridSlot::setMissing(bool missing) {
    if (missing == m_isMissing) return;
    m_isMissing = missing;
    emit missingChanged();
}

void StickerGridSlot::bindAgain() {
    if (!m_isComplete) return;
    ++_generation;
    setSource({});
    setMissing(false);
    emit bound();
    // Address and id often change together: the later call of the same turn is the one that loads
    QMetaObject::invokeMethod(
        this,
        [this, generation = _generation] {
            // If setting the address makes generation 5 and setting the id makes 6, the first
            // queued call finds 5 outdated and stops.
            if (generation != _generation || (m_url.isEmpty() && m_stickerId < 1)) return;
            host::detach(LoadIconAsync(this, generation), QStringLiteral("sticker"));
        },
        Qt::QueuedConnection);
}

// Works on a QPointer because the cell may be destroyed during a wait. Address and id are read
// before the first one.
QCoro::Task<> StickerGridSlot::LoadIconAsync(QPointer<StickerGridSlot> self, int generation) {
    QString url = self->m_url;
    if (url.trimmed().isEmpty()) {
        const QString found = co_await ResolveStickerUrlByIdAsync(self->m_stickerId);
        url = found;
    }
    const QString file = co_await StickerImageStore::LoadSpriteAsync(url);
    if (!self || self->_generation != generation) co_return;
    self->setSource(file);
    self->setMissing(file.isEmpty());
    if (!file.isEmpty()) co_return;
    // The retry keeps its generation, so it lapses once the cell is bound anew. If it fails too,
    // it waits for the following connection.
    Network::onNextConnection(self, [self, generation] {
        if (self->_generation == generation)
            host::detach(LoadIconAsync(self, generation), QStringLiteral("sticker"));
    });
}

QCoro::Task<QString> StickerGridSlot::ResolveStickerUrlByIdAsync(int stickerId) {
    if (const QString known = StickerController::FindImageUrl(stickerId); !known.isEmpty()) co_return known;
    VelkManager* root = VelkManager::Instance();
    if (!root || stickerId < 1) co_return QString();
    // Cells ask again each time they are used again
    static QHash<int, QString> answers;
    // Shared by all cells. Failures are not stored, and an empty address does not count as known,
    // so both are asked for again.
    if (const QString known = answers.value(stickerId); !known.isEmpty()) co_return known;
    StickerApi api(root);
    const auto answer = co_await api.GetStickerAsync(stickerId);
    if (!answer.IsSuccess() || !answer.Value()) co_return QString();
    const QString url = answer.Value()->imageUrl;
    answers.insert(stickerId, url);
    co_return url;
}
