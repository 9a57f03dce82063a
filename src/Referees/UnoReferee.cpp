#include "Referees/UnoReferee.h"

#include "Core/Records/GameIds.h"
#include "GameLogic/Uno/LogicPlyerBot.h"
#include "Referees/RefereedGame.h"

#include <algorithm>

namespace referees {

using enum ObjectForSend::TodoEnum;
using gamelogic::LogicUnoModes;
static const RefereedGame uno = RefereedGame::by<UnoReferee>(GameIds::Uno);

// What the clients need to show a step before the next turn's time runs, in milliseconds
static constexpr int UnoDealTime = 3000, UnoPlayTime = 500, UnoDrawTime = 1100, UnoTimeOfACard = 100;

UnoReferee::UnoReferee(Table table, gamelogic::Random& random)
    : GameReferee(std::move(table)), m_model(seats(), random) {}

void UnoReferee::start() {
    m_model.turn = starterChair();
    m_model.GiveStartCards(7);
    beginTurn(m_model.turn, UnoDealTime);
    tellAll(Uno_StartGameFromServer, state());
}

void UnoReferee::request(const Sender& from, const ObjectForSend& message) {
    if (message.code() == Uno_ClientGetUpdateGame) return welcome(from.user);
    if (!isTurnOf(from.chair) || playsForPlayer()) return;
    const auto action = recordOf<Action>(message);
    if (!action) return;
    if (message.code() == Uno_ActionTakeCardFromClient)
        draw(from.chair);
    else if (message.code() == Uno_ClientPlayCard && action->CardIndex)
        play(*action->CardIndex, action->SelectedTableColor);
}

void UnoReferee::playFor(int chair) {
    gamelogic::LogicPlyerBot& bot = *m_model.players[chair]->bot;
    if (bot.MoveByState() == int(Uno_ClientPlayCard))
        play(*bot.CardIndex, bot.Color);
    else
        draw(chair);
}

void UnoReferee::play(int card, std::optional<int> color) {
    if (!LogicUnoModes::IsCard(card)) return;
    const bool isWild = m_model.cards[card]->IsWild();
    if (isWild && (!color || !LogicUnoModes::IsColor(*color))) return;
    if (!m_model.table->SendCardOnTable(card, true)) return;
    if (isWild) m_model.table->ChangeTableColor(LogicUnoModes::CardColor(*color));
    if (m_model.FinishGame != -1) return finishGame(m_model.FinishGame, card);

    beginTurn(m_model.turn, UnoPlayTime);
    Action action = state();
    action.CardIndex = card;
    if (!isWild) action.SelectedTableColor.reset();
    tellAll(Uno_ServerPlayCard, action);
}

void UnoReferee::draw(int chair) {
    const QList<int> drawn = m_model.table->PlayerTakeCard(chair);
    beginTurn(m_model.turn, UnoDrawTime + UnoTimeOfACard * int(drawn.size()));
    Action action = state();
    action.PlayerTakeCardsOnTable = drawn;
    tellAll(Uno_ActionConfirmFromServer, action);
}

void UnoReferee::resign(int chair) {
    if (isOver()) return;
    leaveToBot(chair);
    if (const QList<int> others = remainingSeats(); others.size() == 1) finishGame(others.first(), {});
}

void UnoReferee::finishGame(int winner, std::optional<int> lastCard) {
    Action action = state();
    action.CardIndex = lastCard;
    action.FinishGame = winner;
    // Who has left ranks behind all others, however well the bot has done
    action.PlayersSortingByWin = m_model.PlayersWinSortting();
    std::ranges::stable_partition(action.PlayersSortingByWin, [remaining = remainingSeats()](int seat) {
        return remaining.contains(seat);
    });
    endRanked(Uno_EndGameFromServer, action, action.PlayersSortingByWin);
}

void UnoReferee::welcome(int user) {
    Action action = state();
    // Its length tells how many draws are owed
    action.PlayerTakeCardsOnTable = QList<int>(m_model.table->tableTakeCardValue);
    tell(user, Uno_ServerUpdateGameState, action);
}

UnoReferee::Action UnoReferee::state() const {
    const gamelogic::LogicUnoTable& table = *m_model.table;
    Action action;
    action.RoomId = m_table.room->Id;
    action.Turn = m_model.turn;
    if (!table.tableCards.empty()) { // everybody may have left before the deal
        action.TableCard = table.tableCards.back()->index;
        if (table.tableCards.back()->IsWild()) action.SelectedTableColor = int(table.tableColor);
    }
    action.TableTakeCardValue = table.tableTakeCardValue;
    action.TableZarib = table.TurnZarib;
    action.PlayersCard = m_model.GetPlayersCard();
    return action;
}

} // namespace referees
