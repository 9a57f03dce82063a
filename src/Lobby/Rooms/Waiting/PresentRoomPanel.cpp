/*
 * Keeps the waiting room in step with the server until the game starts or the user is out.
 * handle() takes in each message, replaces currentRoom and currentPresent, and then either goes
 * back, starts the match or redraws through UpdateUiLocal. Redrawing hands every seat its record
 * and also joins or leaves the voice chat, depending on whether the user sits. Once
 * StartPresentMatch has set gameStart, messages, the back button and voice changes are ignored, so
 * that nothing disturbs the loading of the table.
 */
#include "Lobby/Rooms/Waiting/PresentRoomPanel.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Domain/Voice/MediaStreamController.h"
#include "Games/Kit/Table.h"
#include "Host/Frame/DeviceTime.h"
#include "Host/Tasks/Detach.h"
#include "Lobby/Rooms/Shared/GameStart.h"
#include "Lobby/Rooms/Shared/LobbyRooms.h"
#include "Lobby/Rooms/Shared/PanelChange.h"
#include "Lobby/Rooms/Shared/RoomStay.h"
#include "Lobby/Rooms/Waiting/PresentListPanel.h"
#include "Lobby/Rooms/Waiting/WaitingRoomNews.h"
#include "Logging/VelkLog.h"
#include "Network/Socket/Observers/MessageIntake.h"
#include "Network/Socket/Services/SocketController.h"
#include "Storage/GamesManager.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Popups/PopupManager.h"
#include "UI/Sound/SoundManager.h"

#include <algorithm>

using namespace Qt::StringLiterals;
using lobby::activeGame;
using lobby::activeGameName;
using lobby::TodoEnum;
using VoiceState = MediaStreamController::VoiceState;

static constexpr int Refused = 400;
static constexpr double VoiceJoinRetrySeconds = 2;

static VelkManager& root() { return *VelkManager::Instance(); }
static void tell(const char* suffix) {
    AnalyticsManager::LogEvent("SocialNetwork:MainMenuPanel:PanelPresentGame:" + activeGameName() + suffix);
}

// Shows only the first m_seatCount items, as presentPlayerItems may hold more from a larger room
// before.
QObjectList PresentRoomPanel::seats() const {
    QObjectList shown;
    for (int i = 0; i < m_seatCount; ++i)
        shown.append(presentPlayerItems[size_t(i)].get());
    return shown;
}

PresentItem* PresentRoomPanel::ownSeat() const {
    for (int i = 0; i < m_seatCount; ++i)
        if (presentPlayerItems[size_t(i)]->isOwn()) return presentPlayerItems[size_t(i)].get();
    return nullptr;
}

int PresentRoomPanel::takenSeats() const {
    return int(std::count_if(presentPlayerItems.begin(), presentPlayerItems.begin() + m_seatCount,
                             [](const auto& seat) { return seat->isTaken(); }));
}

QString PresentRoomPanel::adminName() const {
    const auto admin =
        Table::presentOf(currentRoom.get(), currentRoom ? currentRoom->AdminUserId.value_or(0) : 0);
    return admin && admin->user ? admin->user->Name : QString();
}

bool PresentRoomPanel::hasTeams() const {
    static constexpr int Hokm = 9, Shelem = 11, Spades = 13;
    // The number of seats counts too: a Hokm room for two has no teams.
    const int game = currentRoom ? currentRoom->GameId : 0;
    return m_seatCount == 4 && (game == Hokm || game == Shelem || game == Spades);
}

// Registered without a filter, unlike the list of people, so handle() itself tells the room's news
// from other messages.
void PresentRoomPanel::onCreated() { Network::MessageIntake::addTo(this, &PresentRoomPanel::handle); }

void PresentRoomPanel::onShown() {
    AnalyticsManager::LogEvent("ChooseRoom" + activeGameName() + ":EnteringRoom");
    RoomWaitPanel::onShown();
    RoomStay::Instance()->moveTo(typePanel, currentRoom);
    // Set directly and not through setMenuOpen, as stateChanged is sent below in any case.
    isLocalUserSeatedInVoice = m_isMenuOpen = false;
    currentPresent = Table::presentOf(currentRoom.get(), ownUserId());
    _seenCurrentRoomMembership = currentRoom != nullptr;
    // Far enough back that the first join isn't held up: even at time 0 the gap is 10 seconds,
    // more than the 2 required.
    lastVoiceJoinAttemptTime = -10;
    if (currentRoom) {
        lobby::keepUsers(nullptr, *currentRoom);
        UpdateUiLocal();
    }
    emit opened();
    emit stateChanged();
    GetRooms();
}

