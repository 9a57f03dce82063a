/*
 * Describes a lottery's ranking by tickets as one reply: the top entries, and the asking user's
 * own standing apart from them.
 */
#pragma once

#include "Core/Records/Field.h"

struct LotteryLeaderboardUser {
    Q_GADGET
    FIELD_KEY(int, Id, "id") = 0;
    FIELD_KEY(QString, Name, "name");
    FIELD_KEY(QString, Username, "username");
    FIELD_KEY(QString, Avatar, "avatar");
};

struct LotteryLeaderboardEntry {
    Q_GADGET
    FIELD_KEY(int, Rank, "rank") = 0;
    FIELD_KEY(qint64, TicketAmount, "ticketAmount") = 0;
    // May be absent, so an entry can have a rank and tickets but nobody to show.
    FIELD_KEY(std::optional<::LotteryLeaderboardUser>, User, "user");
};

// Rank is optional here, while an entry in Top has a plain number.
struct LotteryLeaderboardMe {
    Q_GADGET
    FIELD_KEY(std::optional<int>, Rank, "rank");
    FIELD_KEY(qint64, TicketAmount, "ticketAmount") = 0;
};

//! Who holds the most tickets of a lottery.
struct LotteryLeaderboardResponse {
    Q_GADGET
    FIELD_KEY(int, LotteryId, "lotteryId") = 0;
    FIELD_KEY(DateTime, GeneratedAt, "generatedAt");
    FIELD_KEY(List<::LotteryLeaderboardEntry>, Top, "top");
    FIELD_KEY(std::optional<::LotteryLeaderboardMe>, Me, "me"); //!< the asking user
};
