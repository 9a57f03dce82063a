#include "UI/Pages/ServerPicture.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Storage/FileManagerController.h"

void ServerPicture::setPath(const QString& path) {
    if (m_path == path) return;
    if (m_isLoaded) setSource(m_fallback);
    m_isLoaded = false;
    m_path = path;
    emit pathChanged();
    if (!path.isEmpty()) host::detach(load(this, path), "server picture");
}

QCoro::Task<> ServerPicture::load(QPointer<ServerPicture> self, QString path) {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->fileManagerController) co_return;
    const std::shared_ptr<FileManager> files = root->fileManagerController->fileManager;
    // What is on the device is a picture for sure, and is decoded when it is drawn
    if (!files->images.CheckForExistFile(path)) {
        const QImage picture = co_await files->images.Load(path);
        if (picture.isNull()) co_return;
    }
    const auto file = files->images.PathFor(path);
    if (!self || self->m_path != path || !file) co_return;
    // It may come twice, when another path was set in between
    if (!self->m_isLoaded) self->m_fallback = self->source();
    self->m_isLoaded = true;
    self->setSource(*file);
}
