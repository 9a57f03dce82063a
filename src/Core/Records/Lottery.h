/*
 * Holds the records of open and finished lotteries, with their prizes, tickets and winners, and
 * works out which games a lottery covers. The lottery records carry both gameIds and gameId; their
 * methods pass the two through Resolve() and put their questions to the resulting list, not to the
 * raw fields. Nothing is cached, so a change to either field shows in the next call, and each call
 * parses the texts again.
 */
#pragma once

#include "Core/Records/Field.h"

//! A lottery names its games as a list of ids in text form; older ones as a single number.
namespace LotteryGameIds {
//! The ids of the list, each once; texts that are no numbers are skipped. The single id counts only when the
//! list yields none.
QList<int> Resolve(const QList<QString>& gameIds, std::optional<int> legacyGameId = {});
// Counts what Resolve() returned, so the ids are taken to be distinct: "5" listed twice is still
// one game.
bool IsMulti(const QList<int>& ids);
bool Includes(const QList<int>& ids, int gameId);
// Empty both for no game and for several; IsMulti() tells these apart.
std::optional<int> SingleOrNull(const QList<int>& ids);
} // namespace LotteryGameIds

struct PrizeModel {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(QString, name);
    FIELD(QString, description);
    FIELD(std::optional<DateTime>, createDateTime);
    FIELD(QString, assetBannerMain);
    FIELD(QString, assetBannerAnimation);
    FIELD(QString, assetBackground);
    FIELD(QString, assetIcon);
};

// A prize of an open lottery with the tickets it asks for; the prize itself may be absent, so test
// it before use.
struct LotteryPrizeItemModel {
    Q_GADGET
    FIELD(std::optional<::PrizeModel>, prize);
    FIELD(int, ticketRequired) = 0;
    FIELD(bool, isUnlock) = false;
};

//! A lottery that is open or to come.
struct LotteryModel {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(QString, title);
    FIELD(QString, description);
    FIELD(QList<QString>, gameIds); //!< read the games by GetResolvedGameIds()
    // Passed on as it is: with no usable text in gameIds, a 0 here becomes a game id, unlike in
    // LotteryHistoryDto.
    FIELD(std::optional<int>, gameId);
    FIELD(std::optional<DateTime>, startDateTime);
    FIELD(std::optional<DateTime>, endDateTime);
    FIELD(std::optional<int>, minTicketToJoin);
    FIELD(std::optional<int>, maxTicket);
    FIELD(QString, mainImage);
    FIELD(QString, popupImage);
    FIELD(std::optional<int>, status);
    FIELD(std::optional<DateTime>, createDateTime);
    FIELD(QList<::LotteryPrizeItemModel>, prizes);
    FIELD(int, ticketsTotal) = 0;
    FIELD(int, ticketsUser) = 0;
    FIELD(bool, enableOnlineBtn) = false;

    QList<int> GetResolvedGameIds() const { return LotteryGameIds::Resolve(gameIds, gameId); }
    bool IsMultiGameLottery() const { return LotteryGameIds::IsMulti(GetResolvedGameIds()); }
    bool IncludesGame(int targetGameId) const {
        return LotteryGameIds::Includes(GetResolvedGameIds(), targetGameId);
    }
    // For the gameIds "3", "x", "3" this gives 3; for "3" and "4" it gives nothing.
    std::optional<int> GetSingleGameId() const { return LotteryGameIds::SingleOrNull(GetResolvedGameIds()); }
};

// Has the same fields as PrizeModel, but keeps createDateTime as text.
struct LotteryWinnerPrizeDto {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(QString, name);
    FIELD(QString, description);
    FIELD(QString, createDateTime);
    FIELD(QString, assetBannerMain);
    FIELD(QString, assetBannerAnimation);
    FIELD(QString, assetBackground);
    FIELD(QString, assetIcon);
};

struct LotteryHistoryPrizeItemDto {
    Q_GADGET
    FIELD(std::optional<::LotteryWinnerPrizeDto>, prize);
    FIELD(int, ticketRequired) = 0;
    FIELD(bool, isUnlock) = false;
};

struct LotteryWinnerUserDto {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(QString, username);
    FIELD(QString, name);
    FIELD(std::optional<quint8>, gender);
    FIELD(QString, avatar);
    FIELD(QString, language);
    FIELD(QString, timeZone);
    FIELD(std::optional<bool>, isOnline);
    FIELD(QString, lastOnlineDateTime);
};

struct LotteryWinnerItemDto {
    Q_GADGET
    FIELD(std::optional<::LotteryWinnerUserDto>, user);
    FIELD(std::optional<::LotteryWinnerPrizeDto>, prize);
};

//! A finished lottery.
struct LotteryHistoryDto {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(QString, title);
    FIELD(QString, description);
    FIELD(QList<QString>, gameIds); //!< read the games by GetResolvedGameIds()
    FIELD(int, gameId) = 0;         //!< 0: none
    FIELD(QString, startDateTime);
    FIELD(QString, endDateTime);
    FIELD(int, minTicketToJoin) = 0;
    FIELD(int, maxTicket) = 0;
    FIELD(QString, createDateTime);
    FIELD(QString, mainImage);
    FIELD(qint64, totalTickets) = 0;
    FIELD(qint64, ticketsTotal) = 0;
    FIELD(qint64, ticketsUser) = 0;
    FIELD(bool, enableOnlineBtn) = false;
    // List rather than QList, so a null list is told apart from an empty one.
    FIELD(List<::LotteryHistoryPrizeItemDto>, prizes);
    FIELD(List<::LotteryWinnerItemDto>, winners);

    // gameId is a plain number here, so values below 1 are turned into an absent id first;
    // otherwise an empty gameIds would resolve to a game 0.
    QList<int> GetResolvedGameIds() const {
        return LotteryGameIds::Resolve(gameIds, gameId >= 1 ? std::optional(gameId) : std::nullopt);
    }
    bool IsMultiGameLottery() const { return LotteryGameIds::IsMulti(GetResolvedGameIds()); }
    std::optional<int> GetSingleGameId() const { return LotteryGameIds::SingleOrNull(GetResolvedGameIds()); }
};
