/*
 * Moves the cards through a round: first the passing, then thirteen tricks. `Rotation3Cards` holds
 * back what the seats pass until all four have done so and then gives the turn to the owner of the
 * opening card. `PutCardOnTable` takes one card at a time and marks what the next seat may play;
 * the fourth card leads to `SetWinner`, which scores the trick and, once the pack is used up, has
 * the server deal again.
 */
#include "BedelLogic.h"

#include <algorithm>
#include <set>

namespace gamelogic {

// The empty answer stands both for a refused pass and for one that waits for others; `isgiveCard`
// of the seat tells them apart.
std::vector<int> LogicBedelTable::Rotation3Cards(const std::vector<int>& playercardsint, int index) {
    if (index < 0 || index >= 4 || server.Players[index].isgiveCard) return {};
    LogicBedelPlayer& giver = server.Players[index];
    // The set exposes a card named twice: 5, 5, 9 leaves two entries and is refused.
    const std::set<int> different(playercardsint.begin(), playercardsint.end());
    const bool holdsThem = std::ranges::all_of(
        different, [&](int card) { return card >= 0 && card < 52 && server.Cards[card].Myplayer == &giver; });
    if (playercardsint.size() != 3 || different.size() != 3 || !holdsThem) return {};

    giver.isgiveCard = true;
    // The cards wait here, in no hand and still with their old owner, so nobody sees what they get
    // before having passed.
    LogicBedelCards& slot = cards[giver.GivePlayerCardTurn[server.GiveCardTurn]];
    slot = server.GetCards(playercardsint);
    maxvalue += 3;
    std::erase_if(giver.Cards,
                  [&](const LogicBedelCard* card) { return different.contains(card->listindex); });
    // Three cards from each of four seats make 12.
    if (maxvalue < 12) return {};

    std::vector<int> hands;
    for (LogicBedelPlayer& player : server.Players) {
        for (LogicBedelCard* card : cards[player.index]) {
            card->Myplayer = &player;
            player.Cards.push_back(card);
        }
        std::ranges::copy(server.Getlistindex(player.Cards), std::back_inserter(hands));
    }
    // Must follow the change of owners, since the opening card may have been among those passed.
    server.GiveTurnToOpeningCard();
    return hands;
}

int LogicBedelTable::PutCardOnTable(int listindex) {
    if (listindex < 0 || listindex >= 52 || server.FinishGame || server.IsPassing()) return Refused;
    LogicBedelCard& card = server.Cards[listindex];
    // The cards that a seat keeps after its turn can still be marked active, so the turn is
    // checked as well.
    if (!card.isActive || !card.Myplayer || card.Myplayer->index != server.Turn) return Refused;

    // A played card keeps its owner, so this mark is what stops it from being played again.
    card.isActive = false;
    std::erase(card.Myplayer->Cards, &card);
    if (tablecards.empty()) tablemode = static_cast<int>(card.mode);
    tablecards.push_back(&card);
    server.UselessCards.push_back(&card);
    if (tablecards.size() == server.Players.size()) return SetWinner();

    server.Turn = (server.Turn + 1) % 4;
    ActiveCards(server.Players[server.Turn].Cards);
    return GoesOn;
}

void LogicBedelTable::ActiveCards(const LogicBedelCards& hand) const {
    const auto follows = [this](const LogicBedelCard* card) {
        return static_cast<int>(card->mode) == tablemode;
    };
    // A hand without the suit led may play anything. The same holds for the leader, as no card has
    // the mode -1 of an empty table.
    const bool free = std::ranges::none_of(hand, follows);
    for (LogicBedelCard* card : hand)
        card->isActive = free || follows(card);
}

int LogicBedelTable::SetWinner() {
    // Cards off the suit count 0 and the lowest of the suit counts 1, so the winner always
    // followed suit: a Khesht of `Score` 4 that was led beats the ace of Pik.
    const auto strength = [this](const LogicBedelCard* card) {
        return static_cast<int>(card->mode) == tablemode ? card->Score : 0;
    };
    LogicBedelPlayer& winner = *(*std::ranges::max_element(tablecards, {}, strength))->Myplayer;
    if (std::ranges::any_of(tablecards, &LogicBedelCard::Points)) server.GiveDel = true;
    server.Turn = winner.index;
    // Reads the trick from `tablecards`, so it must come before the clearing.
    SetScores(winner);
    ++winner.Dast;
    tablecards.clear();
    tablemode = -1;
    // A new round opens with one card only
    if (!CheckToEndRound()) ActiveCards(winner.Cards);
    // If a new round was dealt, this still names the winner of the trick, while `Turn` may already
    // be another seat.
    return winner.index;
}

void LogicBedelTable::SetScores(LogicBedelPlayer& winner) const {
    for (const LogicBedelCard* card : tablecards)
        winner.Score += card->Points();
}

bool LogicBedelTable::CheckToEndGame() const {
    return std::ranges::any_of(
        server.Players, [this](const LogicBedelPlayer& player) { return player.Score >= server.MaxScore; });
}

//! Returns whether a new round was dealt.
bool LogicBedelTable::CheckToEndRound() {
    // Checked after every trick, so the game can end in the middle of a round, and then nothing
    // more is dealt.
    server.FinishGame = CheckToEndGame();
    if (server.FinishGame || server.UselessCards.size() < server.Cards.size()) return false;
    server.RestartMatch();
    return true;
}

} // namespace gamelogic
