/*
 * Turns one place record of the room into what a seat shows and allows, and sends the user's
 * wishes to the server. The panel sets `room` and `present` and then calls UpdatePresent, which
 * redraws at once and again after a missing player was looked up. The buttons build a new record
 * with request() and leave the shown one alone, so a click changes nothing on the seat by itself.
 */
#include "Lobby/Rooms/Waiting/PresentItem.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Rooms/Shared/LobbyRooms.h"
#include "Lobby/Rooms/Waiting/WaitingRoomNews.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "Network/Socket/Services/SocketController.h"
#include "UI/Sound/SoundManager.h"

#include <QPointer>

#include <algorithm>

//! The chair of somebody who has none.
static constexpr int NoChair = 255;

static Network::SocketController& server() { return *VelkManager::Instance()->socketController; }

void PresentItem::tell(const char* suffix) const {
    AnalyticsManager::LogEvent("SocialNetwork:MainMenuPanel:PanelPresentGame:" + lobby::activeGameName() +
                               suffix);
}

// A player whom the lookup didn't find leaves the seat free: UserId then equals m_unknownUser and
// there is no user record.
bool PresentItem::isTaken() const {
    return present && present->IsSeat == true && (present->user || present->UserId != m_unknownUser);
}

// Limited so that it fits an int: 2,500,000,000 shows as 999,999,999, a negative or missing score
// as 0.
int PresentItem::score() const {
    const auto player = user();
    return player ? int(std::clamp<qint64>(player->UserScore.value_or(0), 0, 999'999'999)) : 0;
}

bool PresentItem::userIsAdminInThisRoom() const { return room->AdminUserId == ownUserId(); }
bool PresentItem::isOwn() const { return isTaken() && present->UserId == ownUserId(); }
bool PresentItem::canRemoveBot() const {
    return isTaken() && userIsAdminInThisRoom() && lobby::isBot(present->UserId);
}

// Free for the user only while no chair of the room is theirs; a viewer's record has IsSeat unset
// or false and doesn't count.
bool PresentItem::canSit() const {
    const auto& presents = room->Presents;
    return !isTaken() && std::none_of(presents.begin(), presents.end(), [](const auto& other) {
        return other && other->UserId == ownUserId() && other->IsSeat == true;
    });
}

QCoro::Task<> PresentItem::UpdatePresent() {
    emit changed();
    // 0 means that there is nobody to look up, because the seat is free or the player is already
    // known.
    const int userId = present && present->IsSeat == true && !present->user ? present->UserId : 0;
    // A redraw during the lookup of the same player doesn't ask twice. Another id, or 0, replaces
    // m_asking and so makes the earlier lookup unwanted.
    if (userId == m_asking) co_return;
    m_asking = userId;
    if (!userId) co_return;
    // Holds a QPointer because the seat may be destroyed while the answer is on its way.
    const auto isAsking = [self = QPointer(this), userId] { return self && self->m_asking == userId; };
    auto lookUp = VelkManager::Instance()->userApi->GetUserById(userId);
    const auto found = co_await wanted(isAsking, std::move(lookUp));
    m_asking = 0;
    // The room's news may have come again meanwhile, with another record of the same player
    if (!present || present->UserId != userId) co_return;
    // The record is shared with the room, so a user that has arrived there meanwhile is kept.
    if (!present->user) present->user = found;
    m_unknownUser = present->user ? 0 : userId;
    emit changed();
}

std::shared_ptr<Present> PresentItem::request(int userId, int chair, bool isSeat, bool isReady) const {
    auto place = std::make_shared<Present>();
    place->RoomId = room->Id;
    place->UserId = userId;
    place->ChairNumber = quint8(chair);
    place->IsSeat = isSeat;
    place->IsReady = isReady;
    return place;
}

void PresentItem::PresentSeatButtonClick() {
    const int own = ownUserId();
    // A seat taken by somebody else matches neither branch, and the click does nothing.
    if (!isTaken()) {
        tell(":SeatDown");
        server().PresentSeatDown(room, request(own, ChairNumber, true, false));
        SoundManager::playEffect(SoundType::PresentSeatDown);
    } else if (isOwn()) {
        tell(":SeatUp");
        // Standing up names no chair of the room, hence NoChair, the highest number that the
        // quint8 field can hold.
        server().PresentSeatUp(room, request(own, NoChair, false, false));
        SoundManager::playEffect(SoundType::PresentSeatUp);
    }
}

void PresentItem::ReadyButtonSwitchClick() {
    const int own = ownUserId();
    if (isReady()) {
        tell(":NotreadyRequest");
        server().PresentNotReady(room, request(own, ChairNumber, true, false));
        SoundManager::playEffect(SoundType::PresentNotReady);
    } else {
        tell(":ReadyRequest");
        server().PresentReady(room, request(own, ChairNumber, true, true));
        SoundManager::playEffect(SoundType::PresentReady);
    }
}

void PresentItem::AddBotButtonClick() {
    const List<Bot>& bots = VelkManager::Instance()->BotList;
    if (bots.isEmpty()) return;
    tell(":AddBotRequest");
    // The server chooses who really comes
    server().AddBot(room, request(bots.first().UserId, ChairNumber, true, true), ownUserId());
    SoundManager::playEffect(SoundType::PresentSeatDownBot);
}

void PresentItem::RemoveBotButtonClick() {
    if (!isTaken()) return;
    tell(":RemoveBotRequest");
    server().RemoveBot(room, request(present->UserId, ChairNumber, true, true), ownUserId());
    SoundManager::playEffect(SoundType::PresentSeatUpBot);
}
