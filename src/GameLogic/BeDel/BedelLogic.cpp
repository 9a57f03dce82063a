/*
 * Holds the pack, deals it and says what a seat may play. The 52 cards stay in `Cards` for the
 * life of the object; hands, the undealt pile and the played pile are lists of pointers into it,
 * so a change to a card shows everywhere. The constructor deals the first round, and
 * `RestartMatch` gathers the cards and deals each later one.
 */
#include "BedelLogic.h"

#include <algorithm>

namespace gamelogic {

// A round holds 26 points: 13 for the queen and 1 for each of the 13 Del cards.
int LogicBedelCard::Points() const {
    if (listindex == BedelLogic::QueenOfPik) return 13;
    return mode == BedelMode::Del ? 1 : 0;
}

BedelLogic::BedelLogic(int Score, Random& random) : MaxScore(Score), random(random) {
    CreateCards();
    FillPlayers();
    SetPlayersCard();
}

void BedelLogic::CreateCards() {
    // This order fixes `listindex` and differs from the numbers of the enum. Index 49 is 3 * 13 +
    // 10, so it falls in Pik with a `Score` of 11.
    constexpr std::array order{Mode::Del, Mode::Ghishniz, Mode::Khesht, Mode::Pik};
    for (int index = 0; index < 52; ++index) {
        Cards[index].mode = order[index / 13];
        Cards[index].listindex = index;
        Cards[index].Score = index % 13 + 1;
        PlayersCards.push_back(&Cards[index]);
    }
}

void BedelLogic::FillPlayers() {
    for (int seat = 0; seat < 4; ++seat) {
        Players[seat].index = seat;
        SetPlayerTurns(Players[seat]);
    }
}

void BedelLogic::SetPlayerTurns(LogicBedelPlayer& player) {
    // Seat 1 passes to seats 0, 3 and 2 in turns 0 to 2, and turn 3 points at itself. Within a
    // turn no two seats share a receiver, so each gets exactly three cards.
    for (int turn = 0; turn < 4; ++turn)
        player.GivePlayerCardTurn[turn] = (player.index + 3 - turn) % 4;
}

void BedelLogic::SetPlayersCard() {
    for (LogicBedelPlayer& player : Players)
        GiveCard(player, 13);
    // The other cards are inactive after a deal, so this one has to open the round, whoever holds
    // it.
    Cards[OpeningCard].isActive = true;
}

// Draws at random from the undealt pile, which must still hold `value` cards.
void BedelLogic::GiveCard(LogicBedelPlayer& Hand, int value) {
    for (; value > 0; --value) {
        const auto card = PlayersCards.begin() + random.range(0, static_cast<int>(PlayersCards.size()));
        (*card)->Myplayer = &Hand;
        Hand.Cards.push_back(*card);
        // Comes last, because erasing invalidates the iterator `card`.
        PlayersCards.erase(card);
    }
}

bool BedelLogic::IsPassing() const { return !std::ranges::all_of(Players, &LogicBedelPlayer::isgiveCard); }

LogicBedelCards BedelLogic::LegalCards(int seat) const {
    if (FinishGame || IsPassing() || seat != Turn) return {};
    LogicBedelCards active;
    std::ranges::copy_if(Players[seat].Cards, std::back_inserter(active), &LogicBedelCard::isActive);

    // Every card played goes to `UselessCards` at once, so fewer than four there means that the
    // first trick is still open.
    const bool firstTrick = UselessCards.size() < Players.size();
    const bool leads = table.tablecards.empty();
    if (!firstTrick && !(leads && !GiveDel)) return active;

    LogicBedelCards harmless;
    // Judging by points drops the queen of Pik along with Del.
    std::ranges::copy_if(active, std::back_inserter(harmless),
                         [](const LogicBedelCard* card) { return card->Points() == 0; });
    return harmless.empty() ? active : harmless; // with nothing else in the hand, points may be played
}

void BedelLogic::RestartMatch() {
    GiveDel = false;
    // Moves on before the loop, which compares the new turn with `NoPassing` to mark all seats as
    // having passed. `Score` is left alone, as it runs over the whole game.
    GiveCardTurn = (GiveCardTurn + 1) % 4;
    for (LogicBedelPlayer& player : Players) {
        player.Dast = 0;
        player.isgiveCard = GiveCardTurn == NoPassing;
    }
    table.tablemode = -1;
    for (LogicBedelCards& passed : table.cards)
        passed.clear();
    table.maxvalue = 0;
    RestartCards();
    StartNewRound();
}

void BedelLogic::RestartCards() {
    UselessCards.clear();
    PlayersCards.clear();
    for (LogicBedelPlayer& player : Players)
        player.Cards.clear();
    for (LogicBedelCard& card : Cards) {
        card.Myplayer = nullptr;
        card.isActive = false;
        PlayersCards.push_back(&card);
    }
}

void BedelLogic::StartNewRound() {
    FinishGame = false;
    SetPlayersCard();
    // In the other rounds the opening card may still change hands, so `Rotation3Cards` sets the
    // turn after the last pass.
    if (GiveCardTurn == NoPassing) GiveTurnToOpeningCard();
}

// The cards must be dealt, as an undealt card has no owner.
void BedelLogic::GiveTurnToOpeningCard() { Turn = Cards[OpeningCard].Myplayer->index; }

std::vector<int> BedelLogic::Getlistindex(const LogicBedelCards& cards) const {
    std::vector<int> indexes;
    std::ranges::transform(cards, std::back_inserter(indexes), &LogicBedelCard::listindex);
    return indexes;
}

LogicBedelCards BedelLogic::GetCards(const std::vector<int>& indexes) {
    LogicBedelCards cards;
    // `at` throws for an index outside 0 to 51.
    std::ranges::transform(indexes, std::back_inserter(cards),
                           [this](int index) { return &Cards.at(index); });
    return cards;
}

} // namespace gamelogic
