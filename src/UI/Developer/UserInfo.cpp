/*
 * Fills a user card either from a complete User or from a friend's row. A User fills everything at
 * once; a row fills the names first, then fetch asks the server and adds portrait and status. Both
 * ways end in CheckStatus, which turns the friendship into the set of visible parts.
 */
#include "UI/Developer/UserInfo.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Network/Api/WebApiClient/UserApi.h"

static QCoro::Task<std::shared_ptr<User>> askServer(int userId) {
    const VelkManager* root = VelkManager::Instance();
    const auto users = root ? root->userApi : nullptr;
    if (!users) co_return std::shared_ptr<User>();
    co_return co_await users->GetUserById(userId);
}

UserInfo::UserInfo(QObject* parent) : QObject(parent), getUserById(askServer) {}

void UserInfo::SetUserData(const std::shared_ptr<User>& user) {
    // A new binding number makes any fetch still under way for an earlier user drop its answer.
    // The user must not be null, as it is dereferenced right below.
    ++m_binding;
    tempUser = user;
    m_userName = user->Username;
    m_name = user->Name;
    m_description = user->Description;
    m_status.SetStatus(*user);
    m_gem.SetGem(user->UserGem);
    m_star.SetLevel(user->UserLevel);
    m_coin.SetCoin(user->UserCoin);
    m_age.SetAge(user->RegisterDateTime);
    if (m_profileImage) m_profileImage->SetImageByUser(user);
    FriendState(*user);
}

void UserInfo::SetUserData(const Friend& row) {
    ++m_binding;
    tempFriend = row;
    m_userName = row.Username;
    m_name = row.Name;
    m_description = row.Description;
    emit changed();
    host::detach(fetch(row), "user card");
}

// The row is taken by value because the caller's reference may be gone by the time the server
// answers.
QCoro::Task<> UserInfo::fetch(Friend row) {
    const QPointer<UserInfo> self(this);
    const int binding = m_binding;
    const std::shared_ptr<User> user = co_await getUserById(row.FriendId);
    // The card may have been destroyed or bound anew during the wait; self is tested first because
    // m_binding can't be read on a destroyed card.
    if (!self || binding != m_binding) co_return;
    if (m_profileImage) m_profileImage->SetImageByUser(user);
    if (user) m_status.SetStatus(*user);
    CheckStatus(row);
}

//! The signed-in user's relation to another one, as far as it is known here.
static std::optional<Friend> relationTo(int userId) {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->userData || !root->userData->user) return {};
    const User& own = *root->userData->user;
    // The first match wins, so a friend's row is preferred to a blocked one, and that to a
    // request.
    for (const auto* rows : {&own.Friends, &own.BlockedFriends, &own.RequestFriends})
        for (const Friend& row : *rows)
            if (row.FriendId == userId) return row;
    return {};
}

void UserInfo::FriendState(const User& user) {
    const auto row = relationTo(user.Id);
    // CheckStatus leaves these two alone when there is no row, so a card reused after a blocked
    // user would keep its Unblock.
    if (!row) m_shown.setFlag(Unblock, false).setFlag(Block, false);
    CheckStatus(row);
    m_shown.setFlag(UserData, false);
    emit changed();
}

void UserInfo::FriendState(const std::optional<Friend>& row) {
    if (row) CheckStatus(row);
}

void UserInfo::CheckStatus(const std::optional<Friend>& row) {
    constexpr Parts friendship = Parts(SendRequest) | Cancel | Verify | UserData;
    // Replaces only the decided parts and keeps the rest. With no row, Unblock | UserData (8 + 32
    // = 40) loses the friendship parts (39), which leaves 8, and gains SendRequest (1), giving 9.
    const auto set = [this](Parts decided, Parts shown) { m_shown = (m_shown & ~decided) | shown; };
    if (!row) {
        set(friendship, SendRequest);
    } else {
        const Parts all = friendship | Unblock | Block;
        // A missing status becomes 255, which falls to the default and leaves the parts as they
        // were.
        switch (row->FriendStatusId.value_or(255)) {
        case 0:
            set(all, SendRequest);
            break;
        case 1:
        case 2:
            set(all, {});
            break;
        case 4:
            set(all, Parts(Cancel) | Verify);
            break;
        case 8:
        case 16:
            set(all, Unblock);
            break;
        default:
            break;
        }
    }
    emit changed();
}
