/*
 * Builds a backgammon match and carries it from turn to turn and round to round. The constructor
 * makes the dice manager first, since each line takes a pointer to it, then lines, players,
 * checkers, dice and cube. ChackFinishGame watches the trays; a full one leads through FinishRound
 * to ResetGame, which scores, clears the board and lays out the next round or records the winner
 * in FinishGame. Bots that play on a simulation copy are sent the same resets and dice operations,
 * so that the copy keeps in step.
 */
#include "BackgamonLogic.h"

#include "BackgamonLogicBot.h"
#include "BackgamonLogicBot_GameSimulation.h"
#include "BackgamonLogic_Board.h"
#include "BackgamonLogic_DiceManager.h"
#include "BackgamonLogic_Douve.h"
#include "BackgamonLogicplayer_bot.h"

#include <algorithm>

namespace gamelogic {

using DiceMode = BackgamonLogic_Dice::DiceMode;
using PlayerState = BackgamonLogic_Player::PlayerState;

namespace {

constexpr int BoardLines = 24;
constexpr int HomeLines = 6;
constexpr int DicePerSeat = 4;
constexpr std::size_t NutsPerSeat = 15;

QList<int> nutIndices(const BackgamonLogic_Line& line) {
    QList<int> indices;
    indices.reserve(static_cast<qsizetype>(line.nuts.size()));
    for (const BackgamonLogic_Nut* nut : line.nuts)
        indices.append(nut->Index);
    return indices;
}

} // namespace

BackgamonLogic::BackgamonLogic(int MaximomRound, Random& random, bool Player_0_bot, bool Player_1_bot)
    : MaximomRound(MaximomRound), dice_manager(std::make_unique<BackgamonLogic_DiceManager>(*this)),
      random(random) {
    const auto addLine = [this](std::vector<BackgamonLogic_Line*>& list, int index, NutState state,
                                Nutmode mode) {
        BackgamonLogic_Line* line = Own(std::make_unique<BackgamonLogic_Line>(dice_manager.get()));
        line->index = index;
        line->state = state;
        line->line_Mode = mode;
        list.push_back(line);
    };
    // Bars and trays are stored by seat, so dead_lines[seat] and win_lines[seat] need no search.
    // Two lines share each outer index: -1 is white's bar and black's tray, 24 is black's bar and
    // white's tray. Only state and line_Mode tell them apart.
    addLine(dead_lines, -1, NutState::Dead, Nutmode::wite);
    addLine(dead_lines, BoardLines, NutState::Dead, Nutmode::black);
    addLine(win_lines, BoardLines, NutState::Win, Nutmode::wite);
    addLine(win_lines, -1, NutState::Win, Nutmode::black);
    for (int i = 0; i < BoardLines; ++i)
        addLine(board_lines, i, NutState::InBoard, Nutmode::none);

    for (int seat = 0; seat < 2; ++seat) {
        BackgamonLogic_Player* player = Own(std::make_unique<BackgamonLogic_Player>());
        player->index = seat;
        player->mode = static_cast<Nutmode>(seat);
        const auto home = seat == 0 ? board_lines.end() - HomeLines : board_lines.begin();
        player->WinLine.assign(home, home + HomeLines);
        player->DeadLine = dead_lines[seat];
        player->Vectory_line = win_lines[seat];
        player->bot = std::make_unique<BackgamonLogicplayer_bot>(*player, *this);
        players.push_back(player);
    }
    // With the default arguments these bots use the outcome evaluator, so their constructor makes
    // no simulation of a model that still lacks checkers and dice. Both players exist by now,
    // which SetPlayerBot needs.
    if (Player_0_bot) SetPlayerBot(0);
    if (Player_1_bot) SetPlayerBot(1);

    nutcreator = std::make_unique<BackgamonLogic_NutCreator>(*this);
    nutcreator->CreateNuts(board_lines, nutcreator->Nuts_Line_Data, nutcreator->Nut_Line_Value_Data,
                           nutcreator->Nuts_Mode_Data);

    // Integer division gives dice 0..3 to seat 0 and 4..7 to seat 1: for index 5, 5 / 4 = 1.
    for (int index = 0; index < 2 * DicePerSeat; ++index)
        dice_manager->DiceOf(index / DicePerSeat)
            .push_back(dice_manager->Own(std::make_unique<BackgamonLogic_Dice>(index, *dice_manager)));

    LinesState_BeforNutMove = GetAllLinesData();
    Douve = std::make_unique<BackgamonLogic_Douve>(*this);
}

BackgamonLogic::~BackgamonLogic() = default;

// The returned pointer stays valid when the vector grows, since only the unique_ptr moves and not
// the object.
BackgamonLogic_Line* BackgamonLogic::Own(std::unique_ptr<BackgamonLogic_Line> line) {
    return ownedLines.emplace_back(std::move(line)).get();
}
BackgamonLogic_Nut* BackgamonLogic::Own(std::unique_ptr<BackgamonLogic_Nut> nut) {
    return ownedNuts.emplace_back(std::move(nut)).get();
}
BackgamonLogic_Player* BackgamonLogic::Own(std::unique_ptr<BackgamonLogic_Player> player) {
    return ownedPlayers.emplace_back(std::move(player)).get();
}

int BackgamonLogic::GetTurn() {
    if (turn == -1) turn = random.range(0, 2);
    return turn;
}

// Switches between 0 and 1. A turn of -1 becomes 0, so calling this before GetTurn gives seat 0
// the opening without a draw.
int BackgamonLogic::SetTurn() {
    FalseKillers();
    if (FinishGame != -1)
        turn = FinishGame;
    else
        turn = turn == 1 ? 0 : turn + 1;
    if (IsSeat(turn)) {
        players[turn]->playerState = PlayerState::CanTakeDice;
        players[1 - turn]->playerState = PlayerState::NotTurn;
        for (BackgamonLogic_Dice* die : dice_manager->DiceOf(turn))
            die->SetDiceState(DiceMode::EndTurn);
    }
    SetPlayersStates();
    return turn;
}

void BackgamonLogic::SetPlayersStates() {
    for (BackgamonLogic_Player* player : players)
        player->SetState();
}

void BackgamonLogic::FalseKillers() {
    for (BackgamonLogic_Nut* nut : nuts)
        nut->Killer = false;
}

void BackgamonLogic::DeActiveLines() {
    for (BackgamonLogic_Line* line : board_lines) {
        line->ActiveLine(false);
        line->SetMode();
    }
}

void BackgamonLogic::ChackFinishGame() {
    // A simulation copy must not score on its own: FinishRound resets it together with the match,
    // and a second reset would count the round twice.
    if (FinishGame != -1 || IsClone) return;
    for (int seat = 0; seat < 2; ++seat)
        if (win_lines[seat]->nuts.size() == NutsPerSeat) return FinishRound(seat, 1);
}

void BackgamonLogic::FinishRound(int winner, int Score) {
    ResetGame(winner, Score);
    // Each copy gets the bare Score and works out the bonus and the stake from its own board and
    // cube.
    for (BackgamonLogicBot* bot : playersBot)
        if (BackgamonLogic* clone = bot->SimulationCopy()) clone->ResetGame(winner, Score);
}

void BackgamonLogic::ResetGame(int winner, int Score) {
    BackgamonLogic_Player& winnerPlayer = *players[winner];
    // The bonus needs a full tray, so a round won with fewer than 15 checkers borne off scores
    // only what was passed in. This reads the lines and has to precede the clearing below.
    if (winnerPlayer.Vectory_line->nuts.size() == NutsPerSeat)
        Score += Mars_BlackMars(winnerPlayer.WinLine, *win_lines[1 - winner]);
    // Saved before the cube is reset, because the points below are multiplied by the stake of the
    // round just played.
    const int coefficient = Douve->Coefficient;
    Douve->Reset();

    dice_manager->Active_Dices.clear();
    dice_manager->ClearEvents();
    for (const auto* lines : {&board_lines, &win_lines, &dead_lines})
        for (BackgamonLogic_Line* line : *lines) {
            // Drops references only; the checkers stay in ownedNuts for the next round.
            line->nuts.clear();
            line->ActiveLine(false);
        }
    for (BackgamonLogic_Line* line : board_lines)
        line->line_Mode = Nutmode::none;
    for (int seat = 0; seat < 2; ++seat)
        for (BackgamonLogic_Dice* die : dice_manager->DiceOf(seat))
            die->SetDiceState(DiceMode::EndTurn);

    // A bear-off passes in 1; with a bonus of 2 and a coefficient of 2 the winner gets (1 + 2) * 2
    // = 6 points.
    winnerPlayer.Score += Score * coefficient;
    turn = winner;
    for (BackgamonLogic_Player* player : players) {
        player->state = NutState::InBoard;
        player->SpaceToWin = BackgamonLogic_Player::StartSpaceToWin;
    }
    nutcreator->ResetNuts(board_lines, nutcreator->Nuts_Line_Data, nutcreator->Nut_Line_Value_Data,
                          nutcreator->Nuts_Mode_Data);
    NeedToReset = true;
    ++Round;

    if (winnerPlayer.Score < MaximomRound) {
        SetTurn();
        turn = winner;
    } else {
        FinishGame = winner;
    }
}

int BackgamonLogic::Mars_BlackMars(const std::vector<BackgamonLogic_Line*>& Winner_winlines,
                                   const BackgamonLogic_Line& Looser_VictoryLine) {
    if (!Looser_VictoryLine.nuts.empty()) return 0;
    // The loser's colour is read from its tray, which keeps it from construction on. One home line
    // in that colour is enough, however many checkers stand there.
    return std::ranges::find(Winner_winlines, Looser_VictoryLine.line_Mode,
                             &BackgamonLogic_Line::line_Mode) != Winner_winlines.end()
               ? 2
               : 1;
}

QList<QList<QList<int>>> BackgamonLogic::GetAllLinesData() const {
    QList<QList<QList<int>>> groups;
    groups.reserve(3);
    for (const auto* lines : {&board_lines, &win_lines, &dead_lines}) {
        QList<QList<int>>& group = groups.emplaceBack();
        group.reserve(static_cast<qsizetype>(lines->size()));
        for (const BackgamonLogic_Line* line : *lines)
            group.append(nutIndices(*line));
    }
    return groups;
}

QList<QList<int>> BackgamonLogic::GetActiveDicesData() const {
    QList<QList<int>> data(2);
    for (const BackgamonLogic_Dice* die : dice_manager->Active_Dices) {
        data[0].append(die->index);
        data[1].append(die->dice);
    }
    return data;
}

void BackgamonLogic::SetPlayerBot(int playerChairNumber, bool use_PlyNet, bool use_OutcomeNet,
                                  BackgamonLogicBot_Difficulty difficulty) {
    // An existing bot is kept: playersBot holds a raw pointer to it, which a replacement would
    // leave dangling.
    if (!IsSeat(playerChairNumber) || players[playerChairNumber]->_AiBot) return;
    BackgamonLogic_Player& player = *players[playerChairNumber];
    player._AiBot =
        std::make_unique<BackgamonLogicBot>(player, *this, difficulty, use_PlyNet, use_OutcomeNet);
    playersBot.push_back(player._AiBot.get());
}

std::unique_ptr<BackgamonLogic> BackgamonLogic::Copy() const {
    // Built without bots, so a copy makes no copies of its own. It shares the match's random
    // source, so a draw on the copy also advances the match's sequence. Scores, cube and dice are
    // not carried over.
    auto copy = std::make_unique<BackgamonLogic>(MaximomRound, random);
    copy->IsClone = true;
    copy->turn = turn;
    copy->Round = Round;
    copy->FinishGame = FinishGame;
    copy->NeedToReset = NeedToReset;
    return copy;
}

void BackgamonLogic::LogSystem(const QString& log, const QString&) { LogicLogs.append(log); }

// This and the three methods below skip bots that use an evaluator, for which SimulationCopy
// returns null.
void BackgamonLogic::UpdateBotsLogic_ClickDice(int ChairNumber, int FirstDice, int SecondDice) {
    for (BackgamonLogicBot* bot : playersBot)
        if (bot->SimulationCopy()) bot->_gamesimulation->CloneTakeDice(ChairNumber, FirstDice, SecondDice);
}

void BackgamonLogic::UpdateBotsLogic_MoveNut(int dice_index, int LineIndex) {
    for (BackgamonLogicBot* bot : playersBot)
        if (bot->SimulationCopy()) bot->_gamesimulation->CloneMoveNut(dice_index, LineIndex);
}

void BackgamonLogic::UpdateBotsLogic_ClickUndo() {
    for (BackgamonLogicBot* bot : playersBot)
        if (bot->SimulationCopy()) bot->_gamesimulation->CloneGetUndo();
}

void BackgamonLogic::UpdateBotsLogic_ClickDone(int ChairNumber) {
    for (BackgamonLogicBot* bot : playersBot)
        if (bot->SimulationCopy()) bot->_gamesimulation->CloneGetDone(ChairNumber);
}

} // namespace gamelogic
