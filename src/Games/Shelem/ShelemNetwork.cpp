/*
 * Runs the Shelem server in the same process and carries messages both ways. A request is packed
 * into an envelope, passed through `peer` to PostToServer and handled by the server at once; its
 * answers return through ProcessMessage. HandelData checks an answer, stores what it brings, hands
 * the common state to the table and then starts the one operation that belongs to its code. The
 * server exists from onShown to onHidden, and onFrame drives its clock.
 */
#include "Games/Shelem/ShelemNetwork.h"

#include "Games/Shelem/Panels/ShelemUIRemoveExtraCards.h"
#include "Games/Shelem/ShelemUIManager.h"
#include "Logging/VelkLog.h"

using gamelogic::ShelemLogic;
using gamelogic::ShelemLogicInterface;

// The server

void ShelemNetwork::onShown() {
    _server = std::make_unique<ShelemLogicInterface>(
        [this](const ObjectForSend& envelope) { ProcessMessage(envelope); }, random);
    peer = [this](const ObjectForSend& request) { PostToServer(request); };
    playersDataBeforeAction.clear();
}

// The peer goes first, since its function reaches into the server that is destroyed next.
void ShelemNetwork::onHidden() {
    peer = {};
    _server.reset();
}

void ShelemNetwork::onFrame() {
    // Else the server takes the cards that it had dealt, whatever the user has chosen
    ShelemUIManager& table = *ShelemUIManager::Instance;
    if (_server->IsTimeUp() && table.IsOwnTurn() &&
        table.gameState == ShelemUIManager::State::RemoveExtraCards)
        table.removeExtraCards->SendWhatLiesAside();
    // Comes after the check above, so the user's cards reach the server before it acts on the
    // expired time.
    _server->Timer();
}

void ShelemNetwork::giveKingTime() {
    constexpr int OwnKingsTurn = 30000;
    const auto state = ShelemUIManager::State(action.gameState);
    const bool isKingsTurn =
        state == ShelemUIManager::State::RemoveExtraCards || state == ShelemUIManager::State::DeclaringHokm;
    // Bots and the other phases keep the time that the server gave; `turn` is a chair, as is the
    // owner's id.
    if (!isKingsTurn || action.turn != ShelemUIManager::Instance->Owner()->id) return;
    // The kept turn and the server's clock must change together, or the time known to the table
    // would differ from the one that ends the turn.
    turnObject.LengthTurnMiliSeconds = OwnKingsTurn;
    if (_server) _server->LengthenTurn(OwnKingsTurn);
}

void ShelemNetwork::LetBotThink() {
    // The server counts in milliseconds: 1.5 seconds become 1500. With 0 the turn keeps its full
    // length.
    if (_server && botThinkingTime > 0) _server->ShortenTurn(int(botThinkingTime * 1000));
}

// Requests

void ShelemNetwork::PostToServer(const ObjectForSend& objectForSend) {
    _server->HandleData(Serializer::Deserialize<ShelemAction>(objectForSend.objectData[0]),
                        objectForSend.code());
}

void ShelemNetwork::PostToServer_ReadyForGame() {
    send(TodoEnum::Shelem_Client_ReadyToPlay, StateEnum::Shelem_InGame, ShelemAction());
}

void ShelemNetwork::PostToServer_BidRequest(int actor, int bid) {
    ShelemAction request;
    // Chair and bid travel as one byte each, so both must lie between 0 and 255.
    request.actorId = quint8(actor);
    request.topBidSelected = quint8(bid);
    send(TodoEnum::Shelem_Client_Bidding, StateEnum::Shelem_InGame, request);
}

void ShelemNetwork::PostToServer_RemoveExtraCards(int actor, const QList<quint8>& cards) {
    ShelemAction request;
    request.actorId = quint8(actor);
    request.extraCards = cards;
    send(TodoEnum::Shelem_Client_RemoveExtraCards, StateEnum::Shelem_InGame, request);
}

void ShelemNetwork::PostToServer_PlayHokmeDeclaringCard(int actor, int cardId,
                                                        std::optional<CardType> Hokme) {
    ShelemAction request;
    request.actorId = quint8(actor);
    request.cardId = quint8(cardId);
    // An empty Hokme stays empty in the request; PickHokme is the caller that fills it with the
    // user's choice.
    request.hokme = Hokme;
    send(TodoEnum::Shelem_Client_PlayCardRequest, StateEnum::Shelem_InGame, request);
}

