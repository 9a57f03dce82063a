#pragma once

#include "platform/Accounts/Logins.h"
#include "platform/Analytics/Events.h"
#include "platform/App/App.h"
#include "platform/Economy/Market.h"
#include "platform/Friends/Residents.h"
#include "platform/Friends/UserReports.h"
#include "platform/Games/Leaderboard.h"
#include "platform/Lotteries/Lotteries.h"
#include "platform/Pictures/Pictures.h"
#include "platform/Profiles/Profiles.h"
#include "platform/Rewards/Calendar.h"
#include "platform/Rewards/Invites.h"
#include "platform/Rewards/Mining.h"
#include "platform/Rewards/SocialRewards.h"
#include "platform/Rewards/Spinner.h"
#include "platform/Rewards/VideoAds.h"
#include "platform/Rooms/Hall.h"
#include "platform/Socket/Pushes.h"
#include "platform/Support/BugReports.h"
#include "platform/Support/Inbox.h"
#include "platform/Support/Notifications.h"
#include "platform/Support/SupportChat.h"
#include "platform/Support/Tickets.h"
#include "platform/Voice/Voice.h"

namespace platform {

//! All features of the platform, each with the ones it builds on. A new one is one more line here.
struct World {
    explicit World(const Settings& settings) : server(settings) {
        accounts.setIsConnected([this](int user) { return socket.isOnline(user); });
        logins.onUnmapped([this](int device) { socket.disconnectDevice(device); });
        invites.onInvited([this](int inviter, int invited) {
            if (!friends.areFriends(inviter, invited)) friends.ask(inviter, invited);
        });
        voice.setSeatCheck([this](int user, qint64 id) {
            const auto room = hall.rooms.find(id);
            const auto present = room && room->IsVoice != false ? seats::of(*room, user) : nullptr;
            return present && seats::isSeated(*present);
        });
        voice.relay().hears = [this](int user, int speaker) { return !friends.hasSilenced(user, speaker); };
        hall.rooms.onSeatsChanged([this](const ::Room& room) { voice.checkSeats(room.Id); });
        hall.rooms.onClosed([this](const ::Room& room) { voice.close(room.Id); });
        hall.matches.onVoiceRule([this](qint64 room, const QString& phase, const auto& users) {
            std::map<int, VoiceGrants> grants;
            for (const auto& [user, rights] : users)
                grants[user] = {.canPublish = rights.speaks, .canSubscribe = rights.hears};
            voice.setPolicy(room, phase, {.canPublish = false, .canSubscribe = false}, grants);
        });
    }
    ~World() { server.store.save(); }

    Server server;
    App app{server};
    Wallet wallet{server};
    Accounts accounts{server, wallet};
    Logins logins{server, accounts};
    SocketHub socket{server, [this](const QByteArray& token) -> SocketHub::Client {
                         const Login* login = logins.find(token);
                         if (!login) return {};
                         return {login->userId, login->deviceId, login->accessEnds};
                     }};
    Pictures pictures{server};
    Market market{server, wallet};
    Profiles profiles{server, accounts, market, pictures};
    Games games{server, accounts};
    Leaderboard leaderboard{server, accounts, games};
    Lotteries lotteries{server, accounts, wallet};
    Spinner spinner{server, wallet};
    VideoAds videoAds{server, wallet};
    Calendar calendar{server, wallet};
    Mining mining{server, accounts, wallet};
    SocialRewards socialRewards{server, wallet};
    Invites invites{server, accounts, wallet, games};
    Friends friends{server, accounts};
    UserReports userReports{server, accounts};
    Stickers stickers{server, wallet};
    Conversations conversations{server, accounts, friends, stickers};
    Residents residents{server, accounts, friends, conversations};
    Pushes pushes{socket, wallet, conversations};
    Hall hall{server, socket, accounts, wallet, games, lotteries, friends, conversations, stickers};
    Inbox inbox{server, accounts};
    SupportChat supportChat{server};
    Tickets tickets{server};
    Notifications notifications{server};
    BugReports bugReports{server};
    Events events{server};
    Voice voice{server, socket};
};

} // namespace platform
