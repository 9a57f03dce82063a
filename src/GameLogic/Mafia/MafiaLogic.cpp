/*
 * Drives a game from dealing the roles to the winner. The turn queue is the engine: EndPlayerTurn
 * takes its head off, and once it is empty GameStateManager checks for a winner and opens the next
 * phase, whose Start method refills it. A phase that leaves the queue empty is passed at once, so
 * one call can cross several. The current seat is also kept in turn, which outlasts an emptied
 * queue. The list of accused seats carries over from the vote to the phases after it, until the
 * night clears it.
 */
#include "MafiaLogic.h"

#include "MafiaNightActions.h"

#include <algorithm>

namespace gamelogic {

static QList<MafiaLogic::PlayerRole> usualRoles() {
    using enum MafiaLogic::PlayerRole;
    return {Citizen, Citizen, Armored, Sniper, Reporter, Detective, Doctor, Mafia, Negotiator, Godfather};
}

MafiaLogic::MafiaLogic(Random& random, bool DebugMode) : random(random) {
    QList<PlayerRole> roles = usualRoles();
    SetupPlayersAndRoles(roles, DebugMode);
    GameStateManager();
}

MafiaLogic::MafiaLogic(Random& random, QList<PlayerRole>& DifferentPlayersRole, bool DebugMode)
    : random(random) {
    SetupPlayersAndRoles(DifferentPlayersRole, DebugMode);
    GameStateManager();
}

void MafiaLogic::SetupPlayersAndRoles(QList<PlayerRole>& rolesConfig, bool DebugMode) {
    players.clear();
    const int seats = int(rolesConfig.size());
    for (int i = 0; i < seats; ++i) {
        auto player = std::make_unique<Mafia_Player>(quint8(i));
        // takeAt removes the role it deals, so the list shrinks with each seat; that is why the
        // number of seats was read before the loop.
        const int drawn = DebugMode ? 0 : random.range(0, int(rolesConfig.size()));
        player->SetRole(*this, rolesConfig.takeAt(drawn));
        players.push_back(std::move(player));
    }
}

MafiaLogic::GameTeams MafiaLogic::GetTeamForRole(PlayerRole role) {
    // Both ranges rest on the order of the enum: a new role must stand between the ends of its
    // team, or it belongs to None.
    if (role >= PlayerRole::Citizen && role <= PlayerRole::Doctor) return GameTeams::Good;
    if (role >= PlayerRole::Mafia && role <= PlayerRole::Godfather) return GameTeams::Bad;
    return GameTeams::None;
}

Mafia_Player* MafiaLogic::Seat(int index) const {
    return index >= 0 && index < int(players.size()) ? players[index].get() : nullptr;
}

int MafiaLogic::LivingCount() const {
    return int(std::ranges::count_if(players, [](const PlayerPtr& player) { return player->IsAlive(); }));
}

int MafiaLogic::LivingCount(GameTeams team) const {
    return int(
        std::ranges::count_if(players, [team](const auto& player) { return player->IsAliveIn(team); }));
}

Mafia_Player* MafiaLogic::firstWith(PlayerRole role) const {
    const auto found = std::ranges::find(players, role, [](const PlayerPtr& player) { return player->Role; });
    return found == players.end() ? nullptr : found->get();
}

QList<MafiaPlayerSnapshot> MafiaLogic::GetPlayersSnapshot() const {
    QList<MafiaPlayerSnapshot> snapshots;
    for (const auto& player : players)
        snapshots.append(player->GetSnapshot(*this));
    return snapshots;
}

int MafiaLogic::GetTurn() {
    // The queue's head wins over the stored turn; with an empty queue the last stored seat stays.
    if (!turnOrder.isEmpty()) turn = turnOrder.first();
    return turn;
}

std::optional<int> MafiaLogic::GetNextTurn() const {
    return turnOrder.size() < 2 ? std::nullopt : std::optional(turnOrder[1]);
}

QList<quint8> MafiaLogic::GetAllTurns() const { return {turnOrder.begin(), turnOrder.end()}; }

// For ten living the start is position 0, 9, 5, then 4, and day 4 begins again at 0. Adding count
// keeps the index from going negative: with one player the last entry is -1, and (1 - 1) % 1 gives
// 0.
static int startOf(int dayIndex, int count) {
    const int start[] = {0, count - 1, count / 2, count / 2 - 1};
    return count > 0 ? (count + start[dayIndex % 4]) % count : 0;
}

int MafiaLogic::FirstSpeaker(const QList<int>& living, int dayIndex) {
    return living.value(startOf(dayIndex, int(living.size())), -1);
}

// Positions are those among the living, not seat numbers. With all ten alive, day 1 runs from 9
// down to 0, day 2 runs 5 to 9 and then 0 to 4, and day 3 runs 4 down to 0 and then 9 down to 5.
void MafiaLogic::GenerateTurnOrder(int dayIndex) {
    QList<int> living;
    for (const auto& player : players)
        if (player->IsAlive()) living.append(player->Index);
    const int count = int(living.size());
    const int step = dayIndex % 2 == 0 ? 1 : -1;

    turnOrder.clear();
    for (int i = 0; i < count; ++i)
        turnOrder.append(living[(count + startOf(dayIndex, count) + step * i) % count]);
    // Talking uses the queue up, so the vote needs its own copy to go round in the same order.
    turnOrderInVoteState = turnOrder;
    turn = turnOrder.value(0, -1);
}

bool MafiaLogic::EndPlayerTurn(int playerIndex) {
    Mafia_Player* player = Seat(playerIndex);
    if (!player || turnOrder.isEmpty() || turnOrder.first() != playerIndex) return false;
    player->EndTurn(gameState, *this);
    if (player->Role == PlayerRole::Armored && player->IsAlive() && gameState == GameState::Execution)
        IsArmoredLostHisSheild = true;

    // turn is still the seat that has just finished. With the queue 3, 4, 5 and seat 7 accepted,
    // the head becomes 7; when 7 finishes, turn equals 7, so the challenge is dropped and 4
    // follows.
    if (PlayerChallenge && turn != PlayerChallenge->Index) {
        turnOrder.first() = PlayerChallenge->Index;
    } else {
        PlayerChallenge = nullptr;
        turnOrder.removeFirst();
    }
    // This may refill the queue for a new phase, so the next speaker is read only afterwards.
    GameStateManager();
    ResetPlayersAction();
    if (!turnOrder.isEmpty()) {
        turn = turnOrder.first();
        players[turn]->StartTurn(gameState);
    }
    return true;
}

void MafiaLogic::GameStateManager() {
    CheckFinishGame();
    if (gameState == GameState::FinishGame || !turnOrder.isEmpty()) return;
    const bool lastPhase = gameState >= GameState::Inquiry;
    DecidedForStates(lastPhase ? GameState::DayTalking : GameState(int(gameState) + 1));
}

void MafiaLogic::DecidedForStates(GameState newState) {
    switch (newState) {
    case GameState::DayTalking:
        Start_Day();
        break;
    case GameState::Vote:
        Start_Voting();
        break;
    case GameState::Vindication:
        Start_Vindication();
        break;
    case GameState::FinalVote:
        Start_FinalVote();
        break;
    case GameState::Execution:
        Start_Execution();
        break;
    case GameState::Night:
        Start_Night();
        break;
    case GameState::Inquiry:
        Start_Inquiry();
        break;
    case GameState::none:
    case GameState::FinishGame:
        break;
    }
    for (const auto& player : players)
        player->SetDefaultVoiceActivity(gameState, turn);
    // After a vote that accuses nobody, Vindication, FinalVote and Execution each leave the queue
    // empty, and this call carries the game on to the night. The inquiry is left out because it
    // waits to be closed from outside.
    if (turnOrder.isEmpty() && gameState != GameState::Inquiry) GameStateManager();
}

void MafiaLogic::Start_Day() {
    if (gameState == GameState::DayTalking) return;
    DeadPlayersAtAnyState.clear();
    gameState = GameState::DayTalking;
    GenerateTurnOrder(Day);
    if (Mafia_Player* speaker = Seat(turn)) speaker->StartTurn(gameState);
}

void MafiaLogic::Start_Voting() {
    if (gameState == GameState::Vote) return;
    // Day 0 has talk only: it goes to the night without a vote.
    if (Day == 0) return Start_Night();
    gameState = GameState::Vote;
    turnOrder = turnOrderInVoteState;
    turn = turnOrder.value(0, turn);
}

// Seats come in the order in which they were accused. The list itself stays as it is, since
// Vindication and FinalVote both read it.
void MafiaLogic::takeTurnsOfAccused() {
    turnOrder.clear();
    for (const int seat : std::as_const(accusedsPlayersTurn))
        if (players[seat]->IsAlive()) turnOrder.append(seat);
    turn = turnOrder.value(0, turn);
}

void MafiaLogic::clearVotes() {
    for (const auto& player : players)
        player->VotersToPlayer.clear();
}

void MafiaLogic::Start_Vindication() {
    if (gameState == GameState::Vindication) return;
    gameState = GameState::Vindication;
    takeTurnsOfAccused();
    clearVotes();
}

void MafiaLogic::Start_FinalVote() {
    if (gameState == GameState::FinalVote) return;
    gameState = GameState::FinalVote;
    takeTurnsOfAccused();
    clearVotes();
    accusedsPlayers.clear();
}

void MafiaLogic::Start_Execution() {
    if (gameState == GameState::Execution) return;
    gameState = GameState::Execution;
    turnOrder.clear();
    choosePlayerForTrial();
    turn = turnOrder.value(0, turn);
}

void MafiaLogic::Start_Night() {
    if (gameState == GameState::Night) return;
    mafiaNightAct = MafiaNightAct::none;
    gameState = GameState::Night;
    DeadPlayersAtAnyState.clear();
    accusedsPlayersTurn.clear();
    accusedsPlayers.clear();
    turnOrder.clear();
    SetGunToCurrectPlayer();
    // Dead seats are queued too: the queue is then not empty, which holds the game in the night.
    for (const auto& player : players) {
        turnOrder.append(player->Index);
        player->ReadyForNight();
    }
    // The cast rests on the Reporter's RoleAction being a Mafia_ReporterAction.
    if (NegotiateState.happened)
        if (const Mafia_Player* reporter = firstWith(PlayerRole::Reporter))
            static_cast<Mafia_ReporterAction&>(*reporter->RoleAction).CanReportAct = true;
    turn = turnOrder.value(0, turn);
}

void MafiaLogic::Start_Inquiry() {
    if (gameState == GameState::Inquiry) return;
    showInquiryAccess = true;
    if (!_inquiry.StartInquiry()) return Start_Day();
    gameState = GameState::Inquiry;
    GenerateTurnOrder(Day);
}

void MafiaLogic::EndInquiry() {
    if (gameState != GameState::Inquiry) return;
    DeadPlayersAtAnyState.clear();
    showInquiryAccess = false;
    // An empty queue is what lets GameStateManager leave the phase.
    turnOrder.clear();
    for (const auto& player : players)
        player->IsPlayerVoted = false;
    GameStateManager();
}

bool MafiaLogic::EndInquiring() {
    if (gameState != GameState::Inquiry) return false;
    turnOrder.clear();
    GameStateManager();
    return true;
}

void MafiaLogic::CheckFinishGame() {
    if (FinishGame != GameTeams::None) return;
    const int bad = LivingCount(GameTeams::Bad);
    // Bad wins on equal numbers: 3 against 4 goes on, 3 against 3 ends it. Good wins once no Bad
    // player lives.
    if (bad > 0 && bad < LivingCount(GameTeams::Good)) return;
    FinishGame = bad == 0 ? GameTeams::Good : GameTeams::Bad;
    gameState = GameState::FinishGame;
    for (const auto& player : players) {
        if (player->IsAlive()) player->State = PlayerGameState::none;
        player->SetDefaultVoiceActivity(gameState);
    }
}

void MafiaLogic::ResetPlayersAction() {
    for (const auto& player : players)
        player->ResetActions();
}

} // namespace gamelogic