void PresentRoomPanel::onHidden() {
    RoomWaitPanel::onHidden();
    // When the panel is hidden because the match started, gameStart is already set and the voice
    // stays on.
    LeaveVoiceIfNeeded();
    watchingUsers.clear();
    auto* list = UiManager::Instance()->panel<PresentListPanel>(PanelType::PanelPresentList104);
    if (list) list->object()->setActive(false);
}

void PresentRoomPanel::GetRooms() {
    if (const auto game = activeGame()) root().socketController->GetRoom(game->Id);
}

// What the server says

//! Whether the server wrote the message before the user came into the room. News of the room before this one
//! may come late, and would make this one look closed.
static bool isFromBefore(const Present* entry, const ObjectForSend& message) {
    // With an entry at 12:00:05, a message stamped 12:00:03 is dropped. Without a stamp or an
    // entry time nothing can be compared, and the message counts as current.
    const bool isStamped = message.sendDateTime != DateTime();
    return entry && entry->EnterRoomDateTime && isStamped && message.sendDateTime < *entry->EnterRoomDateTime;
}

void PresentRoomPanel::handle(const ObjectForSend& message) {
    if (gameStart) return;
    if (lobby::isWaitingRoomNews(message)) {
        // Noted before the check for a refusal, since a refusal is an answer too.
        if (message.code() == TodoEnum::PeresentExitRoom) m_wasAnswered = true;
        if (message.response && message.response->id == Refused) return showRefusal(message.response->title);
        if (isFromBefore(currentPresent.get(), message)) return;
        const auto update = lobby::readRooms(message);
        if (!update) return;
        // Rooms are matched by Id. If ours isn't in the news, currentRoom becomes null and the way
        // leads out below.
        const auto before = std::exchange(
            currentRoom, currentRoom ? lobby::findRoom(update->rooms, currentRoom->Id) : nullptr);
        if (currentRoom) lobby::keepUsers(before.get(), *currentRoom);
    }
    if (!currentRoom) return goBackOut();
    // News without a list of places says nothing about the user, so the last known place stays
    // valid. A list without the user clears it.
    if (!currentRoom->Presents.isNull()) currentPresent = Table::presentOf(currentRoom.get(), ownUserId());
    // Must come before the next check, which returns as soon as the user is out.
    if (message.code() == TodoEnum::PeresentExitRoom) noteGoing();
    if (!currentPresent || lobby::isOutOfWaitingRoom(*currentPresent)) return goBackOut();

    if (message.code() == TodoEnum::CreatePresent) noteComing();
    if (message.code() == TodoEnum::RoomGameStart) {
        root().gamesManager->ActiveRoom = currentRoom;
        if (const auto game = activeGame()) game->room = currentRoom;
        // A StarterUserId of 0 starts nothing, and the seats are just redrawn. The room is stored
        // in ActiveRoom and in the game first, so that both are up to date when the match begins.
        if (currentRoom->StarterUserId != 0 && StartPresentMatch()) return;
    }
    UpdateUiLocal();
}

void PresentRoomPanel::showRefusal(const QString& reason) {
    PopupManager::Instance()->ShowErrorToast(reason == u"Not Enough Coin"
                                                 ? u"سکه کافی برای شروع بازی را ندارید"_s
                                                 : u"درخواست شما با خطا روبرو شد"_s);
}

void PresentRoomPanel::noteComing() {
    // Relies on handle() having checked currentPresent. A repeated message adds no second entry,
    // as ids already noted are skipped.
    const int id = currentPresent->UserId;
    const auto isKnown = [id](const auto& watcher) { return watcher.UserId == id; };
    if (std::any_of(watchingUsers.begin(), watchingUsers.end(), isKnown)) return;
    const auto& user = currentPresent->user;
    watchingUsers.append({id, user ? user->Username : QString(), user ? user->Avatar : QString()});
}

