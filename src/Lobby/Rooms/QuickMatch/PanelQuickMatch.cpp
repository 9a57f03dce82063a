#include "Lobby/Rooms/QuickMatch/PanelQuickMatch.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Core/Records/Helper.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "Lobby/Neighbours.h"
#include "Lobby/Rooms/Shared/GameStart.h"
#include "Lobby/Rooms/Shared/RoomFacts.h"
#include "Lobby/Startup/NetworkConnectionCheck.h"
#include "Lobby/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/RoomApi.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "Network/Socket/Observers/MessageIntake.h"
#include "Network/Socket/Services/SocketController.h"
#include "Storage/GamesManager.h"
#include "UI/Currency/CurrencyAnimationManager.h"
#include "UI/Panels/UiManager.h"
#include "UI/Popups/PopupManager.h"
#include "UI/Sound/SoundManager.h"

#include <algorithm>

using namespace Qt::StringLiterals;
using lobby::TodoEnum;

// The server sends it to a room's admin when the game may start with bots; it has no name in the list of
// codes
static constexpr int MayStartWithBots = 184;
static constexpr int Success = 200, Failure = 400;
static constexpr int StakeIcons = 5;
static constexpr double FlightSeconds = 2;

static bool isRoomNews(const ObjectForSend& message) {
    switch (message.code()) {
    case TodoEnum::GetGameRoomPeresentUser:
    case TodoEnum::GetRoomPeresentUser:
    case TodoEnum::UpdateRoom:
    case TodoEnum::CreatePresent:
    case TodoEnum::PresentSeatTrue:
    case TodoEnum::PresentSeatFalse:
    case TodoEnum::PresentReadyTrue:
    case TodoEnum::PresentReadyFalse:
    case TodoEnum::RoomGameStart:
    case TodoEnum::QuickMatchRequest:
    case TodoEnum::CancelQuickMatchRequest:
    case TodoEnum::PeresentExitRoom:
    case TodoEnum::AdminSitRobot:
    case TodoEnum::AdminGetUpRobot:
    case TodoEnum::FillFullRobot:
        return true;
    default:
        return false;
    }
}

static int responseOf(const ObjectForSend& message) { return message.response ? message.response->id : 0; }
static bool takesPart(const Present& present) {
    return present.IsSeat == true && present.IsReady == true && lobby::isInRoom(present);
}
static std::shared_ptr<Game> activeGame() {
    const VelkManager* root = VelkManager::Instance();
    return root && root->gamesManager ? root->gamesManager->ActiveGame : nullptr;
}

void PanelQuickMatch::tell(const char* suffix) const {
    const auto game = activeGame();
    AnalyticsManager::LogEvent("QuickMatch:" + (game ? game->Name : QString()) + suffix);
}

QString PanelQuickMatch::gameName() const {
    const auto game = activeGame();
    return game ? Helper::GetFarsiGameName(game->Id) : QString();
}
QString PanelQuickMatch::gameIcon() const {
    const auto game = activeGame();
    return game ? game->Icon : QString();
}

QObjectList PanelQuickMatch::seats() const {
    QObjectList shown;
    for (int i = 0; i < m_seatCount; ++i)
        shown.append(quickMatchPresentItems[size_t(i)].get());
    return shown;
}

int PanelQuickMatch::playersMissing() const {
    return int(std::count_if(quickMatchPresentItems.begin(), quickMatchPresentItems.begin() + m_seatCount,
                             [](const auto& seat) { return !seat->isTaken(); }));
}

void PanelQuickMatch::setChestImage(QQuickItem* image) {
    if (m_chestImage == image) return;
    m_chestImage = image;
    emit chestImageChanged();
}

void PanelQuickMatch::onCreated() {
    Network::MessageIntake::addTo(this, &PanelQuickMatch::handle, [](const ObjectForSend& message) {
        return isRoomNews(message) || message.todo == MayStartWithBots;
    });
}

void PanelQuickMatch::onShown() {
    ++m_visit;
    currentPresent.reset();
    currentRoom.reset();
    _seenCurrentRoomMembership = thisDataIsForThisRoom = gameStart = m_canStartWithBots = false;
    m_users.clear();
    for (const auto& seat : quickMatchPresentItems)
        seat->SetEmpty();
    m_seatCount = 0;
    m_facts.clear();
    m_chest.clear();
    m_chestShowPanel.close();
    emit opened();
    emit seatsChanged();
    emit roomChanged();
    emit stateChanged();

    startRoutine([this] { return watchRoom(); });
    startChestTutorial();
    tell(":Start");
}

