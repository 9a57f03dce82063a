/*
 * Turns chest records into the cards that the panels show, with prizes worked out from price,
 * percentages and tiers. Each InitializePanel gathers chests and their detail rows from the shared
 * user data and passes them to show, which builds one card per chest, lets addPrize fill in the
 * prizes row by row, and opens the panel. Whether a chest can be chosen depends on the coins in
 * the wallet, which canPay looks up for the cards and again for a tap.
 */
#include "Lobby/Rooms/Chests/ChestPanels.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Helper.h"
#include "Core/Records/Serializer.h"
#include "Logging/VelkLog.h"
#include "UI/Popups/PopupManager.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

enum MainUnit { Coin = 1, Gem = 2, Ticket = 3, Rank = 4 };

//! Prizes vary between the lowest and the highest tier that the server may draw.
struct Tiers {
    double min = 0, max = 0;
};

// Both ends start at 0, so the range always contains 0: tiers 5 and 10 give 0 to 10, while -10 and
// 20 give -10 to 20. With no weights both ends are 0.
Tiers tiersOf(const List<ChestDetailsWeight>& weights) {
    Tiers tiers;
    for (const ChestDetailsWeight& weight : weights) {
        if (!weight.RewardTier) continue;
        tiers.min = std::min(tiers.min, *weight.RewardTier);
        tiers.max = std::max(tiers.max, *weight.RewardTier);
    }
    return tiers;
}

QString whole(double amount, int divisor = 1) {
    // The comparison is negated so that NaN, which fails every comparison, also ends in an empty
    // text.
    if (!(std::abs(amount) < 1e18)) return {};
    return QString::fromStdString((Decimal::fromDouble(amount) / Decimal(divisor)).rounded().toText());
}

QString plain(double number) { return QString::number(number, 'f', QLocale::FloatingPointShortest); }

template <class Number>
QString text(const std::optional<Number>& number) {
    return number ? plain(double(*number)) : QString();
}

// A row adds at most one prize to the card. Rank rows give their percentage as it is, for winners
// and losers. The other prizes are for winners only and need the chest's price and reward.
void addPrize(QVariantMap& card, const Chest& chest, const ChestDetail& row, Tiers tiers) {
    if (!row.IdMainUnit || !row.MainUnitRewardPercent) return;
    const double percent = *row.MainUnitRewardPercent;
    const bool isWin = row.state == ChestDetail::State::Win;
    if (*row.IdMainUnit == Rank && (isWin || row.state == ChestDetail::State::Lose)) {
        card[isWin ? u"winRank"_s : u"loseRank"_s] = plain(percent);
        VelkLog::Info(chest.Name + (isWin ? u": "_s : u":  "_s) + text(chest.Price) + u"  "_s +
                      text(chest.RewardPercent) + u"  "_s + plain(percent));
        return;
    }
    if (!isWin || !chest.Price || !chest.RewardPercent) return;
    const double hundredth = double(*chest.Price) / 100, reward = *chest.RewardPercent;
    const auto range = [&](int divisor) {
        // With price 1000, reward 150, percent 100 and tiers from -10 to 20, hundredth is 10. The
        // highest tier gives 100 * (170 * 10 / 100) = 1700 and the lowest 1400, so coins read
        // "1700 - 1400". Gems are divided by 10 and read "170 - 140". Tickets leave the tiers out
        // and give the single number 150.
        const auto amount = [&](double tier) {
            return whole(percent * ((reward + tier) * hundredth / 100), divisor);
        };
        return amount(tiers.max) + u" - "_s + amount(tiers.min);
    };
    if (*row.IdMainUnit == Coin) card[u"winCoin"_s] = range(1);
    if (*row.IdMainUnit == Gem) card[u"winGem"_s] = range(10);
    if (*row.IdMainUnit == Ticket)
        card[u"winTicket"_s] = whole(double(float(percent * (hundredth * reward / 100) / 10)));
}

const UserData& userData() { return *VelkManager::Instance()->userData; }

