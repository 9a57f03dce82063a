#pragma once

#include "Core/Records/Model/Social.h"

#include <optional>

//! What the user has given to be sent in a conversation. It still stands in the input field, where he may
//! write on, and leaves it once it has arrived. Knows neither the page nor the server.
class ChatOutbox {
public:
    //! What a press of the button has given.
    struct Outgoing {
        QString text;
        std::optional<qint64> reply, edited;
        bool isInField = false;
    };

    bool isEmpty() const { return m_outgoing.isEmpty(); }
    const Outgoing& first() const { return m_outgoing.first(); }

    //! The field holds another text. `isEdit`: that of a message which was sent before.
    //! Returns where the outgoing texts end with which it begins.
    qsizetype follow(const QString& field, bool isEdit);
    //! The button was pressed. Only what isn't on its way yet is added.
    void add(const QString& field, std::optional<qint64> reply, std::optional<qint64> edited);
    //! The first has arrived. Returns what is left of the field.
    QString takeOff(const QString& field, bool isEdit);
    //! What follows a failure stays in the field for the next press.
    void stop() { m_outgoing.resize(m_unanswered ? 1 : 0); }
    void clear();

    // The first brought no answer: it may have arrived all the same, and nobody wants to say a thing twice
    bool isUnanswered() const { return m_unanswered.has_value(); }
    //! The messages have been read since, and it wasn't among them.
    bool isMissing() const { return m_unanswered && m_unanswered->isMissing; }
    //! `newest`: the last message of before.
    void missAnswer(qint64 newest) { m_unanswered = Unanswered{.after = newest}; }
    //! Looks for it among messages that have just been read.
    bool hasArrived(const QList<Velk::Model::Social::MessageDto>& messages, int sender);
    //! The user presses once more, with this in the field.
    void tryAgain(const QString& field, bool isEdit);
    //! Nobody has seen it: it becomes one message with what was added to it.
    void joinRest(std::optional<qint64> reply);

private:
    struct Unanswered {
        qint64 after = 0;
        bool isMissing = false;
        QString withRest; //!< the whole field when the user pressed again
    };
    QList<Outgoing> m_outgoing;
    std::optional<Unanswered> m_unanswered;
};
