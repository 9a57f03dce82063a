#pragma once

#include "Network/NetworkConfig/ServerEndpoint.h"
#include "Network/NetworkConfig/ServerHosts.h"

#include <QColor>

#include <memory>

//! One deployment of the servers.
struct ServerEnvironmentConfig {
    Q_GADGET
    FIELD(QString, Name) = QStringLiteral("New Environment");
    FIELD(QColor, Color) = QColor::fromRgbF(0.5f, 0.5f, 0.5f); //!< marks it in the developer tools
    FIELD(::ServerEndpoint, WebApi);
    FIELD(::ServerEndpoint, Socket);
    FIELD(::ServerEndpoint, Asset); //!< pictures
    FIELD(std::optional<::ServerEndpoint>,
          Analytics) = ::ServerEndpoint{.Address = QString(ServerHosts::Analytics)};
};

//! The server environments and which of them is in use. Requests read their address anew each time, so a
//! change shows with the next one. For the main thread.
class NetworkConfigAsset {
public:
    //! The environments of the shipped app: that of the local platform is active. The environment variable
    //! VELK_SERVER ("http://host:port") names another server for everything; VELK_API_URL, VELK_SOCKET_URL,
    //! VELK_ASSET_URL and VELK_ANALYTICS_URL name single ones.
    static std::shared_ptr<NetworkConfigAsset> Shipped();
    //! A settings asset of this name is taken by a new app root in place of the shipped one.
    static constexpr const char* AssetName = "NetworkConfig";

    List<ServerEnvironmentConfig> Environments = List<ServerEnvironmentConfig>::emptyList();
    int ActiveEnvironmentIndex = 0;

    //! Null when there are none. An index that names none becomes 0.
    ServerEnvironmentConfig* ActiveEnvironment();

    // Empty where the active environment has nothing
    QString WebApiServerAddress() { return endpoint(Server::WebApi).Address; }
    QString WebApiServerPort() { return endpoint(Server::WebApi).Port; }
    QString SocketServerAddress() { return endpoint(Server::Socket).Address; }
    QString SocketServerPort() { return endpoint(Server::Socket).Port; }
    QString AssetServerAddress() { return endpoint(Server::Asset).Address; }
    QString AssetServerPort() { return endpoint(Server::Asset).Port; }
    QString AnalyticsServerAddress() { return endpoint(Server::Analytics).Address; }
    QString AnalyticsServerPort() { return endpoint(Server::Analytics).Port; }
    QString FullWebApiUrl() { return endpoint(Server::WebApi).FullUrl(); }
    QString FullSocketUrl() { return endpoint(Server::Socket).FullUrl(); }
    QString FullAssetUrl() { return endpoint(Server::Asset).FullUrl(); }
    QString FullAnalyticsUrl() { return endpoint(Server::Analytics).FullUrl(); }

    //! Activates the environment of exactly that name. False, and no change, when there is none.
    bool SetEnvironment(const QString& name);
    void ChangeToOnlineServer();
    void ChangeToStagingServer();
    void ChangeToLocalServer();

    //! Adds the three standard environments to an empty list, and to all of them an analytics address where
    //! it is missing.
    void InitializeDefaults();

private:
    enum class Server { WebApi, Socket, Asset, Analytics };
    ServerEndpoint endpoint(Server server);
};