void PanelQuickMatch::onHidden() {
    m_chestShowPanel.close();
    tell(":End");
}

void PanelQuickMatch::startChestTutorial() {
    startRoutine([]() -> host::Routine {
        co_await host::seconds(1);
        if (auto* tutorials = neighbours::find<TutorialHooks>()) tutorials->StartTutorial("chest");
    });
}

// What the server says

void PanelQuickMatch::handle(const ObjectForSend& message) {
    const int response = responseOf(message);
    if (message.code() == TodoEnum::QuickMatchRequest && response == Failure)
        return showRefusal(message.response->title);
    if (isRoomNews(message))
        if (const auto update = lobby::readRooms(message)) updateRoom(*update);

    if (message.code() == TodoEnum::CancelQuickMatchRequest) {
        m_leaving.stop();
        emit stateChanged();
        if (response != Success) return;
        tell(":CancelAndGoback");
        return leave();
    }
    if (gameStart || !thisDataIsForThisRoom) return;
    if (message.code() == TodoEnum::RoomGameStart) StartQuickMatchAsync();
    if (message.todo == MayStartWithBots) inviteToStartWithBots();
}

void PanelQuickMatch::showRefusal(const QString& reason) {
    const bool isPoor = reason == u"Not Enough Coin";
    auto dialog = DialogRequest::Create(
        {}, isPoor ? u"سکه کافی برای شروع بازی را ندارید. میتوانید از فروشگاه بازی سکه تهیه کنید"_s
                   : u"درخواست شما با خطا روبرو شد"_s);
    dialog.SetCloseOnBackground(false); // nothing would come of waiting on
    dialog.AddButton(u"بازگشت"_s, DialogButtonStyle::Purple, {this, &PanelQuickMatch::BackButtonClick});
    if (isPoor)
        dialog.AddButton(u"فروشگاه"_s, DialogButtonStyle::Yellow, {this, &PanelQuickMatch::ShopButtonClick});
    PopupManager::Instance()->ShowDialog(dialog);
}

bool PanelQuickMatch::findOwnPresent(const lobby::RoomUpdate& update) {
    const int ownId = lobby::ownUserId();
    std::shared_ptr<Present> newest;
    for (const auto& room : update.rooms)
        for (const auto& present : room->Presents)
            if (present->UserId == ownId && takesPart(*present) &&
                (!newest || present->EnterRoomDateTime > newest->EnterRoomDateTime))
                newest = present;
    if (!newest) return currentPresent != nullptr;
    thisDataIsForThisRoom = !currentPresent || currentPresent->Id == 0 || currentPresent->Id == newest->Id;
    if (thisDataIsForThisRoom) currentPresent = newest;
    return true;
}

void PanelQuickMatch::updateRoom(const lobby::RoomUpdate& update) {
    if (!findOwnPresent(update)) return;
    currentRoom.reset();
    for (const auto& room : update.rooms)
        if (room->Id == currentPresent->RoomId && !room->CloseRoomDateTime) currentRoom = room;
    if (currentRoom) showRoom();
}

void PanelQuickMatch::showRoom() {
    const auto game = activeGame();
    VelkManager::Instance()->gamesManager->ActiveRoom = currentRoom;
    if (game) game->room = currentRoom;
    VelkLog::Log(u"ActiveRoom: %1"_s.arg(currentRoom->Id));
    m_facts = lobby::roomFacts(*currentRoom, game.get());
    m_chest = lobby::chestFacts(currentRoom->ChestId, game.get());
    fillSeats();
    emit roomChanged();
}