void PresentRoomPanel::noteGoing() {
    if (!currentPresent) return;
    watchingUsers.removeIf([id = currentPresent->UserId](const auto& other) { return other.UserId == id; });
}

std::unique_ptr<PresentItem> PresentRoomPanel::CreateNewPresentitem(const std::shared_ptr<Room>& room,
                                                                    int index) {
    auto seat = std::make_unique<PresentItem>(room, index);
    seat->setObjectName(u"Room %1 PresentItem %2"_s.arg(room->Id).arg(index));
    return seat;
}

void PresentRoomPanel::UpdateUiLocal() {
    // Needs a room: the callers check currentRoom before, and it is dereferenced from here on.
    CheckVoiceStreamState();
    const int count = lobby::seatCount(*currentRoom);
    // Items are added but not removed here. After a room for four, one for two uses items 0 and 1
    // and m_seatCount hides the rest.
    while (int(presentPlayerItems.size()) < count)
        presentPlayerItems.push_back(CreateNewPresentitem(currentRoom, int(presentPlayerItems.size())));
    for (int chair = 0; chair < count; ++chair) {
        PresentItem& seat = *presentPlayerItems[size_t(chair)];
        const auto& presents = currentRoom->Presents;
        const auto sitting = std::find_if(presents.begin(), presents.end(), [chair](const auto& present) {
            return present && present->ChairNumber == chair && present->IsSeat == true;
        });
        // Set on every redraw, because news brings a new Room object and older seats would go on
        // reading the previous one.
        seat.room = currentRoom;
        seat.present = sitting == presents.end() ? nullptr : *sitting;
        // Only the name of an unknown player comes later, so that no two redraws can mix
        host::detach(seat.UpdatePresent(), "player in the waiting room");
    }
    // Only a different number of seats changes the list itself; who sits on them is told by each
    // seat's own signal.
    if (m_seatCount != count) {
        m_seatCount = count;
        emit seatsChanged();
    }
    readFacts();
    emit roomChanged();
}

// Voice

bool PresentRoomPanel::IsLocalUserSeated() const {
    const int own = ownUserId();
    const auto isOwnSeat = [own](const auto& present) {
        return present && present->UserId == own && present->IsSeat == true;
    };
    // Either source is enough, as currentPresent may be older than the room when the last news
    // came without places.
    if (isOwnSeat(currentPresent)) return true;
    return currentRoom && std::any_of(currentRoom->Presents.begin(), currentRoom->Presents.end(), isOwnSeat);
}

void PresentRoomPanel::CheckVoiceStreamState() {
    if (gameStart) return;
    if (!currentRoom || !IsLocalUserSeated()) return LeaveVoiceIfNeeded();
    const auto game = activeGame();
    root().gamesManager->ActiveRoom = currentRoom;
    if (game) game->room = currentRoom;
    auto* voice = MediaStreamController::Resolve();
    if (!voice) {
        VelkLog::Error(
            u"[PresentRoomPanel] MediaStreamController is not in the scene — cannot send todo 520."_s);
        return;
    }
    const double now = host::unscaledNow();
    // There is no timer here; a later redraw tries again. After an attempt at 10.0 seconds, a
    // redraw at 11.5 doesn't ask, but one at 12.0 does if the voice is still disconnected.
    if (voice->CurrentState() == VoiceState::Disconnected &&
        now - lastVoiceJoinAttemptTime >= VoiceJoinRetrySeconds) {
        lastVoiceJoinAttemptTime = now;
        // Takes the room's game, then the active one, and 0 when neither is known.
        const int gameId = currentRoom->GameId >= 1 ? currentRoom->GameId : game ? game->Id : 0;
        voice->RequestJoin(currentRoom->Id, gameId);
        VelkLog::Log(u"[PresentRoomPanel] Voice join 520 requested room=%1 game=%2"_s.arg(currentRoom->Id)
                         .arg(gameId));
    }
    // Set even while the join is only asked for, so that leaving also calls EnsureLeft when the
    // state still reads Disconnected.
    isLocalUserSeatedInVoice = true;
}

