/*
 * Shows one game at a time and leads from it into a match, the help or the lottery. SetData copies
 * the entry and derives from it what the sheet displays; the buttons later work on that copy, so
 * it must have been called before them. The ways into a match set the shared ActiveGame first and
 * only then show the next panel. Online and lottery matches both go through startQuickMatch, which
 * needs no open sheet.
 */
#include "Lobby/Menu/PanelGameInfo.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkLocalization.h"
#include "Core/App/VelkManager.h"
#include "Core/Records/Helper.h"
#include "Lobby/Menu/GameList.h"
#include "Network/Socket/Services/SocketController.h"
#include "Storage/FileManagerController.h"
#include "UI/Connection/ConnectionNotices.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Popups/PopupManager.h"
#include "UI/Profile/OwnStanding.h"
#include "UI/Sound/SoundManager.h"

// Null counts as not playable, so either half of an entry can be passed in unchecked.
static bool isPlayable(const std::shared_ptr<Game>& game) { return game && game->State == quint8(1); }

void PanelGameInfo::onCreated() {
    // The title depends on the language; announcing `filled` again makes the bindings read it anew
    // without another SetData.
    connect(&LanguageChange::instance(), &LanguageChange::happened, this, &PanelGameInfo::filled);
}

QString PanelGameInfo::title() const { return gameTitle(gameListForShow); }

void PanelGameInfo::tell(const char* name) const {
    AnalyticsManager::LogEvent("GameInfo:" + gameListForShow.Name + name);
}

// With the default heights a closed sheet is 571 high, or 721 with a lottery; opening the
// statistics adds 740, which gives 1311 or 1461.
double PanelGameInfo::sheetHeight() const {
    return (thisGameHaveLottery ? closeHeightGameInfoFramePanelWithLottery : closeHeightGameInfoFramePanel) +
           (m_isOpen ? statisticsHeight : 0);
}

void PanelGameInfo::SetData(const GameListForShow& entry) {
    gameListForShow = entry;
    const UserData& data = *VelkManager::Instance()->userData;
    const LotteryModel* lottery = runningLottery(data, entry.gameOnline.get());
    thisGameHaveLottery = lottery != nullptr;
    const auto cost = [&data](const std::shared_ptr<Game>& game) {
        const auto price = startCost(data, game.get());
        return price ? QString::number(*price) : QString("");
    };
    // A running lottery can switch the ordinary online button off, even for a playable game.
    m_canPlayOnline = isPlayable(entry.gameOnline) && (!lottery || lottery->enableOnlineBtn);
    m_canPlayOffline = isPlayable(entry.gameOffline);
    m_onlineCost = m_canPlayOnline ? cost(entry.gameOnline) : QString("");
    m_offlineCost = m_canPlayOffline ? cost(entry.gameOffline) : QString("");
    // Taken from the online game itself and not from m_onlineCost, which is empty when the lottery
    // has switched the online button off.
    m_lotteryCost = lottery ? cost(entry.gameOnline) : QString("");
    setGuiding(false);
    readStatistics();
    m_isOpen = false;
    emit filled();
    // Sent even if the sheet was closed before: its height also depends on whether this game has a
    // lottery.
    emit openChanged();
    tell(":Start");
}

void PanelGameInfo::readStatistics() {
    // The dashes stay when there is no user, no online game or no row for it. Within a matching
    // row an absent number becomes an empty text instead.
    m_statistics = {{"wins", "--"}, {"played", "--"}, {"score", "--"}, {"rank", "--"}, {"level", "--"}};
    const auto user = VelkManager::Instance()->userData->user;
    if (!user || !gameListForShow.gameOnline) return;
    const auto text = [](const auto& number) { return number ? QString::number(*number) : QString(""); };
    for (const UserGameLevel& row : user->UserGameLevel) {
        if (row.GameId != gameListForShow.gameOnline->Id) continue;
        m_statistics = {{"wins", text(row.Winner)},
                        {"played", text(row.Played)},
                        {"score", text(row.GameScore)},
                        {"rank", text(row.GameRank)},
                        {"level", standing::levelIn(row)}};
    }
}

bool PanelGameInfo::checkDefaults(const Game& game) {
    if (VelkManager::Instance()->userData->RoomDefaultsOf(game.Id)) return true;
    PopupManager::Instance()->ShowErrorToast(QStringLiteral("تنظیمات این بازی از سرور نرسیده است"));
    return false;
}