void PanelQuickMatch::fillSeats() {
    const int count = lobby::seatCount(*currentRoom);
    while (int(quickMatchPresentItems.size()) < count)
        quickMatchPresentItems.push_back(std::make_unique<QuickMatchPresentItem>());
    for (int i = 0; i < count; ++i) {
        const auto& presents = currentRoom->Presents;
        const auto sitting = std::find_if(presents.begin(), presents.end(), [i](const auto& present) {
            return present && present->ChairNumber == i && takesPart(*present);
        });
        QuickMatchPresentItem& seat = *quickMatchPresentItems[size_t(i)];
        if (sitting == presents.end()) {
            seat.SetEmpty();
            continue;
        }
        if (!(*sitting)->user) (*sitting)->user = m_users.value((*sitting)->UserId);
        seat.UpdatePresentUi(*sitting);
        const int missing = seat.missingUserId();
        if (missing == 0 || m_users.contains(missing)) continue;
        m_users.insert(missing, nullptr);
        host::detach(findUser(missing), "player of a quick match");
    }
    if (m_seatCount == count) return;
    m_seatCount = count;
    emit seatsChanged();
}

QCoro::Task<> PanelQuickMatch::findUser(int userId) {
    const int visit = m_visit;
    const auto user = co_await whileAlive(this, VelkManager::Instance()->userApi->GetUserById(userId));
    if (visit != m_visit) co_return;
    if (!user) {
        m_users.remove(userId); // the next message asks again
        co_return;
    }
    m_users.insert(userId, user);
    if (currentRoom) fillSeats();
}

void PanelQuickMatch::inviteToStartWithBots() {
    if (!currentRoom || !currentPresent || currentRoom->AdminUserId != currentPresent->UserId) return;
    m_canStartWithBots = true;
    emit stateChanged();
}

// What the web API says

host::Routine PanelQuickMatch::watchRoom() {
    while (!gameStart) {
        co_await host::realSeconds(CurrentRoomCheck::IntervalMilliseconds / 1000.);
        if (gameStart) co_return;
        const auto check = host::share(checkRoom());
        const auto isAnswered = [check] { return check.isDone(); };
        co_await host::until(isAnswered);
    }
}

QCoro::Task<bool> PanelQuickMatch::checkRoom() {
    using Decision = CurrentRoomCheck::Decision;
    VelkManager* root = VelkManager::Instance();
    if (!root || !root->roomApi) {
        VelkLog::Warning(u"[QuickMatch] current-room check stay; roomApi missing"_s);
        co_return false;
    }
    const int visit = m_visit;
    const auto answer = co_await whileAlive(this, root->roomApi->GetCurrentAsync());
    if (visit != m_visit || !isShown() || gameStart) co_return true;
    const auto& value = answer.Value();
    if (value) m_wasAnswered = true;
    if (value && value->InRoom) _seenCurrentRoomMembership = true;

    switch (CurrentRoomCheck::Decide(answer)) {
    case Decision::Stay:
        break;
    case Decision::Leave:
        // Until the server has put the user in a room, being in none means nothing
        if (!_seenCurrentRoomMembership && !currentRoom && !currentPresent) break;
        VelkLog::Warning(u"[QuickMatch] current-room leave phase=%1 roomId=%2"_s.arg(value->Phase)
                             .arg(value->Room ? value->Room->Id : 0));
        leave();
        co_return true;
    case Decision::Start: {
        const auto game = activeGame();
        if (!game || value->Room->GameId != game->Id) break;
        VelkLog::Warning(
            u"[QuickMatch] current-room start roomId=%1 gameId=%2"_s.arg(value->Room->Id).arg(game->Id));
        CurrentRoomCheck::KeepPresents(currentRoom, value->Room);
        currentRoom = value->Room;
        if (value->Present) currentPresent = value->Present;
        showRoom();
        co_return StartQuickMatchAsync();
    }
    case Decision::Retry:
        if (CurrentRoomCheck::IsPlayingWithoutRoom(answer))
            VelkLog::Error(u"[QuickMatch] current-room playing without room"_s);
        else if (answer.ErrorKind() != ApiErrorKind::Cancelled)
            VelkLog::Warning(
                u"[QuickMatch] current-room check stay status=%1 code=%2"_s.arg(answer.HttpStatus())
                    .arg(answer.ErrorCode()));
        break;
    }
    co_return false;
}

// Into the game