// Answers

bool ShelemNetwork::CanUsePacket(const ObjectForSend& envelope) {
    switch (envelope.code()) {
    case TodoEnum::Shelem_Server_SendFistBidderAndCards:
    case TodoEnum::Shelem_Server_UpdateBidAndTurn:
    case TodoEnum::Shelem_Server_SetKingAndShowExtraCards:
    case TodoEnum::Shelem_Server_StartPlayingCard:
    case TodoEnum::Shelem_Server_PlayCardResponse:
    case TodoEnum::Shelem_Server_ResetGameAndStartBidding:
    case TodoEnum::Shelem_Server_FinishGame:
        break;
    default:
        VelkLog::Log(QStringLiteral("Packets Todo was not Including Mafias Todos"));
        return false;
    }
    // Both are read into locals first, so a message that cannot be read leaves the last action and
    // turn as they were.
    ShelemAction newAction;
    TurnObject newTurn;
    if (!TryDeserializeGameAction(envelope, newAction, newTurn)) {
        VelkLog::Log(QStringLiteral("ShelemAction or TurnObject was UnAcceptble"));
        return false;
    }
    action = newAction;
    turnObject = newTurn;
    VelkLog::Log(
        QStringLiteral("Get Time : %1 In Todo %2").arg(turnObject.LengthTurnMiliSeconds).arg(envelope.todo));
    return true;
}

void ShelemNetwork::HandelData(const ObjectForSend& envelope) {
    if (!CanUsePacket(envelope)) return;
    ShelemUIManager& table = *ShelemUIManager::Instance;
    const TodoEnum code = envelope.code();
    // Needs the action and turn that CanUsePacket has just stored, and runs before the table
    // starts its operation.
    giveKingTime();
    playersDataBeforeAction = action.playersDataBeforeAction;
    // A null list means that the message brought none, so the last known cards stay. A later deal
    // reads them from here.
    if (!action.playersCards.isNull()) playersCards = action.playersCards;
    if (!action.extraCards.isNull()) extraCards = action.extraCards;
    // The two bidding messages leave the kept scores alone.
    if (code != TodoEnum::Shelem_Server_SendFistBidderAndCards &&
        code != TodoEnum::Shelem_Server_UpdateBidAndTurn)
        takeScores();
    // The operations below read the state, turn, king and bid from the table, so these must be set
    // first.
    table.TakeState(action, code == TodoEnum::Shelem_Server_SetKingAndShowExtraCards);

    switch (code) {
    case TodoEnum::Shelem_Server_SendFistBidderAndCards:
        return table.Action_SendFistBidderAndCards(action.turn);
    case TodoEnum::Shelem_Server_UpdateBidAndTurn:
        return table.Action_UpdateBidAndTurn(action);
    case TodoEnum::Shelem_Server_SetKingAndShowExtraCards:
        return table.Action_SetKingAndShowExtraCards(action);
    case TodoEnum::Shelem_Server_StartPlayingCard:
        // This operation may pause for a second, so it runs as a routine while the others return
        // directly.
        table.startRoutine(table.Action_StartPlayingCardFromKing(need(action.tableMatch, "discards")));
        return;
    case TodoEnum::Shelem_Server_PlayCardResponse:
        return table.Action_PlayCard(action);
    case TodoEnum::Shelem_Server_ResetGameAndStartBidding:
        return table.Action_PlayCardAndResetAndStartBidding(action);
    default:
        return table.Action_PlayCardAndFinishGame(action);
    }
}

void ShelemNetwork::takeScores() {
    team0TotalScore = action.team0TotalScore;
    team1TotalScore = action.team1TotalScore;
    team0RoundScore = action.team0RoundScore;
    team1RoundScore = action.team1RoundScore;
    // Relies on the order of the states: those from Team0Win on end the game. Earlier ones keep
    // the round scores copied above.
    if (action.gameState < int(ShelemLogic::State::Team0Win) || action.reoundScores.isEmpty()) return;
    // A byte cannot hold what the last round brought
    const gamelogic::ShelemRoundScoreData& round = action.reoundScores.last();
    // The difference of two totals gives the round: 930 after 600 is 330, where a byte ends at
    // 255. A loss comes out negative.
    team0RoundScore = round.team0TotalScore - round.team0PastTotalScore;
    team1RoundScore = round.team1TotalScore - round.team1PastTotalScore;
}
