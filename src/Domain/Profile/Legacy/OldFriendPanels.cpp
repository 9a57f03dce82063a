/*
 * Runs the older friend panels: a user card, the request buttons, a user search and five lists.
 * Each keeps its own state and emits changed for the QML side. Friend operations and the search go
 * through tryOld, so a NotImplementedError ends in a warning; only the card's user is loaded in a
 * detached task.
 */
#include "OldFriendPanels.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/FriendApi.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "UI/Pages/Wanted.h"

// Relations, as Friend::FriendStatusId has them
static constexpr int None = 0, Friends = 1, Sent = 2, Received = 4, Blocked = 8;

//! Calls an operation that the server no longer has; the caller goes on as it was.
template <class Call>
static void tryOld(Call call) {
    // Any other exception passes through to the caller.
    try {
        call();
    } catch (const NotImplementedError& error) {
        VelkLog::Warning(QString::fromUtf8(error.what()));
    }
}
static FriendApi& oldApi() { return *VelkManager::Instance()->friendApi; }
static int ownId() {
    const auto& user = VelkManager::Instance()->userData->user;
    return user ? user->Id : 0;
}

// Card

void PanelMiniProfile::SetData(const Friend& relation) {
    m_relation = relation;
    applyRelation();
    host::detach(load(relation.FriendId), QStringLiteral("card of a user"));
}

QCoro::Task<> PanelMiniProfile::load(int userId) {
    const auto user = co_await whileAlive(this, VelkManager::Instance()->userApi->GetUserById(userId));
    if (!user) co_return; // the card keeps what it showed
    m_user = user;
    emit changed();
}

void PanelMiniProfile::applyRelation() {
    // A row without a status becomes -1 and leaves the flags as they were, without a signal. No
    // row at all counts as None and so allows a request.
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
    // Until load has brought a user there is nobody to send to, and the call does nothing.
    if (m_user) tryOld([this] { oldApi().RequestSend(ownId(), m_user->Id, Sent); });
}

void PanelMiniProfile::Block() {
    if (m_user) tryOld([this] { oldApi().RequestSend(ownId(), m_user->Id, Blocked); });
    applyRelation(); // nobody was blocked
}

void PanelMiniProfile::UnBlock() {
    if (m_user) tryOld([this] { oldApi().RequestSend(ownId(), m_user->Id, None); });
    applyRelation();
}

// Request and answer

void PanelRequestToFriend::SetRelation(const std::optional<Friend>& relation) {
    m_relation = relation;
    // A missing relation, a missing status and Received all reach the default, which keeps the
    // buttons as they are. The relation is stored even then, so the click handlers work with the
    // new one.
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

void PanelRequestToFriend::RequestButtonClick() {
    if (!m_relation) return;
    const int relation = m_relation->FriendStatusId.value_or(-1);
    // Friends have nothing to ask for; this only hides both buttons again.
    if (relation == Friends) return SetRelation(m_relation);
    if (relation == None || relation == Sent || relation == Received)
        tryOld([this, relation] {
            // None (0) sends a new request as Sent (2); Sent or Received is answered with Friends
            // (1).
            oldApi().RequestSend(ownId(), m_relation->FriendId, relation == None ? Sent : Friends);
        });
}

void PanelRequestToFriend::RejectButtonClick() {
    if (m_relation) tryOld([this] { oldApi().RequestSend(ownId(), m_relation->FriendId, None); });
}

// Search

void PanelAddFriend::ChooseFilter(SearchBy by) {
    static const QString placeholders[] = {"Search by Id", "Search by Name", "Search by UserName",
                                           "Search by PhoneNumber(09123456789)", "Search by E-mail Address"};
    // The filter is also the index into the placeholders, so a value outside 0 to 4 must stop
    // here. A new filter needs its text at the same position.
    if (by < id || by > email) return;
    m_by = by;
    m_placeholder = placeholders[by];
    m_text.clear();
    m_filterShown = false;
    emit changed();
}

void PanelAddFriend::DefaultText() {
    // The filter in m_by stays, so the next search still uses it.
    m_placeholder = QStringLiteral("Search ...");
    m_text.clear();
    emit changed();
}

void PanelAddFriend::Search() {
    const VelkManager* root = VelkManager::Instance();
    // This holds for ids too: "42" is not searched for, "420" is.
    if (!root || m_text.size() < 3) return;
    auto wanted = std::make_shared<User>();
    bool isNumber = true;
    switch (m_by) {
    case id:
        // A text such as "12a" clears isNumber, and the search below is skipped; the other filters
        // leave it true.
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
    if (isNumber) tryOld([&] { root->userApi->SearchUsers(wanted); });
}

// Lists

void OldFriendList::onShown() {
    // When ask() throws, the assignment does not happen and the earlier rows stay.
    tryOld([this] { m_rows = ask(); });
    emit changed();
}

List<Friend> PanelListFriends::ask() { return oldApi().GetFriends(Friends); }
List<Friend> PanelListRequestFriend::ask() { return oldApi().GetFriends(Received); }
List<Friend> PanelBlockedListUser::ask() { return oldApi().GetFriends(Blocked); }
List<Friend> PanelFavoriteUser::ask() { return oldApi().GetFriends(Friends, 1, true); }
List<Friend> PanelMuteUser::ask() { return oldApi().GetFriends(Friends, 2, true); }

bool PanelListRequestFriend::hasNewRequests() const {
    // Reads the signed-in user's own record, not the rows of this list, so it can answer before
    // the list was ever shown.
    const auto& user = VelkManager::Instance()->userData->user;
    return user && !user->RequestFriends.isEmpty();
}
