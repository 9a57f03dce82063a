/*
 * Keeps the server's conversation list in _allConversations and derives from it the rows of the
 * chosen tab and search, and the unread badges. A fetch replaces the whole list, while new
 * messages, removals and an account change alter it in between. _listVersion voids an answer that
 * was asked for before such a change, and m_isFetchWanted makes one more fetch follow the running
 * one. Code that changes the list must therefore raise one of the two, and then bring rows and
 * badges up to date. Deleting goes from a question over the server's answer to
 * RemoveConversation().
 */
#include "SocialUIManager.h"

#include "ChatPageController.h"
#include "Core/App/VelkManager.h"
#include "Core/Records/Utility.h"
#include "Host/Layout/TextTools.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/AccountChange.h"
#include "Network/Api/WebApiClient/SocialFeaturesApi.h"
#include "Network/Socket/Services/SocketService.h"
#include "UI/Connection/ConnectionNotices.h"
#include "UI/Popups/PopupManager.h"

using namespace Velk::Model::Social;

// The dots come on top of this: a text of 30 stays whole, one of 31 is cut and gets them.
static constexpr int PreviewLength = 30;

// Rows

static bool isOfTab(const ConversationDto& conversation, int tab) {
    // Each tab but All and PrivateChat compares with GameRoom. A conversation of a third type is
    // therefore listed under All alone.
    return tab == SocialUIManager::All ||
           conversation.Type == (tab == SocialUIManager::PrivateChat ? u"PrivateChat" : u"GameRoom");
}

// In a private chat the other user's name goes first, and the conversation's own name is the
// fallback when that is empty.
static QString nameOf(const ConversationDto& conversation) {
    return conversation.Type == u"PrivateChat" && !conversation.OtherUserName.isEmpty()
               ? conversation.OtherUserName
               : conversation.Name;
}

static QString shownPreview(const QString& text) {
    if (text.isEmpty()) return QStringLiteral("بدون پیام");
    if (text.size() <= PreviewLength) return text;
    return host::cutText(text, PreviewLength) + QStringLiteral("...");
}

static QString shownHour(const QString& time) {
    // A time that can't be parsed gives a null string, so the row stays without an hour instead of
    // showing a wrong one.
    const auto sent = DateTime::fromText(time.toStdString());
    return sent ? Utility::InTehran(*sent).time().toString(QStringLiteral("HH:mm")) : QString();
}

// Both the full rebuild and the update of a single row take their maps from here, so the two have
// the same fields.
static QVariantMap rowOf(const ConversationDto& conversation) {
    QVariantMap row{{"id", conversation.Id},
                    {"name", nameOf(conversation)},
                    {"avatar", conversation.OtherUserAvatar},
                    {"preview", shownPreview(conversation.LastMessagePreview)},
                    {"time", shownHour(conversation.LastMessageAt)},
                    {"unread", conversation.UnreadCount},
                    {"room", conversation.TypeId == ConversationTypes::GameRoom}};
    // Stays a null pointer when there is no other user; the key is set all the same, so every row
    // has it.
    std::shared_ptr<User> user;
    if (conversation.OtherUserId) {
        user = std::make_shared<User>();
        user->Id = *conversation.OtherUserId;
        user->Avatar = conversation.OtherUserAvatar;
    }
    row["user"] = QVariant::fromValue(user);
    return row;
}

void SocialUIManager::RefreshScrollView() {
    // A search of blanks alone filters nothing. Other text is compared as it was typed, with its
    // outer blanks.
    const QString query = m_search.trimmed().isEmpty() ? QString() : m_search;
    QList<QVariantMap> rows;
    // The const view keeps the loop from detaching the implicitly shared list, which could copy
    // it.
    for (const ConversationDto& conversation : std::as_const(_allConversations))
        if (isOfTab(conversation, _currentTab) &&
            (query.isEmpty() || conversation.Name.contains(query, Qt::CaseInsensitive) ||
             conversation.LastMessagePreview.contains(query, Qt::CaseInsensitive)))
            rows.append(rowOf(conversation));
    m_rows.show(rows);
}

void SocialUIManager::UpdateUnreadBadges() {
    int privateChats = 0, rooms = 0;
    for (const ConversationDto& conversation : std::as_const(_allConversations)) {
        if (isOfTab(conversation, PrivateChat)) privateChats += conversation.UnreadCount;
        if (isOfTab(conversation, GameRoom)) rooms += conversation.UnreadCount;
    }
    // The order follows ConversationTabType, so a tab's number is also its index here. With 3
    // unread in private chats and 2 in rooms this becomes {5, 3, 2}.
    m_badges = {privateChats + rooms, privateChats, rooms};
    emit badgesChanged();
}

// The list

void SocialUIManager::listen() {
    // Call this once, when userData exists: a second call would connect everything a second time.
    VelkManager* root = VelkManager::Instance();
    connect(&AccountChange::instance(), &AccountChange::happened, this, &SocialUIManager::forget);
    Network::onEachConnection(this, [this] { refresh(); });
    // With a token at hand the first fetch starts now, without regard to when a connection comes.
    if (root->userData->token) refresh();
}

