/*
 * Builds a room from the active game and the user's choices, then hands it to the server or to a
 * table with bots. onShown picks the game and fills its room with defaults. After that the getters
 * derive their maps from game->room on each read, with items() deciding which settings exist,
 * while the setters write into the room and emit changed so that the view reads again.
 * ConfirmButtonClick ends the form in the way the game's mode asks for. m_visit, m_isStarting and
 * m_isLoading tie a slow offline start to the visit in which it began.
 */
#include "Lobby/Rooms/Configuration/RoomConfigPanel.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Core/Records/Helper.h"
#include "Core/Records/Utility.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Rooms/Configuration/OfflineSeats.h"
#include "Lobby/Rooms/Shared/GameStart.h"
#include "Lobby/Rooms/Shared/LobbyRooms.h"
#include "Lobby/Rooms/Shared/PanelChange.h"
#include "Lobby/Rooms/Shared/RoomFacts.h"
#include "Lobby/Rooms/Shared/RoomStay.h"
#include "Network/Socket/Services/SocketController.h"
#include "UI/Connection/ConnectionNotices.h"
#include "UI/Pages/InSight.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Popups/PopupManager.h"
#include "UI/Sound/SoundManager.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// No options gives an empty map, which means that there is no such setting. An index of -1 means
// that there are options but the room's value is not among them; chooseDefaults relies on the
// difference.
static QVariantMap choice(const QList<int>& options, int index) {
    if (options.isEmpty()) return {};
    return {{u"options"_s, QVariant::fromValue(options)}, {u"index"_s, index}};
}

void RoomConfigPanel::tell(const char* suffix) const {
    AnalyticsManager::LogEvent("RoomConfig:" + (game ? game->Name : QString()) + suffix);
}

QString RoomConfigPanel::gameName() const { return game ? Helper::GetFarsiGameName(game->Id) : QString(); }
// The user's own seat is taken off: a room for 4 has 3 opponents.
int RoomConfigPanel::opponents() const { return game ? std::max(0, lobby::seatCount(*game->room) - 1) : 0; }

// Game 7 online has Rounds, Switches, Stake and TurnTime: 8 + 16 + 1 + 4 = 29. Its offline entry,
// game 8, has only Rounds, and Difficulty too once showsAllItems is set: 8 + 128 = 136. Without a
// game neither mode holds and the set is empty, so the getters that ask here first return before
// they touch the game.
int RoomConfigPanel::items() const {
    static const QList<int> withRounds = {1, 7, 9, 11}, withPlayers = {3, 5, 25};
    const bool isOffline = hasMode(TypeRunGame::MultiplayerOfflineBot);
    if (!isOnline() && !isOffline) return 0;
    // The offline entry of a game follows the online one
    const int onlineId = game->Id - (isOffline ? 1 : 0);
    const GameFacts* added = lobby::addedOnlineGame(onlineId);
    int own = withRounds.contains(onlineId) ? Rounds : withPlayers.contains(onlineId) ? Players : 0;
    // The facts of an added game replace the two lists above. A single value on offer is no choice
    // and gets no item. Such a game goes on even with nothing of its own, as it can still have the
    // common settings.
    if (added) own = (added->rounds.size() > 1 ? Rounds : 0) | (added->players.size() > 1 ? Players : 0);
    if (!own && !added) return 0;
    if (isOffline) return own | (showsAllItems ? Difficulty : 0);
    if (showsAllItems) own |= Admission | (own & Players ? MinPlayers : 0);
    // Stake and turn time are left out when a room is being reconfigured.
    return own | Switches | (reconfigPanel ? 0 : Stake | TurnTime);
}

QVariantMap RoomConfigPanel::chest() const {
    return items() & Stake ? lobby::chestFacts(game->room->ChestId, game.get()) : QVariantMap();
}

QVariantMap RoomConfigPanel::players() const {
    if (!(items() & Players)) return {};
    const auto options = Utility::BreakBinaryCode(game->PlayerNumber);
    return choice(options, int(options.indexOf(lobby::seatCount(*game->room))));
}

QVariantMap RoomConfigPanel::turnTime() const {
    if (!(items() & TurnTime)) return {};
    QList<int> options;
    int index = -1;
    for (const GameLength& length : game->gameLengths) {
        // The index is taken before the append, so it is the position that this length is about to
        // get. It stays -1 when no length matches.
        if (length.Id == game->room->GameLengthId) index = int(options.size());
        options.append(length.LengthTime / 1000);
    }
    return choice(options, index);
}

