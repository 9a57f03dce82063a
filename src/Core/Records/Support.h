#pragma once

#include "Core/Records/Field.h"

//! A support ticket.
struct MessageTicket {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(int, UserId) = 0;
    FIELD(QString, Subject);
    FIELD(QString, Text);
    FIELD(DateTime, RegisterDate);
    FIELD(std::optional<quint8>, Status);
    FIELD(quint8, CategoryId) = 0;
    FIELD(std::optional<bool>, IsDelete);
    FIELD(std::optional<DateTime>, DeleteDate);
};

//! What the server needs to add a reply to a ticket.
struct reply {
    Q_GADGET
public:
    reply() = default;
    reply(qint64 ticketId, int userId, const QString& text)
        : ticketId(ticketId), userId(userId), text(text) {}

    FIELD(qint64, ticketId) = 0;
    FIELD(int, userId) = 0;
    FIELD(QString, text);
};

//! A reply on a ticket.
struct ReplayTicket {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(int, UserId) = 0;
    FIELD(qint64, MessageTicketId) = 0;
    FIELD(QString, Text);
    FIELD(DateTime, RegisterDate);
    FIELD(std::optional<bool>, IsDelete);
    FIELD(std::optional<DateTime>, DeleteDate);

    //! Posts a reply through `tickets`, a TicketMessageApi, and gives whether the server took it.
    template <class Api>
    static auto ReplyTo(Api& tickets, qint64 ticketId, int userId, const QString& text) {
        return tickets.SendReplyTicket(reply(ticketId, userId, text));
    }
};

//! A department that takes tickets.
struct TicketCategoryGroup {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(QString, departement);
    FIELD(QString, description);
};

//! A bug report or comment.
struct ReportBug {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(int, IdReportBugCategory) = 0;
    FIELD(QString, Body);
    FIELD(std::optional<DateTime>, RegisterDateTime);
    FIELD(int, IdUser) = 0;
    FIELD(std::optional<qint64>, IdRoom);
    FIELD(std::optional<qint64>, IdPresent);
    FIELD(QString, ExtraData);
    FIELD(std::optional<int>, StateIn);
    FIELD(std::optional<int>, BundleVersionCode); //!< version number of the app
};

struct ReportBugCategory {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(QString, Description);
    FIELD(std::optional<int>, GameId);
    FIELD(std::optional<qint16>, Priority);
};
