/*
 * Turns a caller's position into the engine's board and the chosen move back into clicks in
 * white's numbering. Loading first settles on one weights path: the argument, else the override,
 * else the first existing file among the process and host candidates. A decision validates before
 * it converts, because the conversion indexes both vectors up to 24 unchecked. The engine and its
 * cache are shared between calls, so one lock is held from clearing the cache until the clicks are
 * built.
 */
#include "PlyNetBot.h"

#include "NetErrors.h"
#include "NetFiles.h"

#include <QDir>
#include <QDirIterator>
#include <QFileInfo>

#include <algorithm>
#include <numeric>

namespace VelkPlyNet {

namespace {

const QString fileName = QStringLiteral("plynet.weights");
const QString folderName = QStringLiteral("Velk-plynet");

// The duplicate test compares text, so paths are made absolute and cleaned first. A file reached
// by two routes keeps its earlier, higher-ranking place.
void AddCandidate(QStringList& candidates, const QString& path) {
    if (path.isEmpty()) return;
    const QString absolute = QDir::cleanPath(QFileInfo(path).absoluteFilePath());
    if (!candidates.contains(absolute)) candidates.append(absolute);
}

// Tries three places in the start folder and in up to seven of its parents, nearest first, and
// stops early at the root.
void AddAncestors(QStringList& candidates, const QString& startDir) {
    constexpr int folders = 8;
    QDir dir(startDir);
    dir.makeAbsolute();
    for (int i = 0; i < folders; ++i) {
        AddCandidate(candidates, dir.filePath(fileName));
        AddCandidate(candidates, dir.filePath(folderName + '/' + fileName));
        AddCandidate(candidates, dir.filePath("Backgamon/AIBot/" + folderName + '/' + fileName));
        if (dir.isRoot() || !dir.cdUp()) break;
    }
}

void AddProcessCandidates(QStringList& candidates) {
    const QString base = QString::fromStdString(gamelogic::programFolder());
    AddCandidate(candidates, QDir(base).filePath(fileName));
    AddCandidate(candidates, QDir::current().filePath(fileName));
    AddAncestors(candidates, QDir::currentPath());
    AddAncestors(candidates, base);
}

void AddHostCandidates(QStringList& candidates) {
    const gamelogic::NetFolders& folders = gamelogic::NetFolders::current();
    if (!folders.packaged.empty())
        AddCandidate(candidates, QDir(QString::fromStdString(folders.packaged)).filePath(fileName));
    if (folders.applicationData.empty()) return;
    const QString data = QString::fromStdString(folders.applicationData);
    for (QDirIterator it(data, {folderName}, QDir::Dirs, QDirIterator::Subdirectories); it.hasNext();)
        AddCandidate(candidates, it.next() + '/' + fileName);
    if (!folders.withDevelopmentFiles) return;
    // This walk can meet files that the folder walk above has already listed; AddCandidate drops
    // those, so their rank stays.
    for (QDirIterator it(data, {fileName}, QDir::Files, QDirIterator::Subdirectories); it.hasNext();)
        AddCandidate(candidates, it.next());
}

} // namespace

std::string PlyNetBot::WeightsPathOverride;

std::unique_ptr<PlyNetBot> PlyNetBot::Load(const std::string& weightsPath) {
    return std::make_unique<PlyNetBot>(PlyNetEngine(WeightFile::Load(Resolve(weightsPath))));
}

std::string PlyNetBot::Resolve(std::string weightsPath) {
    if (weightsPath.empty()) weightsPath = WeightsPathOverride;
    if (!weightsPath.empty()) {
        const QFileInfo file(QString::fromStdString(weightsPath));
        const std::string absolute = file.absoluteFilePath().toStdString();
        // A path that was named but does not exist throws here instead of falling through to the
        // search, so a mistyped path cannot end in other weights being loaded.
        if (!file.isFile()) throw gamelogic::FileNotFoundError("plynet.weights was not found.", absolute);
        return absolute;
    }
    QStringList candidates;
    AddProcessCandidates(candidates);
    AddHostCandidates(candidates);
    // List order is priority: the process folders come before the host's, and the first existing
    // file wins.
    for (const QString& candidate : candidates)
        if (QFileInfo(candidate).isFile()) return candidate.toStdString();
    throw gamelogic::FileNotFoundError(
        "plynet.weights was not found. Server: ensure plynet.weights is next to the app DLL. "
        "During development it belongs in a folder Velk-plynet inside the assets. "
        "A built app needs it among the packaged files as plynet.weights. "
        "Or set PlyNetBot.WeightsPathOverride / pass a path to Load.",
        fileName.toStdString());
}

void PlyNetBot::setPlies(int plies) { _plies = std::clamp(plies, 0, 2); }

MoveDecision PlyNetBot::Choose(const BackgammonBoard& board, int die1, int die2, Player sideToMove) {
    // An explicit depth passed to the other overload is not clamped by setPlies; the engine treats
    // -1 like 0 and 5 like 2.
    return Choose(board, die1, die2, sideToMove, _plies);
}

MoveDecision PlyNetBot::Choose(const BackgammonBoard& board, int die1, int die2, Player sideToMove,
                               int plies) {
    if (std::min(die1, die2) < 1 || std::max(die1, die2) > 6)
        throw std::out_of_range("Each die must be from 1 to 6.");
    Validate(board);
    const std::lock_guard lock(_gate);
    // Entries would stay valid, since position and depth make up the key, but without this the map
    // would grow for as long as the bot lives.
    _engine.ClearCache();
    const auto move = _engine.Choose(ToTan(board, sideToMove), die1, die2, plies);
    if (!move) return {};
    return {true, move->Score, move->Win, ToClicks(*move, sideToMove, die1, die2)};
}

// The order matters: the sizes are checked before anything is indexed, and refuse throws, so later
// checks can rely on earlier ones. Fewer than 15 checkers is allowed, the rest being borne off.
void PlyNetBot::Validate(const BackgammonBoard& board) {
    const auto refuse = [](const std::string& message) { throw std::invalid_argument(message); };
    if (board.White.size() != 25 || board.Black.size() != 25)
        refuse("White and Black must be length 25 (index 0 unused, points 1..24).");
    if (board.White[0] != 0 || board.Black[0] != 0)
        refuse("Index 0 is unused. Put checkers on points 1..24.");
    if (board.WhiteBar < 0 || board.BlackBar < 0) refuse("Bar counts cannot be negative.");
    for (int point = 1; point <= 24; ++point) {
        if (board.White[point] < 0 || board.Black[point] < 0) refuse("Checker counts cannot be negative.");
        if (board.White[point] > 0 && board.Black[point] > 0)
            refuse("Point " + std::to_string(point) + " has both colors.");
    }
    // Summed wide: the counts may be anything
    const auto total = [](const std::vector<int>& points, int bar) {
        // accumulate adds in the type of its start value, so the 64-bit start keeps counts near
        // the int limit from overflowing.
        return std::accumulate(points.begin(), points.end(), static_cast<std::int64_t>(bar));
    };
    if (total(board.White, board.WhiteBar) > 15 || total(board.Black, board.BlackBar) > 15)
        refuse("A player cannot have more than 15 checkers on the board and the bar.");
}

// The side on roll goes to index 1, and both colours are stored as they see the board themselves.
// Point 6 becomes index 5 for white and 18 for black; the two add up to 23, as they do for any
// shared point.
Board PlyNetBot::ToTan(const BackgammonBoard& board, Player side) {
    Board tan{};
    Side& white = tan[side == Player::White ? 1 : 0];
    Side& black = tan[side == Player::White ? 0 : 1];
    for (int p = 1; p <= 24; ++p) {
        white[p - 1] = board.White[p];
        black[24 - p] = board.Black[p];
    }
    white[24] = board.WhiteBar;
    black[24] = board.BlackBar;
    return tan;
}

std::vector<CheckerClick> PlyNetBot::ToClicks(const LegalMove& move, Player side, int die1, int die2) {
    std::vector<int> diceLeft{die1, die2};
    // A double gives four steps of the same die, so four slots are needed.
    if (die1 == die2) diceLeft.assign(4, die1);
    std::vector<CheckerClick> clicks;
    for (int step = 0; step < move.Count; ++step) {
        const int from = move.Step[2 * step];
        const int to = move.Step[2 * step + 1];
        // The distance is the die even when bearing off, because the target is from - die and may
        // lie below -1. With 6-5, a step 24 to 18 takes slot 0 and 18 to 13 takes slot 1. Used
        // slots become 0, which no forward step can match, so a double's steps get slots 0, 1, 2,
        // 3.
        const auto slot = std::ranges::find(diceLeft, from - to);
        const bool found = slot != diceLeft.end();
        clicks.push_back(
            ToClick(side, from, to, from - to, found ? static_cast<int>(slot - diceLeft.begin()) : 0));
        if (found) *slot = 0; // used
    }
    return clicks;
}

// White adds one to an index and needs a special case for the bar. For black, 24 - index turns the
// bar's 24 into 0 by itself. A step 12 to 6 reads 13 to 7 for white and 12 to 18 for black. Any
// negative target becomes -1.
CheckerClick PlyNetBot::ToClick(Player side, int fromG, int toG, int die, int slot) {
    if (side == Player::White) return {die, slot, fromG == 24 ? 0 : fromG + 1, toG < 0 ? -1 : toG + 1};
    return {die, slot, 24 - fromG, toG < 0 ? -1 : 24 - toG};
}

} // namespace VelkPlyNet
