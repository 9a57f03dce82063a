/*
 * Drives the residents through three callbacks, on new accounts, friend requests and chat
 * messages. Requests and messages are answered by timers after a pause, so the situation may have
 * changed by then and is checked again or the refusal swallowed.
 */
#include "platform/Friends/Residents.h"

using namespace Qt::StringLiterals;

namespace platform {

static constexpr int AcceptAfterMs = 3000, ReplyAfterMs = 2500, Greeters = 3;

static bool isResident(int user) { return user >= Accounts::FirstPlayer && user < Accounts::FirstPerson; }

Residents::Residents(Server& server, Accounts& accounts, Friends& friends, Conversations& conversations)
    : m_server(server), m_conversations(conversations) {
    if (!server.settings.hasResidents) return;
    accounts.onAdded([&](int user) {
        // The choice depends on the user's number alone: for user 1000 the sums are 7000, 7031 and
        // 7062, each then reduced to a resident.
        for (int i = 0; i < Greeters; ++i)
            friends.ask(Accounts::FirstPlayer + (user * 7 + i * 31) % Accounts::PlayerCount, user);
    });
    friends.onAsked([&](int user, int target) {
        if (isResident(target))
            QTimer::singleShot(AcceptAfterMs, this,
                               [&friends, user, target] { friends.accept(user, target); });
    });
    conversations.onMessage([&](const Conversations::MessageDto& message, const QList<int>& users) {
        const int sender = message.SenderId;
        const qint64 chat = message.ConversationId;
        const auto resident = std::ranges::find_if(users, isResident);
        // Skipping residents as senders keeps them from answering one another without end. Edited
        // and deleted messages get no answer.
        if (isResident(sender) || message.IsDeleted || !message.ModifiedAt.isNull() ||
            resident == users.end() || !m_conversations.isPrivateChat(chat) || m_answering.contains(chat))
            return;
        // Several messages within the pause get one answer.
        m_answering.insert(chat);
        QTimer::singleShot(ReplyAfterMs, this,
                           [=, this, resident = *resident] { answer(resident, sender, chat); });
    });
}

void Residents::answer(int resident, int user, qint64 chat) {
    // Removed first, so that the chat can be answered again even if this reply is refused.
    m_answering.remove(chat);
    const QString later = m_server.random.bounded(2) ? u"دمت گرم 😄"_s : u"حکم رو خیلی دوست دارم"_s;
    try {
        m_conversations.say(resident, chat,
                            m_conversations.hasHeard(user, resident, chat) ? later : u"سلام! 👋"_s);
    } catch (const Refusal&) {
        // The other one has left or blocked them meanwhile
    }
    m_server.store.touch();
}

} // namespace platform
