#include "MenschLogic.h"

#include "MenschLogicBot.h"

#include <algorithm>

namespace gamelogic {

void MenschLogicCell::SitNut(MenschLogicNut& nut) {
    if (MyNut) MyNut->Die();
    MyNut = &nut;
    nut.My_Cell = this;
}

int MenschLogicNut::Position() const {
    const auto& path = Myplayer->Nuts_Path;
    const auto found = std::ranges::find(path, My_Cell);
    return found == path.end() ? -1 : int(found - path.begin());
}

bool MenschLogicNut::PermissionToMove(int roll) {
    Dice = 0;
    CanMove = false;
    if (!inBoard && roll != 6) return false;
    const int landing = Landing(roll);
    if (landing >= int(Myplayer->Nuts_Path.size())) return false;
    const auto* there = Myplayer->Nuts_Path[landing]->MyNut;
    if (there && there->Myplayer == Myplayer) return false;
    Dice = roll;
    CanMove = true;
    return true;
}

void MenschLogicNut::Move() {
    auto& game = *Myplayer->head;
    if (!CanMove || game.FinishGame) return;
    auto& target = *Myplayer->Nuts_Path[Landing(Dice)];
    if (inBoard) My_Cell->MyNut = nullptr;
    inBoard = true;
    target.SitNut(*this);
    Myplayer->DeActiveNuts();
    game.NextPlayerTurn();
    Win = target.win;
    game.FinishGame = Myplayer->CheckFinishGame();
}

void MenschLogicNut::Die() {
    My_Cell->MyNut = nullptr;
    My_Cell = DefultCell;
    inBoard = false;
}

bool MenschLogicPlayer::CanPlayerMove(int Dice) {
    bool any = false;
    for (auto* nut : Nuts)
        any |= nut->PermissionToMove(Dice);
    CantMoveTimeContor(any);
    return any;
}

void MenschLogicPlayer::CantMoveTimeContor(bool CanMove) {
    if (CanMove)
        CantMoveTime = 0;
    else if (!std::ranges::all_of(Nuts, &MenschLogicNut::inBoard))
        CantMoveTime += 2;
}

void MenschLogicPlayer::DeActiveNuts() {
    for (auto* nut : Nuts) {
        nut->CanMove = false;
        nut->Dice = 0;
    }
}

bool MenschLogicPlayer::CheckFinishGame() {
    Nut_Win_Number = int(std::ranges::count(Nuts, true, &MenschLogicNut::Win));
    if (Nut_Win_Number < MenschLogic::NutsOfAPlayer) return false;
    head->Winner_Chairnumber = index;
    std::ranges::stable_sort(head->players, std::greater(), &MenschLogicPlayer::Nut_Win_Number);
    return true;
}

MenschLogic::MenschLogic(int playerNumbers, Random& random) : rnd(random) {
    CreateCells(BoardCells);
    CreatePlayersAndNuts(std::clamp(playerNumbers, 1, MaximumPlayers));
    FillPlayers_Nuts_Path();
    CreateBots();
}

MenschLogic::~MenschLogic() = default;

MenschLogicCell* MenschLogic::NewCell(int index, bool win) {
    auto& cell = allCells.emplace_back();
    cell.index = index;
    cell.win = win;
    return &cell;
}

void MenschLogic::CreateCells(int value) {
    for (int i = 0; i < value; ++i)
        Cells.push_back(NewCell(i));
}

void MenschLogic::CreatePlayersAndNuts(int value) {
    for (int seat = 0; seat < value; ++seat) {
        auto& player = seats.emplace_back();
        player.index = seat;
        player.head = this;
        players.push_back(&player);
        for (int i = 0; i < NutsOfAPlayer; ++i) {
            auto& nut = allNuts.emplace_back();
            nut.Nutindex = i;
            nut.List_Index = int(Nuts.size());
            nut.Myplayer = &player;
            player.Nuts.push_back(&nut);
            Nuts.push_back(&nut);
        }
    }
}

void MenschLogic::FillPlayers_Nuts_Path() {
    constexpr int apart = BoardCells / MaximumPlayers;
    for (auto* player : players) {
        const int start = player->index * apart;
        for (int step = 0; step < BoardCells; ++step)
            if (step == 0 || step % apart != 0) // the start cells of the others, also of empty seats
                player->Nuts_Path.push_back(Cells[(start + step) % BoardCells]);

        const int before = (start + BoardCells - 1) % BoardCells;
        for (int i = 1; i <= NutsOfAPlayer; ++i)
            player->Win_Path.push_back(NewCell(before + i, true));
        player->Nuts_Path.insert(player->Nuts_Path.end(), player->Win_Path.begin(), player->Win_Path.end());

        player->DefultCell = NewCell(start - 1);
        for (auto* nut : player->Nuts)
            nut->DefultCell = nut->My_Cell = player->DefultCell;
    }
}

void MenschLogic::CreateBots() {
    for (auto* player : players)
        PlayerBots.push_back(std::make_unique<MenschLogicBot>(*player, *this));
}

int MenschLogic::GetTurn() {
    if (Turn == -1) Turn = rnd.range(0, int(players.size()));
    return Turn;
}

int MenschLogic::TakeDice(int PlayerIndex) {
    if (Dice != 0 || FinishGame) return Dice;
    if (PlayerIndex != Turn || Turn == -1) return 0;
    auto& player = seats[Turn];
    int roll = rnd.range(1, player.CantMoveTime + 7);
    if (roll > 6) {
        roll = 6;
        player.CantMoveTime = 0;
    }
    Dice = roll;
    if (!player.CanPlayerMove(roll)) NextPlayerTurn();
    return roll;
}

void MenschLogic::NextPlayerTurn() {
    if (Turn == -1) return;
    seats[Turn].DeActiveNuts();
    if (Dice != 6) Turn = (Turn + 1) % int(seats.size());
    Dice = 0;
}

QList<MenschLogicNut_DataForSend>
MenschLogic::GetNutsData(const std::vector<MenschLogicNut*>& NutsData) const {
    QList<MenschLogicNut_DataForSend> result;
    for (const auto* nut : NutsData) {
        auto& data = result.emplaceBack();
        data.Nutindex = nut->Nutindex;
        data.Defult_Cell_Index = nut->DefultCell->index;
        data.My_Cell_Index = nut->My_Cell->index;
        data.My_Cell_PlayerList_Index = nut->Position();
        data.List_Index = nut->List_Index;
        data.inBoard = nut->inBoard;
        data.CanMove = nut->CanMove;
        data.Win = nut->Win;
    }
    return result;
}

} // namespace gamelogic
