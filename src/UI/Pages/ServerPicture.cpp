#include "UI/Pages/ServerPicture.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/WorkerPool.h"
#include "Network/Socket/Services/SocketService.h"
#include "Storage/FileManagerController.h"
#include "UI/Theme/Artwork.h"

void ServerPicture::setPath(const QString& path) {
    if (m_path == path) return;
    if (m_isLoaded) setSource(m_fallback);
    m_isLoaded = m_isLoading = false;
    m_path = path;
    emit pathChanged();
    loadUnlessThere();
}

void ServerPicture::itemChange(ItemChange change, const ItemChangeData& data) {
    Picture::itemChange(change, data);
    if (change == ItemVisibleHasChanged && data.boolValue) loadUnlessThere();
}

void ServerPicture::loadUnlessThere() {
    if (m_path.isEmpty() || m_isLoaded || m_isLoading) return;
    m_isLoading = true;
    host::detach(load(this, m_path), "server picture");
}

//! A source that shows the picture of that path; empty when it cannot be had.
static QCoro::Task<QString> sourceOf(QString path) {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->fileManagerController) co_return QString();
    const std::shared_ptr<FileManager> files = root->fileManagerController->fileManager;
    // What is on the device is a picture for sure, and is decoded when it is drawn
    if (files->images.CheckForExistFile(path)) co_return *files->images.PathFor(path);
    const QImage picture = co_await files->images.Load(path);
    if (files->images.CheckForExistFile(path)) co_return *files->images.PathFor(path);
    // One that may not lie on the disk, or did not get there
    const auto hold = [picture] { return Artwork::held(picture); };
    co_return co_await host::onWorker(hold);
}

QCoro::Task<> ServerPicture::load(QPointer<ServerPicture> self, QString path) {
    const QString source = co_await sourceOf(path);
    if (!self || self->m_path != path) co_return;
    self->m_isLoading = false;
    if (source.isEmpty()) {
        if (std::exchange(self->m_hasFailed, true)) co_return;
        const auto tryAgain = [picture = self.data()] {
            if (picture->isVisible()) picture->loadUnlessThere();
        };
        Network::onEachConnection(self, tryAgain);
        co_return;
    }
    // It may come twice, when another path was set in between
    if (!self->m_isLoaded) self->m_fallback = self->source();
    self->m_isLoaded = true;
    self->setSource(source);
}
