#pragma once

#include "Core/Records/Api/Conversations.h"
#include "Host/Files/AppFolders.h"
#include "Host/Log/Log.h"
#include "Network/Api/ScriptedServer.h"
#include "Network/Api/WebApi/WebApiBase.h"
#include "Network/NetworkConfig/NetworkConfigAsset.h"
#include "QtPrinters.h"
#include "Storage/FileManager.h"

#include <QCoreApplication>
#include <QCoro/QCoroTask>
#include <gtest/gtest.h>

//! A client that lets the test make any request.
class OpenApi : public WebApiBase {
public:
    explicit OpenApi(ApiContext app) : WebApiBase(std::move(app)) {}
    using WebApiBase::Delete;
    using WebApiBase::DeleteAsync;
    using WebApiBase::GetAsync;
    using WebApiBase::PostAsync;
    using WebApiBase::PostMultipartAsync;
    using WebApiBase::UseBearerToken;
};

//! A signed-in app without scenes, whose servers are all the scripted one.
class ApiTest : public testing::Test {
protected:
    using Record = DeleteConversationResponse; // some record, where none in particular matters

    ApiTest() {
        useServer(server.address());
        app.userData()->token = Token{.UserId = 7, .AccessToken = "access", .RefreshToken = "refresh"};
    }

    void useServer(const QString& address) {
        ServerEnvironmentConfig environment;
        environment.WebApi.Address = environment.Asset.Address = address;
        config->Environments = {environment};
    }

    //! Runs the event loop until the task has ended; gives its result or throws its exception.
    template <class T>
    static T wait(QCoro::Task<T> task) {
        std::optional<T> result;
        wait([](QCoro::Task<T> task, std::optional<T>& result) -> QCoro::Task<> {
            result = co_await std::move(task);
        }(std::move(task), result));
        return *std::move(result);
    }
    static void wait(QCoro::Task<> task) {
        bool isDone = false;
        std::exception_ptr error;
        const auto running = [](QCoro::Task<> task, bool& isDone,
                                std::exception_ptr& error) -> QCoro::Task<> {
            try {
                co_await std::move(task);
            } catch (...) {
                error = std::current_exception();
            }
            isDone = true;
        }(std::move(task), isDone, error);
        while (!isDone)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        if (error) std::rethrow_exception(error);
    }

    //! Whether the log has a line that ends in this text.
    bool isLogged(const QString& text) const {
        return std::any_of(lines.begin(), lines.end(),
                           [&](const QString& line) { return line.endsWith(text); });
    }

    ScriptedServer server;
    std::shared_ptr<NetworkConfigAsset> config = std::make_shared<NetworkConfigAsset>();
    std::shared_ptr<FileManager> files =
        std::make_shared<FileManager>(host::persistentFolder(), [] { return QStringLiteral("device"); });
    ApiContext app = ApiContext::standalone(config, files);

    QStringList lines; //!< of the log, but for those about its own settings
    host::LogSubscription listening = host::onLog([this](const host::LogEntry& entry) {
        if (!entry.text.startsWith("[VelkLogSettings]")) lines << entry.text;
    });
};