// All the checks come before the first change, so a refusal leaves ActiveGame and the game's room
// as they were. The room is built from the user's data, hence checkDefaults ahead of it.
// `forLottery` only chooses which request goes to the socket.
bool PanelGameInfo::startQuickMatch(const std::shared_ptr<Game>& game, bool forLottery) {
    VelkManager* root = VelkManager::Instance();
    // Without the panel nobody could leave the queue again
    if (!isPlayable(game) || !neighbours::isThere(PanelType::PanelQuickMatch130)) return false;
    if (!checkDefaults(*game)) return false;
    root->gamesManager->ActiveGame = game;
    game->room = Room::CreateRoom(*game, *root->userData);
    const auto chests = Helper::GetChestGameListFromGame(game.get(), root->userData->chestGame);
    // 0 stands for no chest, be it that the game has none or that the first one carries no id.
    const int chestId = chests.isEmpty() ? 0 : chests.first().ChestId.value_or(0);
    if (forLottery)
        root->socketController->QuickMatchWithLottery(game, chestId);
    else
        root->socketController->QuickMatch(game, chestId);
    root->uiManager->ShowPanel(PanelType::PanelQuickMatch130);
    SoundManager::playEffect(SoundType::MainMenuBottomButton);
    return true;
}

void PanelGameInfo::OnlineButtonClick() {
    if (!ConnectionNotices::checkOnline()) return;
    tell(":OnlineGameButton");
    tell(":End");
    SoundManager::playEffect(SoundType::ButtonClick);
    startQuickMatch(gameListForShow.gameOnline, false);
}

void PanelGameInfo::playLottoryButtonClick() {
    tell(":LotteryGameButton");
    // The press has been logged by now, so it counts even without a connection; OnlineButtonClick
    // logs only after this check.
    if (!ConnectionNotices::checkOnline()) return;
    SoundManager::playEffect(SoundType::ButtonClick);
    startQuickMatch(gameListForShow.gameOnline, true);
    tell(":End");
}

void PanelGameInfo::OfflineButtonClick() {
    tell(":OfflineGameButton");
    tell(":End");
    SoundManager::playEffect(SoundType::ButtonClick);
    const std::shared_ptr<Game> game = gameListForShow.gameOffline;
    if (!isPlayable(game)) return;
    // Checked before ActiveGame is set, so that a missing panel changes nothing. An offline game
    // needs no connection check.
    if (!neighbours::isThere(PanelType::PanelRoomConfig102)) return;
    VelkManager* root = VelkManager::Instance();
    root->gamesManager->ActiveGame = game;
    root->uiManager->ShowPanel(PanelType::PanelRoomConfig102);
}

void PanelGameInfo::showLottoryPanelButtonClick() {
    auto* lottery = neighbours::find<LotteryHooks>();
    if (!lottery) return neighbours::tellMissing();
    const auto& online = gameListForShow.gameOnline;
    lottery->InitializeByGameId(online ? std::optional(online->Id) : std::nullopt);
}

void PanelGameInfo::HelpButtonClick() {
    tell(":HelpButton");
    setGuiding(false);
    SoundManager::playEffect(SoundType::ClosePanel);
    const GameListForShow& entry = gameListForShow;
    // An entry may have only one of the two games; the online one goes first.
    VelkManager::Instance()->gamesManager->ActiveGame =
        entry.gameOnline ? entry.gameOnline : entry.gameOffline;
    neighbours::showOnTop(PanelType::PanelTutorial80);
}

void PanelGameInfo::ShowStatsButtonClick() {
    m_isOpen = !m_isOpen;
    emit openChanged();
}

void PanelGameInfo::CloseButtonClick() {
    // While the help button is being pointed out, the first press only ends that and the sheet
    // stays. The back key comes through here too, so it behaves alike.
    if (m_isGuiding) return setGuiding(false);
    tell(":CloseButton");
    tell(":End");
    SoundManager::playEffect(SoundType::ClosePanel);
    VelkManager::Instance()->gamesManager->ActiveGame.reset();
    object()->setActive(false);
}

bool PanelGameInfo::TryHandleHardwareBack() {
    if (!isShown()) return false;
    CloseButtonClick();
    return true;
}

void PanelGameInfo::setGuiding(bool guiding) {
    if (m_isGuiding == guiding) return;
    m_isGuiding = guiding;
    emit guidingChanged();
}

void PanelGameInfo::ShowGuiderPanel() {
    setGuiding(true);
    // Without an online game there is no id to remember it by, so the hint shows but nothing is
    // saved.
    if (!gameListForShow.gameOnline) return;
    VelkManager* root = VelkManager::Instance();
    const int gameId = gameListForShow.gameOnline->Id;
    auto& rows = root->userData->localData.gameTutorial;
    auto row = std::find_if(rows.begin(), rows.end(),
                            [gameId](const auto& other) { return other.gameId == gameId; });
    // insert() gives the place of the new row; the old end iterator must not be used after it.
    // `rows` is a reference, so the change lands in the local data that is saved below.
    if (row == rows.end()) row = rows.insert(rows.end(), {.gameId = gameId});
    row->seenGameInfoPanelTutorial = true;
    root->fileManagerController->fileManager->SaveLocalDataOnFile(root->userData->localData);
}