void SocialUIManager::refresh() {
    host::detach(FetchAndDisplayConversationsAsync(), QStringLiteral("conversations"));
}

void SocialUIManager::forget() {
    // An answer still on its way belongs to the account that has just gone; the new version keeps
    // fetchOnce() from applying it.
    ++_listVersion;
    _allConversations.clear();
    m_search.clear();
    // Back to the state in which no answer has come, so the next account isn't told that it has no
    // conversations.
    m_emptyText.clear();
    RefreshScrollView();
    UpdateUnreadBadges();
    emit changed();
}

QCoro::Task<> SocialUIManager::FetchAndDisplayConversationsAsync() {
    // One at a time. What happened during one may be missing in it, so one more follows
    m_isFetchWanted = true;
    // Whoever awaits this call gets control back here at once, before the running fetch has
    // brought its list.
    if (m_isFetching) co_return;
    m_isFetching = true;
    // The flag is lowered before the fetch starts, so a wish raised during it survives. Three
    // calls of refresh() during one fetch lead to one more fetch, not three.
    while (std::exchange(m_isFetchWanted, false))
        co_await fetchOnce();
    m_isFetching = false;
}

QCoro::Task<> SocialUIManager::fetchOnce() {
    // Taken before the request leaves. If it is 4 now and RemoveConversation() makes it 5 during
    // the wait, the answer may still hold the removed row and is dropped.
    const int version = _listVersion;
    SocialFeaturesApi api(VelkManager::Instance());
    const auto conversations = co_await whileAlive(this, api.GetConversations());
    if (version != _listVersion) {
        m_isFetchWanted = true; // it may be older than what has changed here
        co_return;
    }
    // A null list means failure, an empty one means that there are no conversations. On failure
    // the rows known so far stay.
    if (conversations.isNull()) {
        VelkLog::Error(QStringLiteral("[SocialUIManager] Failed to fetch conversations."));
        // A text from an earlier answer or failure is kept, so this reason appears only if nothing
        // has been said yet.
        if (m_emptyText.isEmpty()) m_emptyText = ConnectionNotices::whyUnknown(QStringLiteral("گفتگوهایت"));
        emit changed();
        co_return;
    }
    _allConversations = conversations;
    m_emptyText = QStringLiteral("گفتگویی نیست");
    // The open page was given PeerLeft when it opened and doesn't read this list, so a newer value
    // has to be handed to it.
    ChatPageController* page = ChatPageController::ActiveInstance();
    if (page && page->HasOpenConversation())
        if (const ConversationDto* shown = find(page->CurrentConversationId()))
            page->UpdatePeerLeft(shown->PeerLeft);
    RefreshScrollView();
    UpdateUnreadBadges();
    emit changed();
}

// The pointer leads into the list itself. Don't keep it across a co_await or a change of the list,
// which may move or remove the element.
SocialUIManager::ConversationDto* SocialUIManager::find(qint64 id) {
    const auto found = std::ranges::find(_allConversations, id, &ConversationDto::Id);
    return found == _allConversations.end() ? nullptr : &*found;
}

void SocialUIManager::OnSearchTextChanged(const QString& text) {
    if (text == m_search) return;
    m_search = text;
    emit changed();
    RefreshScrollView();
}

void SocialUIManager::SwitchTab(int tab) {
    if (tab == _currentTab) return;
    _currentTab = tab;
    emit changed();
    RefreshScrollView();
}

void SocialUIManager::OnNewMessageReceived(qint64 conversationId, const QString& messagePreview,
                                           DateTime messageTime, qint64 messageId) {
    ConversationDto* conversation = find(conversationId);
    // A conversation not listed yet comes with its name and count from the server, so nothing is
    // counted here.
    if (!conversation) return refresh();
    // With 120 as the last known id, 118 and 120 are dropped and 121 is counted. An id of 0 means
    // unknown, and such a message is counted each time.
    if (messageId && messageId <= conversation->LastMessageId.value_or(0)) return;
    if (messageId) conversation->LastMessageId = messageId;
    // Unlike a raised _listVersion, this lets the running answer be applied and only has another
    // fetch follow. When none is running the flag stays false.
    m_isFetchWanted = m_isFetching; // the list on its way may be older
    ++conversation->UnreadCount;
    conversation->PeerLeft = false; // whoever writes is back
    conversation->LastMessagePreview = messagePreview;
    // Stored as text, like the server's values, because rowOf() parses it again.
    conversation->LastMessageAt = QString::fromStdString(messageTime.toFullText());
    UpdateUnreadBadges();
    // The conversation keeps its place in _allConversations; the server's order comes with the
    // next fetch.
    m_rows.update(rowOf(*conversation));
    VelkLog::Log(QStringLiteral("[SocialUIManager] New message in conversation %1, unread: %2")
                     .arg(conversationId)
                     .arg(conversation->UnreadCount));
}

