#include "Core/App/ServiceFactories.h"

#include "Core/App/AppDevice.h"
#include "Core/App/VelkLocalization.h"
#include "Core/App/VelkManager.h"
#include "Host/Files/AppFolders.h"
#include "Storage/FileManagerController.h"

static std::shared_ptr<FileManagerController> makeFileManagerController(VelkManager& root) {
    auto files = std::make_shared<FileManager>(host::persistentFolder(),
                                               [] { return appDevice().info->facts().deviceId; });
    const auto setBotList = [&root](const List<Bot>& bots) { root.BotList = bots; };
    return std::make_shared<FileManagerController>(
        std::move(files), FileManagerController::Live{root.userData, root.gamesManager, setBotList});
}

ServiceFactories ServiceFactories::shipped() {
    ServiceFactories services;
    services.gamesManager = [](VelkManager&) { return std::make_shared<GamesManager>(); };
    services.fileManagerController = makeFileManagerController;
    services.velkLocalization = [](VelkManager&) { return std::make_shared<VelkLocalization>(); };
    return services;
}
