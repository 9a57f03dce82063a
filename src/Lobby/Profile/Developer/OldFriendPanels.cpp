/*
 * Fills and drives the older friend card, request buttons, search and lists. A click or a showing
 * reaches the server's old operations through tryOld, which turns a NotImplementedError into a
 * logged warning. Relation codes decide both which buttons show and which new relation a click
 * asks for. Loading the card's user is the one call that runs as a coroutine, outside tryOld.
 */
#include "Lobby/Profile/Developer/OldFriendPanels.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/FriendApi.h"
#include "Network/Api/WebApiClient/UserApi.h"

// Relations, as Friend::FriendStatusId has them
static constexpr int None = 0, Friends = 1, Sent = 2, Received = 4, Blocked = 8;

//! Calls an operation that the server no longer has; the caller goes on as it was.
template <class Call>
static void tryOld(Call call) {
    // Only NotImplementedError stops here; other exceptions reach the caller. Whatever the lambda
    // would do after the throwing call, such as storing its result, is skipped.
    try {
        call();
    } catch (const NotImplementedError& error) {
        VelkLog::Warning(QString::fromUtf8(error.what()));
    }
}
static FriendApi& oldApi() { return *VelkManager::Instance()->friendApi; }
// Card

void PanelMiniProfile::SetData(const Friend& relation) {
    // The buttons follow the relation at once, while the user's record arrives later from load.
    m_relation = relation;
    applyRelation();
    host::detach(load(relation.FriendId), QStringLiteral("card of a user"));
}

void PanelMiniProfile::SetData(const std::shared_ptr<User>& user) {
    tryOld([&] { oldApi().GetFriends(user->Id); });
}

QCoro::Task<> PanelMiniProfile::load(int userId) {
    const auto user = co_await whileAlive(this, VelkManager::Instance()->userApi->GetUserById(userId));
    if (!user) co_return; // the card keeps what it showed
    m_user = user;
    m_card.SetUserData(user);
    emit changed();
}

void PanelMiniProfile::applyRelation() {
    // A card without a relation counts as None, but a relation without a status becomes -1. That
    // matches no known code, so the flags stay as they were, as they do for a value such as 3.
    const int relation = m_relation ? m_relation->FriendStatusId.value_or(-1) : None;
    if (relation != None && relation != Friends && relation != Sent && relation != Received &&
        relation != Blocked)
        return;
    m_canSend = relation == None;
    m_canBlock = relation != Blocked;
    m_canUnblock = relation == Blocked;
    m_hasScore = relation != Blocked;
    emit changed();
}

void PanelMiniProfile::SendRequest() {
    if (m_user) tryOld([this] { oldApi().RequestSend(ownUserId(), m_user->Id, Sent); });
}

void PanelMiniProfile::Block() {
    if (m_user) tryOld([this] { oldApi().RequestSend(ownUserId(), m_user->Id, Blocked); });
    applyRelation(); // nobody was blocked
}

void PanelMiniProfile::UnBlock() {
    if (m_user) tryOld([this] { oldApi().RequestSend(ownUserId(), m_user->Id, None); });
    applyRelation();
}

// Request and answer

void PanelRequestToFriend::SetRelation(const std::optional<Friend>& relation) {
    m_relation = relation;
    // Received, Blocked and a missing status end in the default case: the buttons stay, though
    // m_relation has already changed and later clicks act on it.
    switch (relation ? relation->FriendStatusId.value_or(-1) : -1) {
    case Sent:
        m_requestShown = m_rejectShown = true;
        m_requestEnabled = false;
        break;
    case Friends:
        m_requestShown = m_rejectShown = false;
        break;
    case None:
        m_requestShown = m_requestEnabled = true;
        m_rejectShown = false;
        break;
    default:
        return;
    }
    emit changed();
}

void PanelRequestToFriend::SetStranger() {
    // Borrows the None case to set the buttons. The relation is cleared afterwards because
    // SetRelation has stored this made-up one, which names no user; without a relation both clicks
    // return early.
    SetRelation(Friend{.FriendStatusId = quint8(None)});
    m_relation.reset();
    requestButtonText = QStringLiteral("Send Request");
    emit changed();
}

