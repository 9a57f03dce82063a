#include "Lobby/Inbox/InboxImageCache.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/WorkerPool.h"
#include "Storage/FileManagerController.h"
#include "UI/Theme/Artwork.h"

QCoro::Task<QString> InboxImageCache::LoadSpriteAsync(QString imageUrlOrPath) {
    const VelkManager* root = VelkManager::Instance();
    if (imageUrlOrPath.isEmpty() || !root || !root->fileManagerController) co_return QString();
    const std::shared_ptr<FileManager> files = root->fileManagerController->fileManager;
    const QImage picture = co_await files->images.Load(imageUrlOrPath);
    if (picture.isNull()) co_return QString();
    if (files->images.CheckForExistFile(imageUrlOrPath)) co_return *files->images.PathFor(imageUrlOrPath);
    // One that may not lie on the disk, or did not get there
    const auto hold = [picture] { return Artwork::held(picture); };
    co_return co_await host::onWorker(hold);
}