QVariantMap RoomConfigPanel::rounds() const {
    if (!(items() & Rounds)) return {};
    const auto options = Utility::BreakBinaryCode(game->GameRound);
    if (options.isEmpty()) return {};
    return choice(options, int(options.indexOf(game->room->GameRound.value_or(0))));
}

QVariantMap RoomConfigPanel::minPlayers() const {
    if (!(items() & MinPlayers)) return {};
    const auto options = Utility::BreakBinaryCode(game->PlayerNumber);
    // The room holds the number as a bit mask, 4 players being 1 << 4 = 16, so it is turned back
    // into a number before the search.
    return choice(options,
                  int(options.indexOf(Utility::MinValueFromBinaryList(game->room->MinPlayerNumber))));
}

QVariantMap RoomConfigPanel::difficulty() const {
    if (!(items() & Difficulty)) return {};
    const auto options = Utility::BreakBinaryCode(game->DifficultyGrade);
    return choice(options, int(options.indexOf(game->room->DifficultyGrade.value_or(0))));
}

QVariantMap RoomConfigPanel::admission() const {
    if (!(items() & Admission)) return {};
    return {{u"isPrivate"_s, game->room->IsPrivate == true}, {u"level"_s, game->room->RoomLevel.value_or(0)}};
}

QVariantMap RoomConfigPanel::switches() const {
    if (!(items() & Switches)) return {};
    const Room& room = *game->room;
    return {{u"bots"_s, room.IsBot == true},
            {u"chat"_s, room.IsChat == true},
            {u"voice"_s, room.IsVoice == true},
            {u"show"_s, room.IsShow == true}};
}

void RoomConfigPanel::onShown() {
    // A new number makes an offline start from an earlier visit give up once its wait is over.
    ++m_visit;
    // A start that gave up leaves its flags as they were, so they are reset here. Otherwise the
    // confirm button would stay dead.
    m_isStarting = m_isLoading = false;
    InitializePanel();
    const auto showsChest = [this, tutorials = neighbours::find<TutorialHooks>()] {
        return tutorials && tutorials->isTargetShown("roomChest") && !m_chestChoicePanel.isOpen();
    };
    startRoutine(pageTutorial(object(), "roomConfig", 1, showsChest));
    tell(":Start");
}

void RoomConfigPanel::onHidden() {
    ++m_visit;
    // The next visit begins with the short form again.
    showsAllItems = false;
    m_chestChoicePanel.close();
}

void RoomConfigPanel::InitializePanel() {
    const auto chosen = lobby::activeGame();
    // The room survives only while the same online game is being reconfigured. In any other case a
    // fresh room replaces it and earlier choices are gone.
    const bool keepsRoom = reconfigPanel && game == chosen && isOnline() && game->room;
    if (!keepsRoom) {
        game = chosen;
        if (game) makeRoom();
    }
    if (isOnline()) AnalyticsManager::LogEvent("Game:onlineMode");
    if (hasMode(TypeRunGame::MultiplayerOfflineBot)) AnalyticsManager::LogEvent("Game:offlineMode");
    m_chestChoicePanel.close();
    // Name, icon and mode follow opened, and the settings follow changed, so a new game needs both
    // signals.
    emit opened();
    emit changed();
}

void RoomConfigPanel::makeRoom() {
    const UserData& data = *VelkManager::Instance()->userData;
    // Without defaults for this game the room starts bare, with just its game and mode, and
    // chooseDefaults has more to fill in.
    if (data.RoomDefaultsOf(game->Id)) {
        game->room = Room::CreateRoom(*game, data);
    } else {
        game->room = std::make_shared<Room>();
        game->room->GameId = game->Id;
        game->room->GameMode = game->GameMode;
    }
    Room& room = *game->room;
    room.CreatorUserId = ownUserId();
    room.CreatorUser = data.user;
    if (data.user) data.user->typeUser = TypeUser::LoginedUser;
    chooseDefaults();
}

