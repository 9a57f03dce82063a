#include "BackgamonLogicBot_SetScoreToBotMove.h"

#include "BackgamonLogicBot.h"
#include "BackgamonLogicBot_PickMoves.h"

#include <algorithm>

namespace gamelogic {

using Nutmode = BackgamonLogic::Nutmode;

namespace {

constexpr int lineCount = 24;

int spaceToWin(const BackgamonLogic_Nut& nut) {
    return nut.Mode == Nutmode::black ? nut.MyLine->index + 1 : lineCount - nut.MyLine->index;
}

bool isMadePoint(const BackgamonLogic_Line& line, Nutmode mode) {
    return line.nuts.size() >= 2 && line.nuts.front()->Mode == mode;
}

} // namespace

int BackgamonLogicBot_ScoringWeights::GetValue(BackgamonLogicBot_GameTime time) const {
    switch (time) {
    case BackgamonLogicBot_GameTime::Early:
        return Early;
    case BackgamonLogicBot_GameTime::Mid:
        return Mid;
    case BackgamonLogicBot_GameTime::Late:
        return Late;
    }
    return 0;
}

BackgamonLogicBot_SetScoreToBotMove::BackgamonLogicBot_SetScoreToBotMove(BackgamonLogicBot& Head,
                                                                         const BackgamonLogic_Player& player,
                                                                         const BackgamonLogic_Player& enemy)
    : _player(&player), _enemy(&enemy),
      head(Head), Weights{{QStringLiteral("_BlockLine"), {12, 10, 7}},
                          {QStringLiteral("_KillEnemyNut"), {15, 30, 7}},
                          {QStringLiteral("_SingleNutAtLine"), {-8, -12, -8}},
                          {QStringLiteral("_SendNutsToWinLine"), {5, 35, 50}},
                          {QStringLiteral("_AriveToWinLines"), {25, 35, 50}}} {}

int BackgamonLogicBot_SetScoreToBotMove::Weight(QStringView term) const {
    const auto found =
        std::ranges::find(Weights, term, [](const auto& entry) { return QStringView(entry.first); });
    return found == Weights.end() ? 0 : found->second.GetValue(gametime);
}

bool BackgamonLogicBot_SetScoreToBotMove::Mistaken() {
    if (!head._pickmoves || !head._pickmoves->HumanMistakeChance()) return false;
    state += u"\n BlockLine = Human Problem !";
    return true;
}

void BackgamonLogicBot_SetScoreToBotMove::Trace(QStringView term, int count, int value) {
    state += u"\n ";
    state += term;
    state += u" = ";
    state += QString::number(count);
    state += u" : ";
    state += QString::number(value);
}

void BackgamonLogicBot_SetScoreToBotMove::SetScore(BackgamonLogicBot_BotMove& botmove,
                                                   const BackgamonLogic& GameClone) {
    state.clear();
    _GameClone = &GameClone;
    _player = GameClone.players[_player->index];
    _enemy = GameClone.players[_enemy->index];
    SetGameTime();
    IsNutsPassEachEnemies = IsNoContactMode(GameClone.board_lines, GameClone.dead_lines);

    int score = 0;
    if (!IsNutsPassEachEnemies) {
        score += _BlockLine();
        score += _BlockLine_SideBySide(GameClone.board_lines);
        score += _KillEnemyNut();
        score += _SingleNutAtLine();
    }
    score += _SendNutsToWinLine();
    score += _AriveToWinLines();
    score += _PlayerNutsSpaceToWin();
    botmove.Score = score;
    botmove.ScoreState += state;
}

void BackgamonLogicBot_SetScoreToBotMove::SetGameTime() {
    const int space = GetNutsSpaceToWin();
    gametime = space > 223 ? GameTime::Early : space > 113 ? GameTime::Mid : GameTime::Late;
}

int BackgamonLogicBot_SetScoreToBotMove::GetNutsSpaceToWin() const {
    int space = 0;
    for (const BackgamonLogic_Nut* nut : _GameClone->nuts)
        space += spaceToWin(*nut);
    return space;
}

bool BackgamonLogicBot_SetScoreToBotMove::IsNoContactMode(
    const std::vector<BackgamonLogic_Line*>&, const std::vector<BackgamonLogic_Line*>& deadLines) const {
    if (std::ranges::any_of(deadLines, [](const auto* bar) { return !bar->nuts.empty(); })) return false;
    int rearBlack = -1;
    int rearWhite = lineCount;
    for (const BackgamonLogic_Nut* nut : _GameClone->nuts) {
        if (nut->Mode == Nutmode::black)
            rearBlack = std::max(rearBlack, nut->MyLine->index);
        else
            rearWhite = std::min(rearWhite, nut->MyLine->index);
    }
    return rearBlack < rearWhite;
}

int BackgamonLogicBot_SetScoreToBotMove::_BlockLine() {
    if (Mistaken()) return 0;
    const auto points = static_cast<int>(std::ranges::count_if(
        _GameClone->board_lines, [&](const auto* line) { return isMadePoint(*line, _player->mode); }));
    const int value = Weight(u"_BlockLine") * points;
    Trace(u"BlockLine", points, value);
    return value;
}

int BackgamonLogicBot_SetScoreToBotMove::_BlockLine_SideBySide(
    const std::vector<BackgamonLogic_Line*>& boardLines) {
    const Nutmode mine = _player->mode;
    const bool white = mine == Nutmode::wite;
    // Points hold back only what has still to pass them, the enemy's rearmost checker at most
    int limit = white ? -1 : lineCount;
    for (const BackgamonLogic_Line* line : boardLines) {
        if (line->line_Mode != _enemy->mode || line->nuts.empty()) continue;
        limit = white ? std::max(limit, line->index) : std::min(limit, line->index);
    }
    const bool enemyOnBar = !_enemy->DeadLine->nuts.empty();

    int value = 0;
    int run = 0;
    const auto endRun = [&] {
        if (run >= 2) value += GetScoreForSequence(run);
    };
    for (const BackgamonLogic_Line* line : boardLines) {
        const bool holdsBack = enemyOnBar || (white ? line->index < limit : line->index > limit);
        if (line->line_Mode == mine && line->nuts.size() >= 2 && holdsBack) {
            ++run;
        } else {
            endRun();
            run = 0;
        }
    }
    endRun();
    Trace(u"_BlockLine_SideBySide", run, value);
    return value;
}

int BackgamonLogicBot_SetScoreToBotMove::GetScoreForSequence(int length) {
    switch (length) {
    case 2:
        return 10;
    case 3:
        return 25;
    case 4:
        return 50;
    case 5:
        return 90;
    case 6:
        return 200;
    default:
        return 5 * length;
    }
}

int BackgamonLogicBot_SetScoreToBotMove::_KillEnemyNut() {
    if (Mistaken()) return 0;
    const int killed = static_cast<int>(_enemy->DeadLine->nuts.size());
    const int value = Weight(u"_KillEnemyNut") * killed;
    Trace(u"KillEnemyNut", killed, value);
    const auto homeBlots = static_cast<int>(std::ranges::count_if(_player->WinLine, [&](const auto* line) {
        return line->nuts.size() == 1 && line->nuts.front()->Mode == _player->mode;
    }));
    return value - 24 * homeBlots;
}

int BackgamonLogicBot_SetScoreToBotMove::_SingleNutAtLine() {
    if (Mistaken()) return 0;
    const bool white = _player->mode == Nutmode::wite;
    const int weight = Weight(u"_SingleNutAtLine");
    const bool enemyOnBar = !_enemy->DeadLine->nuts.empty();
    int value = 0;
    for (const BackgamonLogic_Nut* nut : _GameClone->nuts) {
        if (nut->Mode != _player->mode || nut->MyLine->nuts.size() != 1) continue;
        const int index = nut->MyLine->index;
        const bool threatened =
            enemyOnBar || std::ranges::any_of(_GameClone->board_lines, [&](const auto* line) {
                return line->line_Mode == _enemy->mode && (white ? line->index > index : line->index < index);
            });
        if (threatened) value += white ? weight - index : weight + index - lineCount;
    }
    state += u"\n SingleNutAtLine (Threats Only) : ";
    state += QString::number(value);
    return value;
}

int BackgamonLogicBot_SetScoreToBotMove::_SendNutsToWinLine() {
    if (Mistaken()) return 0;
    const int off = static_cast<int>(_player->Vectory_line->nuts.size());
    const int value = Weight(u"_SendNutsToWinLine") * off;
    Trace(u"SendNutsToWinLine", off, value);
    return IsNutsPassEachEnemies ? 2 * value : value;
}

int BackgamonLogicBot_SetScoreToBotMove::_AriveToWinLines() {
    if (Mistaken()) return 0;
    int arrived = 0; // of either colour
    for (const BackgamonLogic_Line* line : _player->WinLine)
        arrived += static_cast<int>(line->nuts.size());
    return Weight(u"_AriveToWinLines") * arrived;
}

int BackgamonLogicBot_SetScoreToBotMove::_PlayerNutsSpaceToWin() {
    if (Mistaken()) return 0;
    // Past the rear part of the board a checker takes the factor of the one before it in the list. The
    // weights were tuned with that, and with bands of different width for the two colours.
    float factor = -1;
    float sum = 0;
    for (const BackgamonLogic_Nut* nut : _player->nuts) {
        const int index = nut->MyLine->index;
        if (_player->mode == Nutmode::black) {
            if (index >= 21)
                factor = -3;
            else if (index >= 18)
                factor = -2;
            else if (index >= 12)
                factor = -1;
            sum += factor * static_cast<float>(index);
        } else {
            if (index <= 2)
                factor = -3;
            else if (index <= 5)
                factor = -2;
            else if (index <= 10)
                factor = -1;
            sum += factor * static_cast<float>(23 - index);
        }
    }
    const int value = static_cast<int>(sum);
    state += u"\n _PlayerNutsSpaceToWin = ";
    state += QString::number(value);
    return value;
}

// Gathers nothing that the score could use yet
int BackgamonLogicBot_SetScoreToBotMove::_EscapeNut() const { return 0; }

} // namespace gamelogic
