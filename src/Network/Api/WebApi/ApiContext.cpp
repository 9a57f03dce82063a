/*
 * Builds the lookup functions through which API clients reach the app's objects. Those made from
 * an app root look through a QPointer at each call, so a context may outlive its root and then
 * gives null. The standalone form owns its objects instead.
 */
#include "Network/Api/WebApi/ApiContext.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "Network/Socket/Services/SocketService.h"
#include "Storage/FileManagerController.h"

#include <QPointer>

ApiContext::ApiContext(VelkManager& root) : ApiContext(&root) {}

ApiContext::ApiContext(VelkManager* root) {
    if (!root) return;
    // Taken once, unlike the lookups below: a config that the root gets later does not reach this
    // context.
    networkConfig = root->networkConfig;
    const QPointer<VelkManager> kept = root;
    findUserData = [kept] { return kept ? kept->userData : nullptr; };
    findFiles = [kept]() -> std::shared_ptr<FileManager> {
        return kept && kept->fileManagerController ? kept->fileManagerController->fileManager : nullptr;
    };
    findUserApi = [kept] { return kept ? kept->userApi : nullptr; };
    findSocket = []() -> AccountSocket* {
        return Network::SocketService::IsInitialized() ? &Network::SocketService::Instance() : nullptr;
    };
    syncNotifications = [kept]() -> QCoro::Task<> {
        // The hook is read at call time, so it may be set after contexts have been made.
        if (kept && notificationSyncOf) co_await notificationSyncOf(kept);
    };
}

ApiContext ApiContext::standalone(std::shared_ptr<NetworkConfigAsset> config,
                                  std::shared_ptr<FileManager> files) {
    ApiContext context;
    context.networkConfig = std::move(config);
    // The capture is made once, so all lookups and copies of the context share one UserData.
    context.findUserData = [data = std::make_shared<UserData>()] { return data; };
    context.findFiles = [files] { return files; };
    // Made while findUserApi is still empty; otherwise the API could end up owning itself through
    // its context.
    const auto userApi = std::make_shared<UserApi>(context);
    context.findUserApi = [userApi] { return userApi; };
    return context;
}

int ApiContext::tokenUserId() const {
    const auto data = userData();
    return data && data->token ? data->token->UserId : 0;
}

void ApiContext::storeUser(const std::shared_ptr<User>& user) const {
    if (const auto data = userData()) data->user = user;
    // The save is detached: the caller neither waits for it nor learns how it ended.
    if (const auto files = this->files())
        host::detach([files, user]() -> QCoro::Task<> { co_await files->SaveUserOnFileAsync(user); });
}
