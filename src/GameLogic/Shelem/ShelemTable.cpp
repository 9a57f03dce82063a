/*
 * Runs a round from the deal to its score. Cards come in through GetNewCardToTable(); the fourth
 * one closes the trick, credits the winner's team and stores the trick, and the number of stored
 * tricks tells whether the round is over. From there control goes back to the logic, which passes
 * the turn, resets the round or finishes the game. The king's discards are stored first, as a
 * trick of their own.
 */
#include "GameLogic/Shelem/ShelemTable.h"

#include "GameLogic/Shelem/ShelemLogic.h"

#include <algorithm>

namespace gamelogic {

void ShelemTable::BroadCastCardsForStart() {
    std::vector<ShelemCard*> deck;
    for (ShelemCard& card : _logic.cards)
        deck.push_back(&card);
    for (const auto& player : _logic.players) {
        std::vector<ShelemCard*> hand;
        for (int i = 0; i < ShelemTeam::Tricks; ++i) {
            // Draws without putting back, the upper bound being exclusive. Four hands of 12 take
            // 48 of the 54 cards and leave 6.
            const auto card = deck.begin() + random.range(0, int(deck.size()));
            hand.push_back(*card);
            deck.erase(card);
        }
        player->AddCard(hand);
    }
    for (ShelemCard* card : deck)
        card->position = ShelemCard::Position::InKingsSixExtraCards;
    kingExtraCards = std::move(deck);
}

bool ShelemTable::RemoveSelectedExtraCards(ShelemPlayer& king, const ShelemCardIds& extraCards) {
    std::vector<ShelemCard*> chosen = _logic.ConvertCardByteToClass(extraCards);
    // An unknown id makes the conversion return nothing, so the size check catches it too. All
    // checks precede the first change, which keeps a refusal free of effects.
    if (!king.IsKing || chosen.size() != 6) return false;
    for (ShelemCard* card : chosen)
        if (!king.Holds(*card) || std::ranges::count(chosen, card) > 1) return false;
    for (ShelemCard* card : chosen) {
        std::erase(king.cards, card);
        card->position = ShelemCard::Position::InUsedCards;
    }
    kingExtraCards = std::move(chosen);
    // The previous round's tricks stay until here, so that its last one can still be shown after
    // Reset().
    matches.clear();
    return true;
}

void ShelemTable::MakeExtraCardsMatch(const ShelemPlayer& king) {
    ShelemMatch match;
    match.cardsPlayed = ShelemLogic::ConvertCardClassToByte(kingExtraCards);
    match.winnerPlayerId = king.id;
    match.score = quint8(scoreOf(match.cardsPlayed));
    // Adds points without counting a trick; otherwise the tests for all tricks and for none would
    // go wrong.
    king.team.GetExtraCardsScore(match.score);
    matches.append(match);
    kingExtraCards.clear();
}

void ShelemTable::SetHokme(ShelemCard::CardType hokme) {
    Hokme = hokme;
    for (ShelemCard& card : _logic.cards)
        if (card.type == hokme) card.BecomingHokm();
}

void ShelemTable::GetNewCardToTable(const ShelemCard& card) {
    // A led joker calls for trump, so Hokme must be set before the king's first card gets here.
    if (currentMatch.cardsPlayed.isEmpty())
        currentMatch.backgroundType = card.type == ShelemCard::CardType::Joker ? Hokme : card.type;
    currentMatch.cardsPlayed.append(card.id);
    CollectingMatch();
}

void ShelemTable::CollectingMatch() {
    if (currentMatch.cardsPlayed.size() < 4) return _logic.ChangeTurn();
    for (const quint8 id : currentMatch.cardsPlayed)
        _logic.cards[id].position = ShelemCard::Position::InUsedCards;
    const quint8 winner = winnerOfMatch();
    currentMatch.winnerPlayerId = winner;
    currentMatch.score = quint8(scoreOf(currentMatch.cardsPlayed));
    _logic.players[winner]->team.WinMatch(currentMatch.score);
    // Stored before the round check, which counts the stored tricks and reads the last one's
    // winner.
    matches.append(currentMatch);
    currentMatch = {};
    CheckFinishRound();
}

quint8 ShelemTable::winnerOfMatch() const {
    const ShelemCard* best = nullptr;
    for (const quint8 id : currentMatch.cardsPlayed) {
        const ShelemCard& card = _logic.cards[id];
        // Cards that neither match the led suit nor are trump cannot win, however high. The rest
        // are compared by rank alone, and on equal ranks the earlier card stays ahead.
        if (card.type != currentMatch.backgroundType && !card.IsHokm) continue;
        if (!best || card.rank > best->rank) best = &card;
    }
    return best->player->id;
}

int ShelemTable::scoreOf(const ShelemCardIds& cards) const {
    // Each trick is worth 5 by itself, the discards too: with cards of 10 and 5 points it scores
    // 20.
    int score = 5;
    for (const quint8 id : cards)
        score += _logic.cards[id].score;
    return score;
}

void ShelemTable::CheckFinishRound() {
    // The discards make one extra entry: 12 entries mean 11 tricks played, and the 13th ends the
    // round.
    if (matches.size() <= ShelemTeam::Tricks) return _logic.ChangeTurn(*matches.last().winnerPlayerId);
    // With a bid of 120, the king's team gets -120 for 115 points, -240 without a trick and 400
    // for all twelve.
    team0.CalculateRoundScore();
    team1.CalculateRoundScore();
    CreateShelemRoundScoreData();
    CheckFinishGame();
}

// Needs the totals already calculated and the bid not yet reset. The list grows over the whole
// game, so its size gives the round's index from 0.
void ShelemTable::CreateShelemRoundScoreData() {
    ShelemRoundScoreData data;
    data.id = int(reoundScores.size());
    data.team0PastTotalScore = team0.PreviousTotalScore;
    data.team0TotalScore = team0.TotalScore;
    data.selectedBid = _logic.BidValue();
    data.crownIconTeam = team1.IsKing ? 1 : 0;
    data.team1PastTotalScore = team1.PreviousTotalScore;
    data.team1TotalScore = team1.TotalScore;
    reoundScores.append(data);
}

void ShelemTable::CheckFinishGame() {
    // Of two teams that get there in the same round, team 0 wins
    if (team0.TotalScore >= _logic.ScoreValueToWin)
        _logic.Finish(ShelemLogic::State::Team0Win);
    else if (team1.TotalScore >= _logic.ScoreValueToWin)
        _logic.Finish(ShelemLogic::State::Team1Win);
    else
        _logic.ResetRound();
}

ShelemMatch ShelemTable::GetLastMatchData() const {
    return currentMatch.cardsPlayed.isEmpty() && !matches.isEmpty() ? matches.last() : currentMatch;
}

// Totals, round scores and stored tricks survive.
void ShelemTable::Reset() {
    team0.ResetRound();
    team1.ResetRound();
    currentMatch = {};
    Hokme = ShelemCard::CardType::None;
    kingExtraCards.clear();
}

} // namespace gamelogic
