/*
 * Builds the set of factories with which the app root makes its services; no service is made until
 * the root calls its factory. Each factory is given the root and may read services from it that
 * were made earlier, so the order of the calls matters. The games manager comes before the file
 * manager controller, the network config before the socket connection, and the file manager
 * controller before the app API.
 */
#include "Core/App/ServiceFactories.h"

#include "Core/App/VelkLocalization.h"
#include "Core/App/VelkManager.h"
#include "Host/Files/AppFolders.h"
#include "Host/Files/SettingsAssets.h"
#include "Network/Api/WebApiClient/AppApi.h"
#include "Network/Api/WebApiClient/BotApi.h"
#include "Network/Api/WebApiClient/DeviceIdentity.h"
#include "Network/Api/WebApiClient/FriendApi.h"
#include "Network/Api/WebApiClient/GameApi.h"
#include "Network/Api/WebApiClient/InviteApi.h"
#include "Network/Api/WebApiClient/RoomApi.h"
#include "Network/Api/WebApiClient/TicketMessageApi.h"
#include "Network/Api/WebApiClient/TokenApi.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "Network/Api/WebApiClient/VelkApi.h"
#include "Network/NetworkConfig/NetworkConfigAsset.h"
#include "Network/Socket/Old/SocketOnline/SocketConnection.h"
#include "Network/Socket/Services/SocketController.h"
#include "Storage/FileManagerController.h"

static std::shared_ptr<FileManagerController> makeFileManagerController(VelkManager& root) {
    auto files = std::make_shared<FileManager>(host::persistentFolder(), &DeviceIdentity::GetOrCreate);
    // Holds the root by reference, so it must not be called once the root is gone.
    const auto setBotList = [&root](const List<Bot>& bots) { root.BotList = bots; };
    return std::make_shared<FileManagerController>(
        std::move(files), FileManagerController::Live{root.userData, root.gamesManager, setBotList});
}

//! Makes a client of the web API.
template <class Api>
static std::shared_ptr<Api> makeApi(VelkManager& root) {
    return std::make_shared<Api>(root);
}

ServiceFactories ServiceFactories::shipped() {
    ServiceFactories services;
    services.gamesManager = [](VelkManager&) { return std::make_shared<GamesManager>(); };
    services.fileManagerController = makeFileManagerController;
    services.networkConfig = [](VelkManager&) {
        // An asset found among the settings takes precedence; the shipped one stands in when there
        // is none.
        const auto chosen = host::SettingsAssets::find<NetworkConfigAsset>(NetworkConfigAsset::AssetName);
        return chosen ? chosen : NetworkConfigAsset::Shipped();
    };
    services.socketController = [](VelkManager& root) {
        // The lambda holds its own shared pointer: it keeps the user data alive, but would not
        // notice another object being put into root.userData later.
        return std::make_shared<Network::SocketController>([data = root.userData] { return data; });
    };
    services.socketConnection = [](VelkManager& root) {
        // The config is used unchecked. VelkManager::CreatorFactory() ends before this call when
        // there is none.
        return std::make_shared<SocketConnection>(root.networkConfig->SocketServerAddress(),
                                                  root.networkConfig->SocketServerPort());
    };
    services.velkLocalization = [](VelkManager&) { return std::make_shared<VelkLocalization>(); };
    services.userApi = makeApi<UserApi>;
    services.gameApi = makeApi<GameApi>;
    services.roomApi = makeApi<RoomApi>;
    services.ticketMessageApi = makeApi<TicketMessageApi>;
    services.friendApi = makeApi<FriendApi>;
    services.inviteApi = makeApi<InviteApi>;
    services.tokenApi = makeApi<TokenApi>;
    services.appApi = [](VelkManager& root) {
        auto api = makeApi<AppApi>(root);
        // Image downloads go through this client. The lambda shares ownership of it, so the client
        // lives as long as the download function is kept.
        root.fileManagerController->fileManager->images.setDownload(
            [api](const QString& path) { return api->DownloadImageAsync(path); });
        return api;
    };
    services.botApi = makeApi<BotApi>;
    services.velkApi = makeApi<VelkApi>;
    return services;
}
