/*
 * Keeps the texts given to be sent and works out how much of the input field they still cover.
 * follow() checks the field against them in order, add() appends what is new, and takeOff()
 * removes the first with its part of the field. After a send without an answer, tryAgain() and
 * joinRest() prepare the next try.
 */
#include "Lobby/Chat/ChatOutbox.h"

#include <algorithm>

static qsizetype afterBlanks(const QString& text, qsizetype from) {
    while (from < text.size() && text[from].isSpace())
        ++from;
    return from;
}

qsizetype ChatOutbox::follow(const QString& field, bool isEdit) {
    qsizetype end = 0;
    bool holds = !isEdit;
    for (Outgoing& outgoing : m_outgoing) {
        if (!outgoing.isInField) continue;
        const qsizetype start = afterBlanks(field, end);
        // After the first mismatch the later texts no longer count as in the field either. With
        // "a" and "b" outgoing and "a b c" in the field, `end` becomes 1, then 3.
        outgoing.isInField = holds = holds && QStringView(field).mid(start).startsWith(outgoing.text);
        if (holds) end = start + outgoing.text.size();
    }
    return end;
}

void ChatOutbox::add(const QString& field, std::optional<qint64> reply, std::optional<qint64> edited) {
    if (edited) {
        const QString text = field.trimmed();
        if (!isEmpty() && m_outgoing.last().edited == edited && m_outgoing.last().text == text) return;
        m_outgoing.append({.text = text, .edited = edited});
    } else if (const QString rest = field.mid(follow(field, false)).trimmed(); !rest.isEmpty()) {
        // A reply that an outgoing message already carries isn't given to the next one too.
        const bool isAnswered = std::ranges::find(m_outgoing, reply, &Outgoing::reply) != m_outgoing.end();
        m_outgoing.append({.text = rest, .reply = isAnswered ? std::nullopt : reply, .isInField = true});
    }
}

QString ChatOutbox::takeOff(const QString& field, bool isEdit) {
    follow(field, isEdit);
    const Outgoing sent = m_outgoing.takeFirst();
    if (!sent.isInField) return field;
    // Drops the blanks around the sent text as well: "  hi there" without "hi" leaves "there".
    return field.mid(afterBlanks(field, afterBlanks(field, 0) + sent.text.size()));
}

void ChatOutbox::clear() {
    m_outgoing.clear();
    m_unanswered.reset();
}

bool ChatOutbox::hasArrived(const QList<Velk::Model::Social::MessageDto>& messages, int sender) {
    if (!m_unanswered) return false;
    m_unanswered->isMissing = std::ranges::none_of(messages, [&](const auto& message) {
        // Only newer ids count, so an older message with the same words isn't taken for this one.
        return message.Id > m_unanswered->after && message.SenderId == sender &&
               message.Body.trimmed() == first().text;
    });
    if (m_unanswered->isMissing) return false;
    m_unanswered.reset();
    return true;
}

void ChatOutbox::tryAgain(const QString& field, bool isEdit) {
    if (!m_unanswered) return;
    const QString text = field.trimmed();
    if (first().text == text) m_outgoing.first().isInField = true; // also when it was typed anew
    m_unanswered->withRest = text;
    if (follow(field, isEdit) == 0) clear();
}

void ChatOutbox::joinRest(std::optional<qint64> reply) {
    // add() has appended the rest by now: with "hi" unanswered and "hi there" in the field, "hi"
    // goes and "there" becomes "hi there".
    if (first().text != m_unanswered->withRest) m_outgoing.removeFirst();
    m_outgoing.first().text = m_unanswered->withRest;
    m_outgoing.first().reply = reply;
    m_unanswered.reset();
}
