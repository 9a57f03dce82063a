#pragma once

#include <functional>
#include <memory>

class AppApi;
class BotApi;
class FileManagerController;
class FriendApi;
class GameApi;
class GamesManager;
class InviteApi;
class NetworkConfigAsset;
class RoomApi;
class SocketConnection;
class TicketMessageApi;
class TokenApi;
class UserApi;
class VelkApi;
class VelkLocalization;
class VelkManager;
namespace Network {
class SocketController;
}

//! How the app root makes each of its services. A factory may give null or throw: the start then fails.
struct ServiceFactories {
    template <class Service>
    using Factory = std::function<std::shared_ptr<Service>(VelkManager&)>;

    Factory<GamesManager> gamesManager;
    Factory<FileManagerController> fileManagerController;
    Factory<NetworkConfigAsset> networkConfig;
    Factory<Network::SocketController> socketController;
    Factory<SocketConnection> socketConnection;
    Factory<VelkLocalization> velkLocalization;
    Factory<UserApi> userApi;
    Factory<GameApi> gameApi;
    Factory<RoomApi> roomApi;
    Factory<TicketMessageApi> ticketMessageApi;
    Factory<FriendApi> friendApi;
    Factory<InviteApi> inviteApi;
    Factory<TokenApi> tokenApi;
    Factory<AppApi> appApi;
    Factory<BotApi> botApi;
    Factory<VelkApi> velkApi;

    //! The services of the shipped app.
    static ServiceFactories shipped();
};