void PanelRequestToFriend::RequestButtonClick() {
    if (!m_relation) return;
    const int relation = m_relation->FriendStatusId.value_or(-1);
    if (relation == Friends) return SetRelation(m_relation);
    // None (0) asks for Sent (2); Sent or Received asks for Friends (1), so accepting a request
    // goes from 4 to 1. Blocked and a missing status do nothing.
    if (relation == None || relation == Sent || relation == Received)
        tryOld([this, relation] {
            oldApi().RequestSend(ownUserId(), m_relation->FriendId, relation == None ? Sent : Friends);
        });
}

void PanelRequestToFriend::RejectButtonClick() {
    if (m_relation) tryOld([this] { oldApi().RequestSend(ownUserId(), m_relation->FriendId, None); });
}

// Search

void PanelAddFriend::ShowFilter() {
    m_filterShown = true;
    emit changed();
}

void PanelAddFriend::CancelFilter() {
    m_filterShown = false;
    m_switches[m_by] = m_by == username;
    emit changed();
}

void PanelAddFriend::ApplyFilter() {
    static const QString placeholders[] = {"Search by Id", "Search by Name", "Search by UserName",
                                           "Search by PhoneNumber(09123456789)", "Search by E-mail Address"};
    // A switch's position is its SearchBy value and also the index into placeholders, so all three
    // must keep one order. With switches 1 and 3 on, indexOf gives 1 and the search goes by name.
    const qsizetype chosen = m_switches.indexOf(true);
    if (chosen >= 0) m_by = SearchBy(chosen);
    m_placeholder = placeholders[m_by];
    m_text.clear();
    m_filterShown = false;
    emit changed();
}

void PanelAddFriend::DefaultText() {
    m_placeholder = QStringLiteral("Search ...");
    m_text.clear();
    emit changed();
}

void PanelAddFriend::Search() {
    const VelkManager* root = VelkManager::Instance();
    // The limit counts characters for ids too: "42" is not looked up, "420" is.
    if (!root || m_text.size() < 3) return;
    auto wanted = std::make_shared<User>();
    bool isNumber = true;
    switch (m_by) {
    case id:
        wanted->Id = m_text.toInt(&isNumber);
        break;
    case name:
        wanted->Name = m_text;
        break;
    case username:
        wanted->Username = m_text;
        break;
    case phoneNumber:
        wanted->PhoneNumber = m_text;
        break;
    case email:
        wanted->Email = m_text;
        break;
    }
    // Only the id case can clear isNumber: "12a" fails in toInt, and nothing is asked rather than
    // searching for the 0 that it returns.
    if (isNumber) tryOld([&] { root->userApi->SearchUsers(wanted); });
}

// Rows

void FriendInfo::SetData(const Friend& row) {
    m_row = row;
    emit changed();
}

void FriendInfo::Mute() {
    tryOld([this] { oldApi().SetMute(ownUserId(), m_row.FriendId, !muted()); });
}

void FriendInfo::Favorite() {
    tryOld([this] { oldApi().SetFavorite(ownUserId(), m_row.FriendId, !favourite()); });
}

void FriendInfo::Block() {
    tryOld([this] { oldApi().RequestSend(ownUserId(), m_row.FriendId, Blocked); });
}

void FriendInfo::UnBlock() {
    tryOld([this] { oldApi().RequestSend(ownUserId(), m_row.FriendId, None); });
}

// Lists

void OldFriendList::onShown() {
    // If ask throws, the rows of the last success stay; changed goes out either way.
    tryOld([this] { m_rows = ask(); });
    emit changed();
}

List<Friend> PanelListFriends::ask() { return oldApi().GetFriends(Friends); }
List<Friend> PanelListRequestFriend::ask() { return oldApi().GetFriends(Received); }
List<Friend> PanelBlockedListUser::ask() { return oldApi().GetFriends(Blocked); }
List<Friend> PanelFavoriteUser::ask() { return oldApi().GetFriends(Friends, 1, true); }
List<Friend> PanelMuteUser::ask() { return oldApi().GetFriends(Friends, 2, true); }

QVariantList OldFriendList::rows() const {
    QVariantList rows;
    for (const Friend& row : m_rows)
        rows.append(QVariant::fromValue(row));
    return rows;
}

bool PanelListRequestFriend::hasNewRequests() const {
    // Reads the signed-in user's record rather than the rows, so the answer does not depend on the
    // list having been shown.
    const auto& user = VelkManager::Instance()->userData->user;
    return user && !user->RequestFriends.isEmpty();
}
