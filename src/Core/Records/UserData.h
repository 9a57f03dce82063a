#pragma once

#include "Core/Records/Chest.h"
#include "Core/Records/Economy.h"
#include "Core/Records/Game.h"
#include "Core/Records/GameResult.h"
#include "Core/Records/LocalData.h"
#include "Core/Records/Lottery.h"
#include "Core/Records/Model/Notification.h"
#include "Core/Records/Model/Task.h"
#include "Core/Records/Rewards.h"
#include "Core/Records/Room.h"
#include "Core/Records/Shop.h"
#include "Core/Records/Support.h"
#include "Core/Records/Token.h"
#include "Core/Records/User.h"

//! Everything that the app holds in memory about the user and the catalogues of the server. Lists are
//! replaced whole, not edited.
struct UserData {
    Q_GADGET
    FIELD(::LocalData, localData);
    FIELD(std::shared_ptr<::User>, user); //!< the signed-in user
    FIELD(std::optional<::Token>, token);
    FIELD(List<std::shared_ptr<::Game>>, ServerGames);
    FIELD(List<::RoomConfigDefault>, roomConfigDefault);
    FIELD(List<::QuickMatchConfig>, quickMatchConfig);
    FIELD(List<::Bot>, serverBot);
    FIELD(List<::Chest>, chest);
    FIELD(List<::ChestDetail>, chestDetail);
    FIELD(List<::ChestDetailsWeight>, chestDetailsWeight);
    FIELD(List<::ChestGame>, chestGame);
    FIELD(List<::ConsumeContentItem>, consumeContentItem);
    FIELD(List<::ContentShopItem>, contentShopItem);
    FIELD(List<::DailyCalendar>, dailyCalendar);
    FIELD(List<::DailyMainUnit>, dailyMainUnit);
    FIELD(List<::GameContent>, gameContent);
    FIELD(List<::MainUnit>, mainUnit);
    FIELD(List<::MainUnitShopItem>, mainUnitShopItem);
    FIELD(List<::MarketPlatform>, marketPlatform);
    FIELD(List<::ShopContentItem>, shopContentItem);
    FIELD(List<::Velk::Model::Task>, task);
    FIELD(List<::TransactionContentItem>, transactionContentItem);
    FIELD(List<::TransactionDailyMainUnit>, transactionDailyMainUnit);
    FIELD(List<::TransactionMainUnitShopItem>, transactionMainUnitShopItem);
    FIELD(List<::UserDailyCalendar>, userDailyCalendar);
    FIELD(List<::UserGameContent>, userGameContent);
    FIELD(List<::UserInvite>, userInvite);
    FIELD(List<::UserInviteReward>, userInviteReward);
    FIELD(List<::UserMainUnit>, userMainUnit); //!< the wallet: one balance for each main unit
    FIELD(List<::UserTask>, userTask);
    FIELD(List<::UserWinReward>, userWinReward);
    FIELD(List<::LuckySpinner>, luckySpinner);
    FIELD(List<::LuckySpinnerDetail>, luckySpinnerDetail);
    FIELD(List<::VideoAd>, videoAd);
    FIELD(List<::VideoAdsDetail>, videoAdsDetail);
    FIELD(List<::ReportBugCategory>, reportBugCategory);
    FIELD(QList<::GameResult>, gameResult); //!< of the game that just ended, until its popup takes them
    FIELD(List<::LotteryModel>, lotteryModel);
    FIELD(List<::Velk::Model::Notification::NotificationScheduleItem>, notificationSchedule);

    //! The room defaults of a game, or null where the server gave none.
    const ::RoomConfigDefault* RoomDefaultsOf(int gameId) const;
    //! Keeps the results that ended a game for the popup that shows them.
    void SetGameResult(const QList<::GameResult>& results) { gameResult = results; }
    //! A copy for the catalogue file. It has no token: that one is stored encrypted, in a file of its own.
    ::UserData CloneForCatalogSave() const;
};
