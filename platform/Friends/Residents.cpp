#include "platform/Friends/Residents.h"

using namespace Qt::StringLiterals;

namespace platform {

static constexpr int AcceptAfterMs = 3000, ReplyAfterMs = 2500, Greeters = 3;

static bool isResident(int user) { return user >= Accounts::FirstPlayer && user < Accounts::FirstPerson; }

static QString reply(QRandomGenerator& random) {
    static const QStringList replies = {
        u"سلام! 👋"_s,
        u"یه دست تخته بزنیم؟"_s,
        u"الان وسط بازی‌ام، بعد می‌نویسم"_s,
        u"دمت گرم 😄"_s,
        u"خوبم، تو چطوری؟"_s,
        u"فردا شب هستی؟"_s,
        u"حکم رو خیلی دوست دارم"_s,
        u"باشه، قبول"_s,
    };
    return replies[random.bounded(int(replies.size()))];
}

Residents::Residents(Server& server, Accounts& accounts, Friends& friends, Conversations& conversations)
    : m_server(server) {
    if (!server.settings.hasResidents) return;
    accounts.onAdded([&](int user) {
        for (int i = 0; i < Greeters; ++i)
            friends.ask(Accounts::FirstPlayer + (user * 7 + i * 31) % Accounts::PlayerCount, user);
    });
    friends.onAsked([&](int user, int target) {
        if (isResident(target))
            QTimer::singleShot(AcceptAfterMs, this,
                               [&friends, user, target] { friends.accept(user, target); });
    });
    conversations.onMessage([&](const Conversations::MessageDto& message, const QList<int>& users) {
        if (isResident(message.SenderId) || message.IsDeleted || !message.ModifiedAt.isNull()) return;
        for (const int user : users) {
            if (!isResident(user)) continue;
            QTimer::singleShot(ReplyAfterMs, this, [&, user, conversation = message.ConversationId] {
                try {
                    conversations.say(user, conversation, reply(m_server.random));
                } catch (const Refusal&) {
                    // The other one has left or blocked them meanwhile
                }
                m_server.store.touch();
            });
        }
    });
}

} // namespace platform