// Needs game->room to be in place, since items() and the getters used here read the game and its
// room. Values that the game offers are kept.
void RoomConfigPanel::chooseDefaults() {
    Room& room = *game->room;
    // Where the defaults name nothing that the game offers, its first offer counts
    const auto players = Utility::BreakBinaryCode(game->PlayerNumber);
    // With 2 and 4 on offer, a usual number of 4 is kept as 1 << 4 = 16, while 3 is not offered
    // and becomes 1 << 2 = 4. A mask with several bits is thereby cut down to one.
    const int usual = Utility::MinValueFromBinaryList(room.MaxPlayerNumber);
    if (items() & Players || !room.MaxPlayerNumber)
        if (!players.isEmpty())
            room.MaxPlayerNumber = 1 << (players.contains(usual) ? usual : players.first());
    if (!room.MinPlayerNumber && !players.isEmpty()) room.MinPlayerNumber = 1 << players.first();

    const auto rounds = Utility::BreakBinaryCode(game->GameRound);
    // An unset round is looked up as 0 and so gets replaced, unless 0 is itself on offer.
    if (items() & Rounds && !rounds.isEmpty() && !rounds.contains(room.GameRound.value_or(0)))
        room.GameRound = rounds.first();
    const auto grades = Utility::BreakBinaryCode(game->DifficultyGrade);
    // When the form has no difficulty setting, the map is empty and its index is an invalid value,
    // which doesn't equal -1. A grade that is already set then stays.
    if (!grades.isEmpty() && (!room.DifficultyGrade || difficulty()[u"index"_s] == -1))
        room.DifficultyGrade = quint8(grades.first());
    // A map that isn't empty proves that players has entries, as both come from PlayerNumber. An
    // index of -1 is raised to 0 and picks the first.
    if (const QVariantMap fewest = minPlayers(); !fewest.isEmpty())
        room.MinPlayerNumber = 1 << players.at(std::max(0, fewest[u"index"_s].toInt()));
    // The index is -1 only if there are lengths to choose from, because an empty list gives an
    // empty map. So first() has something to return.
    if (items() & TurnTime && turnTime()[u"index"_s] == -1) room.GameLengthId = game->gameLengths.first().Id;
    const auto chests = lobby::chestsOf(game.get());
    if (items() & Stake && chest().isEmpty() && !chests.isEmpty()) room.ChestId = chests.first().Id;
    // Rooms without this flag are not listed
    if (!room.IsPrivate) room.IsPrivate = false;
    // The test asks whether the optional holds a value, not whether that value is 0. Only an unset
    // level is filled in.
    if (!room.RoomLevel) room.RoomLevel = 0;
    // What the switches show is what the server gets
    if (items() & Switches)
        for (const auto setting : {&Room::IsBot, &Room::IsChat, &Room::IsVoice, &Room::IsShow})
            room.*setting = room.*setting == true;
}

// Choices

void RoomConfigPanel::noteChoice() {
    SoundManager::playEffect(SoundType::DropdownList);
    // One choice can move another, as with the fewest and the most players, so the view reads all
    // settings again.
    emit changed();
}

void RoomConfigPanel::EnterChestItemButtonClick() {
    // Set before the panel opens, so that the first tap already finds it.
    m_chestChoicePanel.SetCallback([this](int chestId) { EnterChestItemChange(chestId); });
    m_chestChoicePanel.InitializePanel(game.get());
    SoundManager::playEffect(SoundType::DropdownList);
}

void RoomConfigPanel::EnterChestItemChange(int chestId) {
    game->room->ChestId = chestId;
    noteChoice();
}

void RoomConfigPanel::MaxPlayerNumberItemChange(int index) {
    game->room->MaxPlayerNumber = 1 << Utility::BreakBinaryCode(game->PlayerNumber).value(index);
    // Masks of one bit sort like the numbers they stand for. If at least 4 players were needed
    // (16) and the user picks 2 seats (4), the minimum drops to 4, which is 2 players.
    if (items() & MinPlayers)
        game->room->MinPlayerNumber = std::min(game->room->MinPlayerNumber, game->room->MaxPlayerNumber);
    noteChoice();
}

void RoomConfigPanel::MinPlayerNumberItemChange(int index) {
    Room& room = *game->room;
    room.MinPlayerNumber = 1 << Utility::BreakBinaryCode(game->PlayerNumber).value(index);
    // A room that needs more players than it seats would never begin
    room.MaxPlayerNumber = std::max(room.MinPlayerNumber, room.MaxPlayerNumber);
    noteChoice();
}

void RoomConfigPanel::DifficultyGradeItemChange(int index) {
    game->room->DifficultyGrade = quint8(Utility::BreakBinaryCode(game->DifficultyGrade).value(index));
    noteChoice();
}

