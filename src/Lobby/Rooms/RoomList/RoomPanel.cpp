#include "Lobby/Rooms/RoomList/RoomPanel.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Lobby/Rooms/Shared/LobbyRooms.h"
#include "Lobby/Rooms/Shared/PanelChange.h"
#include "Lobby/Rooms/Shared/RoomFacts.h"
#include "Lobby/Rooms/Shared/RoomStay.h"
#include "Lobby/Rooms/Waiting/PresentRoomPanel.h"
#include "Network/Socket/Observers/MessageIntake.h"
#include "Network/Socket/Services/SocketController.h"
#include "Storage/GamesManager.h"
#include "UI/Connection/ConnectionNotices.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Popups/PopupManager.h"
#include "UI/Sound/SoundManager.h"

using lobby::activeGame;
using lobby::TodoEnum;

static bool isRoomListTodo(const ObjectForSend& message) {
    return lobby::isRoomNews(message) || message.code() == TodoEnum::CreateRoom;
}

void RoomPanel::onCreated() {
    RoomsPanel::onCreated();
    auto* intake = Network::MessageIntake::addTo(this, &RoomPanel::HandleData, isRoomListTodo);
    intake->overflowWarning = " room buffer is full; dropping the oldest room update.";
}

void RoomPanel::tell(const char* what) const {
    AnalyticsManager::LogEvent("RoomPanel:" + lobby::activeGameName() + what);
}

void RoomPanel::setLoaded(bool loaded) {
    if (m_isLoaded == loaded) return;
    m_isLoaded = loaded;
    emit loadedChanged();
}

void RoomPanel::onShown() {
    setLoaded(false);
    m_gameName = lobby::activeGameTitle();
    m_gameIcon = activeGame() ? activeGame()->Icon : QString();
    emit shown();
    RoomsPanel::onShown();
    tell(":Start");
}

void RoomPanel::onHidden() {
    RoomsPanel::onHidden();
    m_chestChoice.close();
    m_rooms.DestoryRoomObject();
    tell(":End");
}

void RoomPanel::GetRooms() {
    if (activeGame()) VelkManager::Instance()->socketController->GetRoom(activeGame()->Id);
}

void RoomPanel::HandleData(const ObjectForSend& message) {
    if (!isRoomListTodo(message)) return;
    const bool isCreation = message.code() == TodoEnum::CreateRoom;
    if ((isCreation || message.code() == TodoEnum::CreatePresent) && message.response &&
        message.response->id == 400) {
        const QString& reason = message.response->title;
        PopupManager::Instance()->ShowWarningToast(
            reason == "Level Is Too Low"  ? "سطح تو هنوز به این اتاق نمی‌رسد"
            : reason == "Not Enough Coin" ? "سکه‌ی کافی برای این اتاق نداری"
            : isCreation                  ? "اتاق ساخته نشد"
                                          : "این اتاق دیگر باز نیست");
        return GetRooms();
    }
    // A game without rooms has an empty list
    if (message.response && message.response->id == 400) return setLoaded(true);
    const auto update = lobby::readRooms(message);
    if (!update) return;
    roomsFromServer = update->rooms;
    roomsFromServer.removeIf([](const auto& room) { return room->IsQuickMatch == true; });
    m_rooms.CreateRoomObject(roomsFromServer);
    setLoaded(true);
    RouteUserToRoomFromPresent();
}

void RoomPanel::RouteUserToRoomFromPresent() {
    if (RoomStay::Instance()->isGivenUp()) return;
    const int userId = ownUserId();
    std::shared_ptr<Present> latest;
    for (const auto& room : std::as_const(roomsFromServer))
        for (const auto& present : std::as_const(room->Presents))
            if (present->UserId == userId && lobby::hasEntered(*present) &&
                (!latest || *present->EnterRoomDateTime > *latest->EnterRoomDateTime))
                latest = present;
    auto* waitingRoom = uiManager->panel<PresentRoomPanel>(PanelType::PanelPresentRoom103);
    if (!latest || !waitingRoom) return;
    const auto room = lobby::findRoom(roomsFromServer, latest->RoomId);
    AnalyticsManager::LogEvent("SocialNetwork:MainMenuPanel:PanelRoom:" + lobby::activeGameName() +
                               ":MoveInRoom");
    VelkManager::Instance()->gamesManager->ActiveRoom = room;
    if (const auto game = activeGame()) game->room = room;
    object()->setActive(false);
    waitingRoom->Init(room);
    waitingRoom->object()->setActive(true);
}

void RoomPanel::CreatePresentAfterCreateRoom() {
    for (const auto& room : std::as_const(roomsFromServer))
        if (room->CreatorUserId == ownUserId() && !room->CloseRoomDateTime && room->Presents.isEmpty())
            VelkManager::Instance()->socketController->CreatePresent(room);
}

void RoomPanel::ShowPanelRunningGame() {
    lobby::changePanel(*this, PanelType::PanelRunningGame110);
    SoundManager::playEffect(SoundType::ButtonClick);
}

void RoomPanel::ShowPanelCreateRoom() {
    lobby::changePanel(*this, PanelType::PanelRoomConfig102);
    SoundManager::playEffect(SoundType::ButtonClick);
}

void RoomPanel::QuickMatchButtonClick() {
    if (!ConnectionNotices::checkOnline()) return;
    AnalyticsManager::LogEvent("RoomPanel:QuickMatch");
    m_chestChoice.SetCallback([this](int chestId) { QuickMatchChoiceChest(chestId); });
    m_chestChoice.InitializePanel(activeGame().get());
    SoundManager::playEffect(SoundType::MainMenuBottomButton);
}

void RoomPanel::QuickMatchChoiceChest(int chestId) {
    // Without the panel nobody could leave the queue again
    if (!activeGame() || !neighbours::isThere(PanelType::PanelQuickMatch130)) return;
    constexpr int withQuickMatch[] = {1, 3, 5, 7, 9, 11, 25, 33};
    if (std::ranges::count(withQuickMatch, activeGame()->Id) || lobby::addedOnlineGame(activeGame()->Id))
        VelkManager::Instance()->socketController->QuickMatch(activeGame(), chestId);
    uiManager->ShowPanel(PanelType::PanelQuickMatch130);
    SoundManager::playEffect(SoundType::MainMenuBottomButton);
}

void RoomPanel::BackButtonClick() {
    PanelBase::BackButtonClick();
    SoundManager::playEffect(SoundType::BackButton);
}

bool RoomPanel::TryHandleHardwareBack() {
    if (!isShown() || !m_chestChoice.isOpen()) return PanelBase::TryHandleHardwareBack();
    m_chestChoice.close();
    return true;
}
