/*
 * Accepts one card at a time and carries its consequences through to the end of the game.
 * PutCardOnTable checks and places the card, then passes the turn, or on the fourth card calls
 * SetWinner. From there control runs through DastScore and CheckWinRound to CheackWinGame, which
 * either finishes the game or has RestartMatch deal again. All of this can happen within one call,
 * so hands, king and turn may already belong to the next round when it returns.
 */
#include "HokmeLogicTable.h"

#include "HokmeLogic.h"

#include <algorithm>

namespace gamelogic {

//! What a plain card can score at most, with room to spare: trumps begin at 100.
static constexpr int PlainLimit = 98;

HokmeLogicPlayersData::HokmeLogicPlayersData(const std::vector<HokmeLogicUser>& users)
    : Player_0_Cardindex(HokmeLogic::GetCardlistindexs(users[0].Cards)),
      Player_1_Cardindex(HokmeLogic::GetCardlistindexs(users[1].Cards)),
      Player_2_Cardindex(HokmeLogic::GetCardlistindexs(users[2].Cards)),
      Player_3_Cardindex(HokmeLogic::GetCardlistindexs(users[3].Cards)) {}

void HokmeLogicTable::ActiveCards(const HokmeLogicCards& Cards) const {
    const auto follows = [this](const HokmeLogicCard* card) { return card->mode == tablemode; };
    // Without a card of the led suit the whole hand is open, trumps included.
    const bool mustFollow = tablemode != CardMode::none && !tablecards.empty() &&
                            std::any_of(Cards.begin(), Cards.end(), follows);
    for (auto* card : Cards)
        card->IsActive = !mustFollow || follows(card);
}

bool HokmeLogicTable::checkrepitiveMove(const HokmeLogicCard& card) const {
    return std::none_of(tablecards.begin(), tablecards.end(),
                        [&](const HokmeLogicCard* played) { return played->MyPlayer == card.MyPlayer; });
}

int HokmeLogicTable::PutCardOnTable(int listindex) {
    if (!HokmeLogic::IsCard(listindex)) return Refused;
    HokmeLogicCard& card = server.Cards[listindex];
    // The turn check also ensures that MyPlayer is a real chair before it is used as an index
    // below.
    if (!card.IsActive || server.UserTurn != card.MyPlayer || !checkrepitiveMove(card)) return Refused;

    _SetCardsIndexToHistoryMatch(card);
    std::erase(server.Users[card.MyPlayer].Cards, &card);
    card.IsActive = false; // or its player could play it again in a later trick
    tablecards.push_back(&card);
    uselesscards.push_back(&card);
    // Taken after the card has left the hand but before SetWinner, which may deal new hands.
    PlayersCardsData = HokmeLogicPlayersData(server.Users);
    // Must be set before the turn passes, because SetPlayerTurn marks the next hand by the led
    // suit.
    if (tablemode == CardMode::none) tablemode = card.mode;
    if (tablecards.size() == HokmeLogic::Chairs) return SetWinner();
    server.SetPlayerTurn();
    return -1;
}

void HokmeLogicTable::_SetCardsIndexToHistoryMatch(const HokmeLogicCard& card) {
    switch (card.MyPlayer) {
    case 0:
        tempHistoryMatch.Player_0_CardIndex = card.listindex;
        break;
    case 1:
        tempHistoryMatch.Player_1_CardIndex = card.listindex;
        break;
    case 2:
        tempHistoryMatch.Player_2_CardIndex = card.listindex;
        break;
    case 3:
        tempHistoryMatch.Player_3_CardIndex = card.listindex;
        break;
    default:
        break;
    }
}

void HokmeLogicTable::_AddHistoryMatch(int WinnerPlayerIndex) {
    HokmeLogicHistoryMatch match = tempHistoryMatch;
    // Needs the cards still on the table and the trick not yet counted: at 3 tricks to 2 this one
    // gets number 3 + 2 + 1 = 6.
    match.starter = tablecards.front()->MyPlayer;
    match.winner = WinnerPlayerIndex;
    match.MatchNumber = team_1_dast + team_2_dast + 1;
    server.Histories.append(match);
}

int HokmeLogicTable::SetWinner() {
    // Plain cards that did not follow drop to 0, while the led card keeps at least 1. If a plain 5
    // is led, a 13 of another plain suit becomes 0 and a trump two still wins with 100.
    for (auto* card : tablecards)
        if (card->mode != tablemode && card->Score <= PlainLimit) card->Score = 0;
    const auto weaker = [](const HokmeLogicCard* a, const HokmeLogicCard* b) { return a->Score < b->Score; };
    const int winner = (*std::max_element(tablecards.begin(), tablecards.end(), weaker))->MyPlayer;

    _AddHistoryMatch(winner);
    // Set before the round is checked: a new round gives the turn to its king, and a later
    // assignment would undo that.
    server.UserTurn = winner;
    tablecards.clear();
    tablemode = CardMode::none;
    DastScore(winner);
    CheckWinRound();
    ActiveCards(server.Users[winner].Cards);
    return winner;
}

void HokmeLogicTable::DastScore(int winnerindex) {
    ++(HokmeLogic::TeamOf(winnerindex) == 1 ? team_1_dast : team_2_dast);
}

void HokmeLogicTable::CheckWinRound() {
    // A round won 7 to 3 gives 1 point; 7 to 0 gives 2 to the king's team or 3 to the other. The
    // winner is stored before CheackWinGame, because the new round reads it to place the crown.
    const auto winRound = [this](int team, int& points, int losersTricks) {
        // A sweep counts more against the king's team than for it
        points += losersTricks > 0 ? 1 : server.teamking == team ? 2 : 3;
        team_win_round = team;
        CheackWinGame();
    };
    if (team_1_dast == GameDast)
        winRound(1, team_1_round, team_2_dast);
    else if (team_2_dast == GameDast)
        winRound(2, team_2_round, team_1_dast);
}

void HokmeLogicTable::CheackWinGame() {
    // Points can pass the goal: with a goal of 7, a team at 6 that sweeps for 2 ends the game at
    // 8.
    if (!server.Round || std::max(team_1_round, team_2_round) < *server.Round) return RestartMatch();
    tablemode = CardMode::none;
    server.Hokme = CardMode::none;
    server.FinishGame = true;
}

void HokmeLogicTable::RestartMatch() {
    server.SarasOrNaras = false;
    team_1_dast = team_2_dast = 0;
    server.Hokme = CardMode::none;
    tablemode = CardMode::none;
    // The order matters: the stock must be full again before StartNewRound deals from it, and
    // SetKing compares the king with the winners that StartNewRound has stored.
    server.RestartCards();
    server.StartNewRound();
    server.SetKing();
}

} // namespace gamelogic