void SocialUIManager::RemoveConversation(qint64 id) {
    // A list requested before the removal could bring the conversation back.
    ++_listVersion;
    _allConversations.removeIf([id](const ConversationDto& conversation) { return conversation.Id == id; });
    RefreshScrollView();
    UpdateUnreadBadges();
    ChatPageController* page = ChatPageController::ActiveInstance();
    if (page && page->CurrentConversationId() == id) page->CloseConversation();
}

void SocialUIManager::MarkPeerLeft(qint64 id) {
    // The rows carry no PeerLeft, so they needn't be rebuilt; the value is read when the
    // conversation is opened.
    ++_listVersion;
    if (ConversationDto* conversation = find(id)) conversation->PeerLeft = true;
}

bool SocialUIManager::OnClickItem(qint64 id) {
    const ConversationDto* conversation = find(id);
    if (!conversation) return false;
    auto* page = host::Scenes::instance()->find<ChatPageController>(true);
    if (!page) {
        VelkLog::Error(QStringLiteral("[ConversationUIItem] ChatPageController not found."));
        return false;
    }
    // nameOf() gives the page the same title as the row that was clicked.
    page->OpenConversation(id, nameOf(*conversation), conversation->AvatarPic, conversation->OtherUserId,
                           conversation->PeerLeft);
    return true;
}

// Deleting

void SocialUIManager::OnClickDeleteConversation(qint64 id) {
    const ConversationDto* conversation = find(id);
    if (!conversation || conversation->TypeId == ConversationTypes::GameRoom || m_deletePending.contains(id))
        return;
    // Set before the coroutine starts, so that a second click can't ask again while the members
    // are being loaded. The conversation is passed as a copy, since the list may change during
    // that wait.
    m_deletePending.insert(id);
    host::detach(askToDelete(*conversation), QStringLiteral("conversation"));
}

QCoro::Task<> SocialUIManager::askToDelete(ConversationDto conversation) {
    const qint64 id = conversation.Id;
    bool endsForAll = false;
    if (conversation.TypeId == ConversationTypes::Group ||
        conversation.TypeId == ConversationTypes::Channel) {
        endsForAll = conversation.UserRole == ConversationRoles::Admin;
        // Only an admin's deletion can end it for all, and only if no other admin remains. When
        // user 7 is admin and user 9 is too, none_of gives false and the plain question is shown.
        // If the members can't be loaded the value stays true, so the stronger warning is given.
        if (endsForAll) {
            SocialFeaturesApi api(VelkManager::Instance());
            const auto members = co_await whileAlive(this, api.GetConversationMembersAsync(id));
            const auto& user = VelkManager::Instance()->userData->user;
            if (members.IsSuccess() && !members.Value().isNull())
                endsForAll = std::ranges::none_of(members.Value(), [&](const ConversationMember& member) {
                    return !member.IsRemoved && member.RoleId == ConversationRoles::Admin &&
                           member.UserId != 0 && (!user || member.UserId != user->Id);
                });
        }
    }
    // Must be released before the question: DeleteConversation() tests the same set and would
    // otherwise return at once. It also leaves nothing to undo when the user declines.
    m_deletePending.remove(id);
    // It may have been removed while the members were loading.
    if (!find(id)) co_return;
    PopupManager::Instance()->ShowConfirm(
        QStringLiteral("حذف گفتگو"),
        endsForAll
            ? QStringLiteral(
                  "اگر مدیر دیگری وجود نداشته باشد، این گفتگو برای همه حذف خواهد شد. آیا ادامه می دهید؟")
            : QStringLiteral("آیا از حذف این گفتگو مطمئن هستید؟"),
        {this, [this, id] { return DeleteConversation(id); }}, {}, QStringLiteral("حذف"),
        QStringLiteral("انصراف"));
}

QCoro::Task<> SocialUIManager::DeleteConversation(qint64 id) {
    // Two questions for one conversation may both be confirmed; the second finds the id here and
    // sends nothing.
    if (m_deletePending.contains(id)) co_return;
    m_deletePending.insert(id);
    SocialFeaturesApi api(VelkManager::Instance());
    const auto answer = co_await whileAlive(this, api.DeleteConversationAsync(id));
    m_deletePending.remove(id);
    // Status and code must both match. These two answers count as success and remove the row,
    // while a 404 with another code leaves it and shows the toast.
    const bool isGoneAlready = (answer.HttpStatus() == 404 && answer.ErrorCode() == 2020) ||
                               (answer.HttpStatus() == 403 && answer.ErrorCode() == 2005);
    if (answer.IsSuccess() || isGoneAlready)
        RemoveConversation(id);
    else
        PopupManager::Instance()->ShowErrorToast(QStringLiteral("حذف گفتگو انجام نشد. دوباره تلاش کنید."), 3);
}