void RoomConfigPanel::RoomLevelItemSliderChange(float value) {
    // The exchange stores the new level and returns the old one. Dragging from 5.2 to 5.8 stays at
    // level 5 and makes neither sound nor signal.
    if (std::exchange(game->room->RoomLevel, int(value)) != int(value)) noteChoice();
}

void RoomConfigPanel::TimeItemChange(int index) {
    game->room->GameLengthId = game->gameLengths.value(index).Id;
    noteChoice();
}

void RoomConfigPanel::RoundNumberItemChange(int index) {
    game->room->GameRound = Utility::BreakBinaryCode(game->GameRound).value(index);
    noteChoice();
}

// The member pointer says which flag of the room to set, so that one function serves all five
// switches.
void RoomConfigPanel::change(std::optional<bool> Room::*setting, bool on) {
    (*game->room).*setting = on;
    SoundManager::playEffect(SoundType::ToggleButton);
    emit changed();
}

// Out of it

void RoomConfigPanel::ConfirmButtonClick() {
    if (isOnline()) ConfirmOnline();
    // The flag stops a second tap from starting another game. ConfirmOffline sets it before its
    // first wait, and a QCoro task runs up to there at once.
    if (hasMode(TypeRunGame::MultiplayerOfflineBot) && !m_isStarting)
        host::detach(ConfirmOffline(), "game with bots");
}

void RoomConfigPanel::ConfirmOnline() {
    // Without a connection the form stays open with its choices.
    if (!ConnectionNotices::checkOnline()) return;
    const int id = game->Id;
    if (id <= 12 || id == 25 || id == 26 || id == 33 || lobby::addedOnlineGame(id)) {
        // The stay begins before the request goes out, so it is already under way when the server
        // can answer.
        RoomStay::Instance()->begin(PanelType::PanelRoom100);
        VelkManager::Instance()->socketController->CreateRoom(game->room);
    } else {
        neighbours::tellMissing();
    }
    tell(reconfigPanel ? ":ReconfigButton" : ":ConfirmOnlineButton");
    tell(":End");
    SoundManager::playEffect(SoundType::ButtonClick);
    lobby::changePanel(*this, PanelType::PanelRoom100);
}

QCoro::Task<> RoomConfigPanel::ConfirmOffline() {
    SoundManager::playEffect(SoundType::ButtonClick);
    // Leaves before any flag is set, so the form can still be used.
    if (!lobby::hasTable(*game)) co_return;
    m_isStarting = true;
    emit changed();
    // If the visit is 3 here and the page is hidden during the wait, m_visit becomes 4 and the
    // start is dropped.
    const int visit = m_visit;
    // Opening the page again may put another game into the field, so the start holds on to its
    // own.
    const auto started = game;
    co_await whileAlive(this, lobby::seatOfflinePlayers(started));
    if (visit != m_visit) co_return; // the user went back
    // From here on BackButtonClick does nothing, so the user can no longer leave by it while the
    // table loads.
    m_isLoading = true;
    tell(":ConfirmOfflineButton");
    tell(":End");
    if (auto* sound = SoundManager::Instance()) sound->StopBackgroundMusic(true);
    lobby::beginMatch(started, started->room);
    co_await whileAlive(this, lobby::loadTable(started));
    m_isStarting = m_isLoading = false;
    emit changed();
    // The table hides the lobby. Still being seen means that it could not be loaded
    if (isShown())
        PopupManager::Instance()->ShowErrorToast(u"بازی باز نشد. دوباره امتحان کن"_s);
    else
        object()->setActive(false); // the lobby comes back with the main menu
}

void RoomConfigPanel::BackButtonClick() {
    if (m_isLoading) return;
    tell(":BackButton");
    tell(":End");
    SoundManager::playEffect(SoundType::BackButton);
    // Online games go back to the rooms and offline ones to the main menu. The check for no game
    // is needed because hasMode is false then, and the button would lead nowhere.
    if (isOnline())
        lobby::changePanel(*this, PanelType::PanelRoom100);
    else if (!game || hasMode(TypeRunGame::MultiplayerOfflineBot))
        lobby::changePanel(*this, PanelType::PanelMainMenu20);
}

bool RoomConfigPanel::TryHandleHardwareBack() {
    // While the chest cards are open, the back key closes just those and the form stays. Returning
    // true says that the key has been dealt with.
    if (!m_chestChoicePanel.isOpen()) return PanelBase::TryHandleHardwareBack();
    m_chestChoicePanel.close();
    return true;
}
