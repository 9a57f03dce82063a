#pragma once

#include "platform/Accounts/Logins.h"
#include "platform/App/App.h"
#include "platform/Economy/Market.h"
#include "platform/Games/Games.h"
#include "platform/Lotteries/Lotteries.h"
#include "platform/Pictures/Pictures.h"
#include "platform/Profiles/Profiles.h"
#include "platform/Rewards/Spinner.h"
#include "platform/Rewards/VideoAds.h"
#include "platform/Socket/SocketHub.h"
#include "platform/Support/BugReports.h"

namespace platform {

//! All features of the platform, each with the ones it builds on. A new one is one more line here.
struct World {
    explicit World(const Settings& settings) : server(settings) {}
    ~World() { server.store.save(); }

    Server server;
    App app{server};
    Wallet wallet{server};
    Accounts accounts{server, wallet};
    Logins logins{server, accounts};
    SocketHub socket{server, [this](const QByteArray& token) { return logins.userOf(token); }};
    Pictures pictures{server};
    Market market{server, wallet};
    Profiles profiles{server, accounts, market, pictures};
    Games games{server, accounts};
    Lotteries lotteries{server, accounts};
    Spinner spinner{server, wallet};
    VideoAds videoAds{server, wallet};
    BugReports bugReports{server};
};

} // namespace platform