// A missing coin row, amount or price counts as not being able to pay, so a chest without a price
// can't be chosen.
bool canPay(const Chest& chest) {
    const auto& wallet = userData().userMainUnit;
    const auto coins =
        std::find_if(wallet.begin(), wallet.end(), [](const auto& row) { return row.IdMainUnit == Coin; });
    return coins != wallet.end() && coins->Amount && chest.Price && *coins->Amount >= *chest.Price;
}

} // namespace

void ChestPanel::setOpen(bool open) {
    // The signal goes out only when the state really changes, so closing a closed panel is silent.
    if (m_isOpen == open) return;
    m_isOpen = open;
    emit isOpenChanged();
}

void ChestPanel::show(const List<Chest>& chests, const List<ChestDetail>& details) {
    const Tiers tiers = tiersOf(userData().chestDetailsWeight);
    m_cards.clear();
    for (const Chest& chest : chests) {
        QVariantMap card{{u"id"_s, chest.Id},
                         {u"name"_s, chest.Name},
                         {u"price"_s, chest.Price ? QVariant(*chest.Price) : QVariant()},
                         {u"canChoose"_s, canPay(chest)},
                         {u"winLevel"_s, u"19-29"_s},
                         {u"loseLevel"_s, u"4-6"_s}};
        // A later row for the same prize overwrites the earlier one, because the card is a map.
        for (const ChestDetail& row : details)
            if (row.IdChest == chest.Id) addPrize(card, chest, row, tiers);
        m_cards.append(card);
    }
    // The cards are announced before the panel opens, so it never opens on the old ones. If it is
    // open already, this is the only signal.
    emit cardsChanged();
    setOpen(true);
}

QString ChestChoicePanel::title() const { return u"انتخاب صندوق"_s; }

void ChestChoicePanel::InitializePanel(const Game* game) {
    const UserData& data = userData();
    // Each list is the key to the next: the game gives its rows, the rows their chests, the chests
    // their details.
    const auto rows = Helper::GetChestGameListFromGame(game, data.chestGame);
    const auto chests = Helper::GetChestListFromChestGameList(rows, data.chest);
    const auto details = Helper::GetChestDetailListFromChestList(chests, data.chestDetail);
    VelkLog::Info(u"chestGame:   "_s + Serializer::Serialize(rows));
    VelkLog::Info(u"chest:   "_s + Serializer::Serialize(chests));
    VelkLog::Info(u"chestDetail:   "_s + Serializer::Serialize(details));
    const Tiers tiers = tiersOf(data.chestDetailsWeight);
    VelkLog::Info(u"min: "_s + plain(tiers.min) + u"  max: "_s + plain(tiers.max) +
                  u"  chestDetailsWeight: "_s + Serializer::Serialize(data.chestDetailsWeight));
    show(chests, details);
}

void ChestChoicePanel::ChestItemButtonClick(int chestId) {
    const auto& all = userData().chest;
    const auto chest =
        std::find_if(all.begin(), all.end(), [=](const auto& row) { return row.Id == chestId; });
    // The wallet is asked again, as it may have changed since the cards were made. An unknown id
    // gets the same message, and the panel stays open for another choice.
    if (chest == all.end() || !canPay(*chest)) {
        VelkLog::Info(u"Not enough coins to select this chest."_s);
        PopupManager::Instance()->ShowErrorToast(
            u"سکه‌ات برای این صندوق کافی نیست"_s);
        return;
    }
    // The callback runs while the panel still counts as open.
    if (jobCompletedCallback) jobCompletedCallback(chestId);
    close();
}

QString ChestShowPanel::title() const { return u"جایزه‌های این بازی"_s; }

// An id that is not in the catalogue opens the panel without cards.
void ChestShowPanel::InitializePanel(int chestId) {
    const UserData& data = userData();
    List<Chest> chests;
    for (const Chest& chest : data.chest)
        if (chest.Id == chestId) chests.append(chest);
    show(chests, Helper::GetChestDetailListFromChestList(chests, data.chestDetail));
}
