#pragma once

#include "Core/Records/UserData.h"

#include <QCoro/QCoroTask>

#include <functional>
#include <memory>

class FileManager;
class NetworkConfigAsset;
class UserApi;
class VelkManager;

//! What a change of account asks of the connection to the socket server.
class AccountSocket {
public:
    virtual ~AccountSocket() = default;

    //! Grows with every change of account, connection and disconnection.
    virtual int AccountGeneration() const = 0;
    //! Makes late results of the present account invalid.
    virtual void InvalidateAccountSession() = 0;
    virtual void Connect(const QString& accessToken, const QString& refreshToken, int userId) = 0;
    virtual void Disconnect() = 0;
};

//! What the clients of the web API use of the app. The app root converts to one, so clients are made with
//! `SomeApi(root)`; each function may give null.
struct ApiContext {
    ApiContext() = default;
    ApiContext(VelkManager& root);
    ApiContext(VelkManager* root);
    //! For programs without an app root: user data of its own, no socket and no notifications.
    static ApiContext standalone(std::shared_ptr<NetworkConfigAsset> config,
                                 std::shared_ptr<FileManager> files);

    std::shared_ptr<NetworkConfigAsset> networkConfig;
    std::function<std::shared_ptr<UserData>()> findUserData;
    std::function<std::shared_ptr<FileManager>()> findFiles;
    std::function<std::shared_ptr<UserApi>()> findUserApi;
    //! Null until the socket service is initialised.
    std::function<AccountSocket*()> findSocket;
    //! Brings the device's notifications in line with the server's schedule.
    std::function<QCoro::Task<>()> syncNotifications;
    //! What `syncNotifications` does for an app root. The service lies above the network: the application
    //! names it.
    static inline QCoro::Task<> (*notificationSyncOf)(VelkManager*) = nullptr;

    std::shared_ptr<UserData> userData() const { return findUserData ? findUserData() : nullptr; }
    std::shared_ptr<FileManager> files() const { return findFiles ? findFiles() : nullptr; }
    std::shared_ptr<UserApi> userApi() const { return findUserApi ? findUserApi() : nullptr; }
    AccountSocket* socket() const { return findSocket ? findSocket() : nullptr; }

    //! The user id of the stored token; 0 without one.
    int tokenUserId() const;
    //! Makes `user` the signed-in user and saves it.
    void storeUser(const std::shared_ptr<User>& user) const;
};
