/*
 * Turns client requests into calls of the game logic and sends the outcome back as messages, each
 * with a turn record. A bid, a discard or a card follows one pattern: record the players as they
 * are, let the logic act, stop without an answer if it refuses, else fill in the new state and end
 * in answer(), which sets the deadline before it sends. Timer() works beside this: once the
 * deadline has passed, the seat's bot chooses, and its choice goes through the same request
 * methods as a client's.
 */
#include "GameLogic/Shelem/ShelemLogicInterface.h"

#include "Core/Records/Utility.h"

namespace gamelogic {
namespace {

// Turn lengths are in milliseconds: 30 seconds to bid, 13 to play a card.
constexpr int BiddingTurn = 30000;
constexpr int KingsTurn = 7000; //!< to lay cards aside, and to lead the first one
constexpr int CardTurn = 13000;

} // namespace

void ShelemLogicInterface::HandleData(const ShelemAction& action, TodoEnum todo) {
    switch (todo) {
    case TodoEnum::Shelem_Client_ReadyToPlay:
        return StartBidding();
    case TodoEnum::Shelem_Client_Bidding:
        return RequestToBid(action.actorId, action.topBidSelected);
    case TodoEnum::Shelem_Client_RemoveExtraCards:
        return EndRemovingCardAndStartPlayFirstCard(action.actorId, action.extraCards);
    case TodoEnum::Shelem_Client_PlayCardRequest:
        return PlayCard(action.actorId, action.cardId, action.hokme);
    default:
        return;
    }
}

void ShelemLogicInterface::StartBidding() {
    if (_logic.gameState != ShelemLogic::State::WaitingForPlayers) return;
    _logic.StartBidding();
    // Taken after the deal, unlike in the requests below, so the players' data already shows the
    // new hands.
    ShelemAction action = actionBefore();
    fillTurn(action);
    action.playersCards = _logic.GetPlayersCards();
    answer(action, TodoEnum::Shelem_Server_SendFistBidderAndCards, BiddingTurn);
}

void ShelemLogicInterface::RequestToBid(int actor, quint8 newBid) {
    // Has to come before the logic acts, which changes the bids that this snapshot records.
    ShelemAction action = actionBefore();
    if (!_logic.ChangeBidderTurn(actor, newBid)) return;
    fillBid(action, actor);
    // The bid that settles the bidding gets a single answer, the king's message, in place of the
    // usual update.
    if (_logic.gameState == ShelemLogic::State::RemoveExtraCards) return SetKingAndExtraCardsToKing(action);
    fillTurn(action);
    action.actorId = quint8(actor);
    answer(action, TodoEnum::Shelem_Server_UpdateBidAndTurn, BiddingTurn);
}

void ShelemLogicInterface::SetKingAndExtraCardsToKing(ShelemAction& action) {
    // Replaces the snapshot from before the bid. It has to precede GetExtraCards(), so that the
    // king's hand is still shown without the six cards.
    action.playersDataBeforeAction = _logic.GetPlayersData();
    fillTurn(action);
    action.extraCards = _logic.GetExtraCards(_logic.turn);
    fillScores(action);
    action.king = quint8(_logic.GetKing());
    answer(action, TodoEnum::Shelem_Server_SetKingAndShowExtraCards, KingsTurn);
}

void ShelemLogicInterface::EndRemovingCardAndStartPlayFirstCard(int actor,
                                                                const ShelemCardIds& selectedCardsForRemove) {
    ShelemAction action = actionBefore();
    action.extraCards = _logic.ApplyExtraCardsAndStartPlayFirstCard(actor, selectedCardsForRemove);
    // No cards back means a refusal: an accepted request returns the six laid aside even if the
    // client named none.
    if (action.extraCards.isEmpty()) return;
    fillTurn(action);
    fillScores(action);
    action.topBidSelected = _logic.BidValue();
    action.tableMatch = _logic.GetCurrentMatch();
    answer(action, TodoEnum::Shelem_Server_StartPlayingCard, KingsTurn);
}

void ShelemLogicInterface::PlayCard(int actorId, int cardId, std::optional<ShelemCard::CardType> hokme) {
    ShelemAction action = actionBefore();
    if (!_logic.PlayCard(actorId, cardId, hokme)) return;
    fillTurn(action);
    fillScores(action);
    action.topBidSelected = _logic.BidValue();
    action.tableMatch = _logic.GetCurrentMatch();
    action.cardId = quint8(cardId);
    action.hokme = _logic.table.Hokme;
    // The counts differ just when this card has ended a round, because the logic's count has then
    // moved ahead of the client's.
    if (_clientRoundCount == _logic.RoundCount)
        return answer(action, TodoEnum::Shelem_Server_PlayCardResponse, CardTurn);
    // Without catching up here, the next card would be taken for the end of a round as well.
    _clientRoundCount = _logic.RoundCount;
    action.reoundScores = _logic.table.reoundScores;
    _logic.IsFinished() ? PlayLastCardAndSendFinishGame(action) : ResetRound(action);
}

void ShelemLogicInterface::ResetRound(ShelemAction& playCardAction) {
    // Deals the next round at once, so turn and state are filled in again, while the trick and the
    // scores taken earlier still tell of the round that ended.
    _logic.StartBidding();
    fillTurn(playCardAction);
    playCardAction.playersCards = _logic.GetPlayersCards();
    answer(playCardAction, TodoEnum::Shelem_Server_ResetGameAndStartBidding, BiddingTurn);
}

void ShelemLogicInterface::PlayLastCardAndSendFinishGame(ShelemAction& playCardAction) {
    answer(playCardAction, TodoEnum::Shelem_Server_FinishGame, BiddingTurn);
}

ShelemAction ShelemLogicInterface::actionBefore() const {
    ShelemAction action;
    action.playersDataBeforeAction = _logic.GetPlayersData();
    return action;
}

void ShelemLogicInterface::fillTurn(ShelemAction& action) const {
    action.gameState = quint8(_logic.gameState);
    action.turn = _logic.turn;
}

void ShelemLogicInterface::fillBid(ShelemAction& action, int actor) const {
    action.topBidSelected = _logic.BidValue();
    action.actorBid = _logic.players[actor]->biddingValue;
    action.IsActorPass = _logic.players[actor]->IsPlayerPass;
}

void ShelemLogicInterface::fillScores(ShelemAction& action) const {
    const ShelemTable& table = _logic.table;
    action.team0TotalScore = table.team0.TotalScore;
    action.team1TotalScore = table.team1.TotalScore;
    action.team0RoundScore = quint8(table.team0.CurrentRoundScore);
    action.team1RoundScore = quint8(table.team1.CurrentRoundScore);
}

// The turn record and the deadline share one start and length, so both run out together. A
// finished game gets no deadline, whatever length is passed.
void ShelemLogicInterface::answer(const ShelemAction& action, TodoEnum todo, int turnMilliseconds) {
    TurnObject turn;
    turn.StartTurnDateTime = Utility::GetUtcNow();
    turn.LengthTurnMiliSeconds = turnMilliseconds;
    // Before the client hears of it, which may act at once
    if (UseInternalTimer && !_logic.IsFinished())
        turnEnd = turn.StartTurnDateTime.addMilliseconds(turnMilliseconds);
    else
        CancelCurrentTimer();
    PostToClient(action, turn, todo);
}

void ShelemLogicInterface::PostToClient(const ShelemAction& action, const TurnObject& turnObject,
                                        TodoEnum todo) {
    // With neither OnResponse nor a client set, the answer is dropped.
    if (OnResponse) return OnResponse(action, turnObject, todo);
    if (!_client) return;
    ObjectForSend envelope;
    envelope.todo = int(todo);
    // Readers of the list depend on this order: the action first, the turn second.
    envelope.objectData.append(Serializer::Serialize(action));
    envelope.objectData.append(Serializer::Serialize(turnObject));
    _client(envelope);
}

void ShelemLogicInterface::Timer() {
    if (!IsTimeUp()) return;
    // Cleared before the bot acts, since its move starts the next turn within the call and a later
    // cancel would wipe out the new deadline.
    CancelCurrentTimer();
    BotActsOnEndTimer(_logic.turn);
}

bool ShelemLogicInterface::IsTimeUp() const { return turnEnd && Utility::GetUtcNow() >= *turnEnd; }

void ShelemLogicInterface::LengthenTurn(int milliseconds) {
    // Sets the deadline anew instead of adding to it: with 5000 left, a call with 8000 leaves
    // 8000. An untimed turn stays untimed.
    if (turnEnd) turnEnd = Utility::GetUtcNow().addMilliseconds(milliseconds);
}

void ShelemLogicInterface::ShortenTurn(int milliseconds) {
    const DateTime end = Utility::GetUtcNow().addMilliseconds(milliseconds);
    // With 5000 left, a call with 2000 leaves 2000; with 1000 left, it changes nothing.
    if (turnEnd && end < *turnEnd) turnEnd = end;
}

void ShelemLogicInterface::BotActsOnEndTimer(int actorId) {
    // The choice starts with the seat. A bid or a card id follows, and after a card perhaps the
    // trump suit; for laying aside only the seat is read.
    const QList<quint8> choice = _logic.players[actorId]->bot.OnTimerEnd(actorId);
    if (choice.isEmpty()) return;
    switch (_logic.gameState) {
    case ShelemLogic::State::Bidding:
        return RequestToBid(choice[0], choice[1]);
    case ShelemLogic::State::RemoveExtraCards:
        return EndRemovingCardAndStartPlayFirstCard(choice[0], {});
    default:
        return PlayCard(choice[0], choice[1],
                        choice.size() > 2 ? std::optional(ShelemCard::CardType(choice[2])) : std::nullopt);
    }
}

} // namespace gamelogic