bool PanelQuickMatch::StartQuickMatchAsync() {
    if (gameStart) return true;
    const auto game = activeGame();
    if (!currentRoom || !game) return false;
    gameStart = true;
    m_leaving.stop();
    CancelFillFullBot();
    m_chestShowPanel.close();
    emit stateChanged();
    if (!lobby::hasTable(*game, currentRoom)) {
        leave();
        return true;
    }
    if (auto* sound = SoundManager::Instance()) sound->StopBackgroundMusic(true);
    tell(":StartGame");
    lobby::beginMatch(game, currentRoom);
    VelkLog::Log(u"ActiveRoom: "_s + Serializer::Serialize(currentRoom));
    flyStakes();
    startRoutine([this, game] { return loadAfterFlight(game); });
    return true;
}

void PanelQuickMatch::flyStakes() {
    auto* flights = CurrencyAnimationManager::Instance();
    if (!flights || !m_chestImage) return;
    for (int i = 0; i < m_seatCount; ++i)
        if (QQuickItem* avatar = quickMatchPresentItems[size_t(i)]->avatar())
            flights->PlayFromUiRectToTargetRect(CurrencyType::Coin, avatar, m_chestImage, StakeIcons, 0);
}

host::Routine PanelQuickMatch::loadAfterFlight(std::shared_ptr<Game> game) {
    co_await host::realSeconds(FlightSeconds);
    host::detach(loadGame(game), "table of a quick match");
}

QCoro::Task<> PanelQuickMatch::loadGame(std::shared_ptr<Game> game) {
    co_await whileAlive(this, lobby::loadTable(game));
    // The table hides the lobby. Still being seen means that it could not be loaded
    if (isShown())
        leave();
    else
        object()->setActive(false); // the lobby comes back with the main menu
}

void PanelQuickMatch::FillFullBot() {
    CancelFillFullBot();
    m_fillWithBots = startRoutine([this]() -> host::Routine {
        co_await host::seconds(WaitTimeToFillFullBot);
        if (!gameStart) StartWithBotButtonClick();
    });
}

void PanelQuickMatch::StartWithBotButtonClick() {
    if (currentRoom && currentPresent)
        VelkManager::Instance()->socketController->FillFulBot(currentRoom, currentPresent);
}

// Out of it

void PanelQuickMatch::BackButtonClick() {
    if (gameStart) return;
    tell(":BackButtonClick");
    if (auto* sound = SoundManager::Instance()) sound->Play(SoundType::BackButton);
    const auto game = activeGame();
    if (!game) return leave();
    const auto present = currentPresent ? currentPresent : std::make_shared<Present>();
    present->UserId = lobby::ownUserId();
    VelkManager::Instance()->socketController->QuickMatchCancel(game, present);
    // The server may have found a place that it has not told of yet: the request tells it that nobody comes
    if (!currentPresent) return leave();
    forgetRoom();
    // Nobody will answer
    if (!NetworkConnectionCheck::isAppOnline()) return leave();
    if (m_leaving.isRunning()) return;
    m_leaving = startRoutine([this] { return leaveWithoutAnswer(); });
    emit stateChanged();
}

host::Routine PanelQuickMatch::leaveWithoutAnswer() {
    m_wasAnswered = false;
    co_await host::realSeconds(patienceWhenLeaving);
    if (!m_wasAnswered) {
        leave();
        co_return;
    }
    m_leaving = {};
    emit stateChanged();
}

void PanelQuickMatch::forgetRoom() {
    if (const auto game = activeGame()) game->room.reset();
    VelkManager::Instance()->gamesManager->ActiveRoom.reset();
}

void PanelQuickMatch::leave() {
    forgetRoom();
    UiManager::Instance()->ShowPanel(PanelType::PanelMainMenu20);
}

void PanelQuickMatch::ShopButtonClick() {
    UiManager* panels = UiManager::Instance();
    panels->ShowPanel(PanelType::PanelMainMenu20);
    if (auto* menu = panels->panel<MainMenuPanel>(PanelType::PanelMainMenu20)) menu->OpenShopTab();
}

void PanelQuickMatch::ChestButtonClick() {
    if (currentRoom) m_chestShowPanel.InitializePanel(currentRoom->ChestId.value_or(0));
}

bool PanelQuickMatch::TryHandleHardwareBack() {
    if (!isShown() || !canGoBack()) return false;
    if (m_chestShowPanel.isOpen())
        m_chestShowPanel.close();
    else
        BackButtonClick();
    return true;
}
