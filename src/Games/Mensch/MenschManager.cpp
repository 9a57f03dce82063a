#include "Games/Mensch/MenschManager.h"

#include "GameLogic/Mensch/MenschLogicBot.h"
#include "Games/Kit/Ranking.h"
#include "Games/Kit/RollingDie.h"
#include "Games/Kit/Table.h"
#include "Games/Mensch/MenschNetwork.h"
#include "Games/Mensch/MenschNut.h"
#include "Games/Mensch/MenschTurnPanel.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using Logic = gamelogic::MenschLogic;

host::Ref<MenschManager> MenschManager::head;

MenschManager::MenschManager(QObject* parent) : TurnTable(parent) {}

MenschManager::~MenschManager() = default;

// Setting up the table

void MenschManager::onCreated() {
    head = this;
    Nuts = takeAll<MenschNut>(&MenschNut::Nutindex);
    if (!take(network, TurnPanel, VictoryPanel, Dice) ||
        Nuts.size() != Logic::MaximumPlayers * Logic::NutsOfAPlayer)
        return giveUp();
    if (!setUp(Logic::MaximumPlayers)) return;
    Nuts.resize(size_t(seatCount() * Logic::NutsOfAPlayer));
    if (!isOnline()) logic = std::make_unique<Logic>(seatCount(), random);
    loadSounds();
    emit changed();
}

void MenschManager::loadSounds() {
    NutMove = TableSounds::clip("games/Move");
    NutWin = TableSounds::clip("games/Home");
    NutKill = TableSounds::clip("games/Hit");
    DiceGet6 = TableSounds::clip("games/Double");
    DiceClick = TableSounds::clip("games/Dice");
    TimerEnd = TableSounds::clip("games/NoMove");
}

// Turns

void MenschManager::begin(int seat) {
    if (isOnline())
        network->SendReady();
    else
        startRoutine(SetTurn(seat));
}

host::Routine MenschManager::SetTurn(int seat) {
    if (!isSeat(seat)) co_return;
    DeActiveNuts();
    co_await host::seconds(0.5);
    m_isPlaying = true;
    Dice->Clear();
    m_roller = -1;
    Turn = seat;
    if (isOnline()) {
        VelkLog::Log(QStringLiteral("startTimer Player%1").arg(seat));
        startClock();
    }
    emit changed();
    if (isOnline() || isYourTurn()) co_return;
    co_await host::seconds(1);
    startRoutine(PlayOffline());
}

void MenschManager::ClickDice() {
    if (!canRoll()) return;
    if (isOnline())
        network->SendDiceRequest();
    else
        startRoutine(PlayOffline());
}

void MenschManager::ClickNut(MenschNut& nut) {
    if (!canMove() || !nut.Glow || nut.seat != ownChair()) return;
    if (isOnline())
        network->SenkNutMoveRequest(nut.Nutindex());
    else
        startRoutine(MoveOffline(nut.Nutindex()));
}

host::Routine MenschManager::PlayOffline() {
    const int seat = Turn;
    const int value = logic->TakeDice(seat);
    co_await ShowRoll(seat, value, offlineStates());
    if (!m_choosing) {
        startRoutine(SetTurn(logic->Turn));
        co_return;
    }
    if (isYourTurn()) co_return;
    co_await host::seconds(1);
    const auto nut = std::ranges::find(Nuts, true, &MenschNut::Glow);
    if (nut != Nuts.end()) startRoutine(MoveOffline((*nut)->Nutindex()));
}

host::Routine MenschManager::MoveOffline(int nut) {
    logic->Nuts[size_t(nut)]->Move();
    co_await ShowMove(nut, offlineStates());
    if (!logic->FinishGame) {
        startRoutine(SetTurn(logic->Turn));
        co_return;
    }
    QList<int> ranking;
    for (const auto* player : logic->players)
        ranking.append(player->index);
    FinishGame(ranking);
}

void MenschManager::FinishGame(const QList<int>& ranking) {
    m_isPlaying = false;
    DeActiveNuts();
    stopClock();
    if (VictoryPanel->Open(ranking)) Table::logEvent(":Result:Start");
}

// Rolls and nuts

host::Routine MenschManager::ShowRoll(int seat, int value, const States& states) {
    DeActiveNuts();
    set(m_roller, seat);
    PlaySound(value == 6 ? DiceGet6 : DiceClick);
    co_await Dice->Roll(value);
    for (int i = 0; i < int(Nuts.size()); ++i) {
        Nuts[size_t(i)]->PermissionToMove(states[i].CanMove && Nuts[size_t(i)]->seat == seat);
        m_choosing |= Nuts[size_t(i)]->Glow;
    }
    emit changed();
}

host::Routine MenschManager::ShowMove(int nut, const States& states) {
    DeActiveNuts();
    if (nut >= 0 && nut < int(Nuts.size())) co_await Nuts[size_t(nut)]->Move(states[nut]);
    PlaceNuts(states);
}

void MenschManager::PlaceNuts(const States& states) {
    for (int i = 0; i < int(Nuts.size()); ++i)
        Nuts[size_t(i)]->GetNutState(states[i]);
}

bool MenschManager::areSane(const States& states) const {
    return states.size() == qsizetype(Nuts.size()) && std::ranges::all_of(states, [](const auto& state) {
               return state.My_Cell_PlayerList_Index >= -1 &&
                      state.My_Cell_PlayerList_Index < Logic::PathCells;
           });
}

void MenschManager::DeActiveNuts() {
    for (MenschNut* nut : Nuts)
        nut->PermissionToMove(false);
    set(m_choosing, false);
}
