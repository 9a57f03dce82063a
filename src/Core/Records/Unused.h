#pragma once

// Records that servers know and the app has no use for yet.

#include "Core/Records/Field.h"

struct Session {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(int, UserId) = 0;
    FIELD(QString, Ip);
    FIELD(DateTime, CreateDateTime);
    FIELD(std::optional<int>, BundleVersionCode);
};

struct GamePropertie {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(std::optional<int>, IdGame);
    FIELD(QString, Name);
    FIELD(std::optional<int>, Value);
    FIELD(QString, Description);
    FIELD(QString, Hint);
};

struct Advertise {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(QString, url);
    FIELD(QString, imageUrl);
    FIELD(QString, name);
    FIELD(QString, description);
    FIELD(int, type) = 0;
};

struct Conversation {
    Q_GADGET
};

struct ConversationUser {
    Q_GADGET
};

struct Report {
    Q_GADGET
};

struct UserToRule {
    Q_GADGET
};

struct Lottery {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(QString, Title);
    FIELD(QString, Description);
    FIELD(std::optional<int>, GameId);
    FIELD(std::optional<DateTime>, StartDateTime);
    FIELD(std::optional<DateTime>, EndDateTime);
    FIELD(std::optional<int>, MinTicketToJoin);
    FIELD(std::optional<int>, MaxTicket);
    FIELD(QString, MainImage);
    FIELD(QString, PopupImage);
    FIELD(std::optional<int>, Status);
    FIELD(std::optional<DateTime>, CreateDateTime);
};

struct LotteryPrize {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(QString, Name);
    FIELD(QString, Description);
    FIELD(std::optional<DateTime>, CreateDateTime);
    FIELD(QString, AssetBannerMain);
    FIELD(QString, AssetBannerAnimation);
    FIELD(QString, AssetBackground);
    FIELD(QString, AssetIcon);
    FIELD(std::optional<int>, Price);
};

struct LotteryPrizeModel {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(QString, Name);
    FIELD(QString, Description);
    FIELD(std::optional<DateTime>, CreateDateTime);
    FIELD(QString, AssetBannerMain);
    FIELD(QString, AssetBannerAnimation);
    FIELD(QString, AssetBackground);
    FIELD(QString, AssetIcon);
};

struct LotteryPrizeItem {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(int, LotteryId) = 0;
    FIELD(int, PrizeId) = 0;
    FIELD(std::optional<int>, TicketRequired);
    FIELD(std::optional<int>, IsUnlock);
};

struct LotteryUserTicket {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(std::optional<int>, UserId);
    FIELD(std::optional<int>, LotteryId);
    FIELD(std::optional<int>, TicketAmount);
    FIELD(std::optional<DateTime>, CreatedDateTime);
    FIELD(std::optional<DateTime>, UpdateDateTime);
};

struct LotteryUserWinner {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(std::optional<int>, UserId);
    FIELD(std::optional<int>, LottoryId);
    FIELD(std::optional<int>, LotteryUserTicketId);
    FIELD(std::optional<int>, LotteryPrizeId);
    FIELD(std::optional<DateTime>, LotteryDateTime);
    FIELD(std::optional<DateTime>, ClaimedDateTime);
};