void PresentRoomPanel::LeaveVoiceIfNeeded() {
    // Cleared before the early return, so the mark doesn't outlast the stay in this room.
    const bool wasSeated = std::exchange(isLocalUserSeatedInVoice, false);
    // At the table people go on talking
    if (gameStart || host::Scenes::instance()->count() > 1) return;
    auto* voice = MediaStreamController::Resolve();
    if (voice && (wasSeated || voice->CurrentState() != VoiceState::Disconnected)) voice->EnsureLeft();
}

// Into the game

bool PresentRoomPanel::StartPresentMatch() {
    const auto game = activeGame();
    // True tells handle() that there is nothing left to draw: the match is starting or the user
    // was sent out. False lets it redraw the seats.
    if (gameStart || !currentRoom) return gameStart;
    if (!game || game->Name.isEmpty()) return false;
    if (!lobby::hasTable(*game, currentRoom)) {
        RouteUserToExitRoomFromPresent();
        return true;
    }
    // Set before the rest, because loading goes on in the background and messages that arrive
    // meanwhile must find the panel blocked.
    gameStart = true;
    // Otherwise a user who had just pressed back could still be taken out of the room while its
    // table loads.
    m_leaving.stop();
    setMenuOpen(false);
    m_chestShowPanel.close();
    emit stateChanged();
    tell(":StartGame");
    lobby::beginMatch(game, currentRoom);
    if (auto* sound = SoundManager::Instance()) sound->PlayBackgroundMusic(MusicType::MainMenu, true);
    host::detach(loadGame(game), "table of a room");
    return true;
}

// Out of it

void PresentRoomPanel::goBackOut() {
    // This copy keeps the room for goBackTo, whatever the change of panel does to currentRoom. It
    // is null when the room is gone from the news.
    const auto left = currentRoom;
    RouteUserToExitRoomFromPresent();
    RoomStay::Instance()->goBackTo(PanelType::PanelRoom100, left);
}

void PresentRoomPanel::RouteUserToExitRoomFromPresent() {
    tell(":BackToPanelRoom");
    lobby::changePanel(*this, PanelType::PanelRoom100);
}

void PresentRoomPanel::ExitRoom() {
    // Somebody without a place in the room has nothing to give up, so the server isn't told.
    if (!Table::presentOf(currentRoom.get(), ownUserId())) return;
    RoomStay::leaveWaitingRoom(currentRoom);
    AnalyticsManager::LogEvent("ChooseRoom" + activeGameName() + ":ExitRoom");
}

void PresentRoomPanel::BackButtonClick() {
    if (gameStart) return;
    SoundManager::playEffect(SoundType::BackButton);
    // Only asks to leave. The panel changes when handle() learns that the user is out, or through
    // leaveWithoutAnswer when no answer comes.
    ExitRoom();
    leaveWithoutAnswer();
}

bool PresentRoomPanel::TryHandleHardwareBack() {
    if (!isShown()) return false;
    // Each press closes one layer: the menu first, then the chest, then the room itself. The
    // result is true even if BackButtonClick ignores the press during a start.
    if (m_isMenuOpen)
        setMenuOpen(false);
    else if (m_chestShowPanel.isOpen())
        m_chestShowPanel.close();
    else
        BackButtonClick();
    return true;
}

// Menu and chest

void PresentRoomPanel::setMenuOpen(bool open) {
    if (m_isMenuOpen == open) return;
    m_isMenuOpen = open;
    emit stateChanged();
}

void PresentRoomPanel::MenuButtonClick() {
    setMenuOpen(true);
    SoundManager::playEffect(SoundType::BackButton);
}

void PresentRoomPanel::MenuItemPresentListButtonClick() {
    setMenuOpen(false);
    // Init has to follow the showing, since the sheet draws the room it still holds from last time
    // when it appears.
    if (!neighbours::showOnTop(PanelType::PanelPresentList104)) return;
    UiManager::Instance()->panel<PresentListPanel>(PanelType::PanelPresentList104)->Init(currentRoom);
}

void PresentRoomPanel::MenuItemFillFullBotButtonClick() {
    setMenuOpen(false);
    // Sent only with both a room and an own place in it; the bots appear on the seats with the
    // room's next news.
    if (currentRoom && currentPresent) root().socketController->FillFulBot(currentRoom, currentPresent);
}
