#include "MenschLogicBot.h"

#include <algorithm>
#include <ranges>

namespace gamelogic {

namespace {
constexpr int half = MenschLogic::PathCells / 2;
constexpr int reach = 6; // how far behind an enemy threatens
} // namespace

MenschLogicBot::MenschLogicBot(MenschLogicPlayer& player, MenschLogic& logicMensch)
    : logic(logicMensch), Player(player) {}

int MenschLogicBot::ClickDice() {
    const int roll = logic.Turn == Player.index ? logic.TakeDice(Player.index) : 0;
    dice = logic.Dice; // none is left when no nut may move by it
    return roll;
}

int MenschLogicBot::MoveBestNut() { return FindAllowedNuts() ? MoveNut(BestNut()) : -1; }

int MenschLogicBot::MoveRandomNut() { return FindAllowedNuts() ? MoveNut(AllowedNuts.front()) : -1; }

bool MenschLogicBot::FindAllowedNuts() {
    AllowedNuts.clear();
    if (logic.Turn != Player.index || dice == 0 || !Player.CanPlayerMove(dice)) return false;
    std::ranges::copy_if(Player.Nuts, std::back_inserter(AllowedNuts), &MenschLogicNut::CanMove);
    return true;
}

int MenschLogicBot::MoveNut(MenschLogicNut* nut) {
    AllowedNuts.clear();
    dice = 0; // after a six it is still the seat's turn, but this roll is used
    nut->Move();
    return nut->List_Index;
}

MenschLogicNut* MenschLogicBot::BestNut() const {
    if (AllowedNuts.size() == 1) return AllowedNuts.front();
    if (auto* nut = killNut(true)) return nut;
    if (auto* nut = EscapeFromTheEnemy(true)) return nut;
    if (auto* nut = GoToSafeCell()) return nut;
    if (auto* nut = killNut(false)) return nut;
    if (auto* nut = EscapeFromTheEnemy(false)) return nut;
    if (auto* nut = InsertingNut()) return nut;
    return MoveFrontMostNut();
}

const MenschLogicNut* MenschLogicBot::EnemyOn(int position) const {
    const auto* nut = Player.Nuts_Path[position]->MyNut;
    return nut && nut->Myplayer != &Player ? nut : nullptr;
}

MenschLogicNut* MenschLogicBot::killNut(bool InSecondHalfBoard) const {
    for (auto* nut : AllowedNuts)
        if (const auto* victim = EnemyOn(nut->Landing(dice)))
            if (!InSecondHalfBoard || victim->Position() >= half) return nut;
    return nullptr;
}

MenschLogicNut* MenschLogicBot::EscapeFromTheEnemy(bool InSecondHalfBoard) const {
    MenschLogicNut* furthest = nullptr;
    for (auto* nut : AllowedNuts) {
        const int position = nut->Position();
        if (position < (InSecondHalfBoard ? half : 0)) continue;
        const auto behind = std::views::iota(std::max(position - reach, 0), position);
        if (std::ranges::none_of(behind, [this](int cell) { return EnemyOn(cell); })) continue;
        if (!furthest || position >= furthest->Position()) furthest = nut;
    }
    return furthest;
}

MenschLogicNut* MenschLogicBot::GoToSafeCell() const {
    const auto found = std::ranges::find_if(
        AllowedNuts, [this](const auto* nut) { return nut->Landing(dice) >= MenschLogic::FirstGoal; });
    return found == AllowedNuts.end() ? nullptr : *found;
}

MenschLogicNut* MenschLogicBot::InsertingNut() const {
    const auto found = std::ranges::find(AllowedNuts, false, &MenschLogicNut::inBoard);
    return found == AllowedNuts.end() ? nullptr : *found;
}

MenschLogicNut* MenschLogicBot::MoveFrontMostNut() const {
    return *std::ranges::max_element(AllowedNuts, {}, &MenschLogicNut::Position);
}

} // namespace gamelogic
