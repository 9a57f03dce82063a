#include "platform/Support/SupportChat.h"

#include <QCalendar>
#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace platform {

static constexpr int MaxLength = 5000, MaxMessages = 1000, MaxConversations = 10000;
static const QString OperatorId = u"5f1e2a7c"_s;
//! Begins texts that the app writes by itself. Nobody answers those.
static const QString AppMark = u"[Velk]"_s;

SupportChat::SupportChat(Server& server) : m_server(server) {
    server.store.keep(u"supportChat"_s, m_state);
    server.routes.post(u"/v1/create_chat"_s, this, &SupportChat::create, Access::Anyone);
    server.routes.post(u"/v1/send_message_from_user"_s, this, &SupportChat::send, Access::Anyone);
    server.routes.get(u"/v1/chat_data"_s, this, &SupportChat::read, Access::Anyone);
}

void SupportChat::requireKey(const Call& call) const {
    if (call.supportKey != m_server.settings.supportKey) throw Refusal{401, 0, u"Wrong key"_s};
}

SupportConversation& SupportChat::find(const QString& chatId) {
    for (SupportConversation& conversation : m_state.conversations)
        if (!chatId.isEmpty() && conversation.chatId == chatId) return conversation;
    throw Refusal{404, 0, u"No such chat"_s};
}

QString SupportChat::newId() {
    return u"%1%2"_s.arg(m_server.random.generate64(), 16, 16, QLatin1Char('0'))
        .arg(m_server.random.generate(), 8, 16, QLatin1Char('0'));
}

const Goftino::GMessage& SupportChat::append(SupportConversation& conversation, const QString& from,
                                             const QString& text, DateTime time) {
    conversation.messages.append(
        {.message_id = newId(),
         .sender = {.from = from, .id = from == u"operator" ? OperatorId : conversation.userId},
         .date = time.toLocal().toQDateTime().toString(u"yyyy-MM-ddTHH:mm:ss"_s),
         .content = text,
         .type = u"text"_s});
    if (conversation.messages.size() > MaxMessages) conversation.messages.removeFirst();
    return conversation.messages.last();
}

Goftino::Server_create_chat_Response SupportChat::create(const Call& call, const Goftino::create_chat& body) {
    requireKey(call);
    if (body.user_message.size() > MaxLength) throw Refusal{400, 0, u"Too long"_s};
    if (m_state.conversations.size() >= MaxConversations) throw Refusal{429, 0, u"Too many chats"_s, 60};
    m_state.conversations.append({.chatId = newId(), .userId = newId()});
    SupportConversation& conversation = m_state.conversations.last();
    append(conversation, u"user"_s, body.user_message, m_server.clock.now());
    return {.status = u"success"_s, .data = {.chat_id = conversation.chatId, .user_id = conversation.userId}};
}

Goftino::GetMessageResponse SupportChat::send(const Call& call, const Goftino::send_message_from_user& body) {
    requireKey(call);
    if (body.message.isEmpty() || body.message.size() > MaxLength) throw Refusal{400, 0, u"No message"_s};
    SupportConversation& conversation = find(body.chat_id);
    answerWhatWaits(conversation);
    const DateTime now = m_server.clock.now();
    if (!body.message.contains(AppMark) && conversation.unansweredSince == DateTime())
        conversation.unansweredSince = now;
    return {.status = u"success"_s, .data = append(conversation, u"user"_s, body.message, now)};
}

//! The people answer as soon as somebody looks, dated as if they had done it in time.
void SupportChat::answerWhatWaits(SupportConversation& conversation) {
    static const QStringList answers = {
        u"سلام! پیامت رسید. چند دقیقه صبر کن تا بررسی کنیم."_s,
        u"ممنون که گفتی. ساعت بازی یا نام اتاق را هم می‌نویسی؟"_s,
        u"یادداشت شد. همکارانم پیگیری می‌کنند و همین‌جا خبر می‌دهیم."_s,
    };
    const DateTime due =
        conversation.unansweredSince.addSeconds(double(m_server.settings.supportAnswer.count()));
    if (conversation.unansweredSince == DateTime() || due > m_server.clock.now()) return;
    conversation.unansweredSince = {};
    for (Goftino::GMessage& message : conversation.messages)
        if (message.sender.from == u"user") message.is_seen = true;
    append(conversation, u"operator"_s, answers[conversation.answers++ % answers.size()], due);
}

//! A time by the Persian calendar, with or without leading zeros; none for what is no date, such as "0-0-0".
static QDateTime fromPersian(const QString& text) {
    static const QRegularExpression form(u"^(\\d+)-(\\d+)-(\\d+)T(\\d+):(\\d+):(\\d+)$"_s);
    const auto match = form.match(text);
    const auto part = [&](int group) { return match.captured(group).toInt(); };
    const QDate day(part(1), part(2), part(3), QCalendar(QCalendar::System::Jalali));
    return {day, QTime(part(4), part(5), part(6))};
}

Goftino::GetChatsDataResponse SupportChat::read(const Call& call) {
    requireKey(call);
    SupportConversation& conversation = find(call.text(u"chat_id"_s));
    answerWhatWaits(conversation);
    const QDateTime from = fromPersian(call.text(u"from_date"_s));
    const qint64 limit = std::clamp<qint64>(call.number(u"limit"_s).value_or(MaxMessages), 0, MaxMessages);
    auto messages = List<Goftino::GMessage>::emptyList();
    for (auto message = conversation.messages.rbegin();
         message != conversation.messages.rend() && messages.size() < limit; ++message)
        if (!from.isValid() || QDateTime::fromString(message->date, Qt::ISODate) >= from)
            messages.append(*message);
    return {.status = u"success"_s,
            .data = {.messages = messages,
                     .messages_count = int(messages.size()),
                     .chat_status = u"active"_s,
                     .current_owner = {OperatorId},
                     .user_id = conversation.userId,
                     .all_operators = {OperatorId}}};
}

} // namespace platform
