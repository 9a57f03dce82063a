/*
 * Lists the people of the room and follows the waiting room's news by itself, apart from the panel
 * below. Each message replaces currentRoom with the newly read one, after which the list is built
 * anew. When the user has no place there any more, the sheet closes through BackButtonClick.
 */
#include "Lobby/Rooms/Waiting/PresentListPanel.h"

#include "Core/App/VelkManager.h"
#include "Games/Kit/Table.h"
#include "Lobby/Rooms/Shared/LobbyRooms.h"
#include "Lobby/Rooms/Waiting/WaitingRoomNews.h"
#include "Network/Socket/Observers/MessageIntake.h"
#include "UI/Sound/SoundManager.h"

using namespace Qt::StringLiterals;

void PresentListPanel::onCreated() {
    Network::MessageIntake::addTo(this, &PresentListPanel::handle, &lobby::isWaitingRoomNews);
}

void PresentListPanel::onShown() {
    const auto game = lobby::activeGame();
    // Only a first guess for an empty panel; Init replaces it with the caller's room.
    if (!currentRoom && game) currentRoom = game->room;
    redraw();
}

void PresentListPanel::Init(std::shared_ptr<Room> room) {
    currentRoom = std::move(room);
    redraw();
}

void PresentListPanel::BackButtonClick() {
    object()->setActive(false);
    SoundManager::playEffect(SoundType::BackButton);
}

void PresentListPanel::handle(const ObjectForSend& message) {
    if (!currentRoom) return;
    const auto update = lobby::readRooms(message);
    if (!update) return;
    const auto before = std::exchange(currentRoom, lobby::findRoom(update->rooms, currentRoom->Id));
    const auto own = Table::presentOf(currentRoom.get(), ownUserId());
    // This has to return before *currentRoom is used below: findRoom may have found nothing, and
    // then there is no own place either.
    if (!own || lobby::hasLeftForGood(*own)) return BackButtonClick();
    lobby::keepUsers(before.get(), *currentRoom);
    redraw();
}

void PresentListPanel::redraw() {
    QVariantList people;
    if (currentRoom)
        for (const auto& present : currentRoom->Presents) {
            // Viewers stay in the list with isSeated false, and a player without a user record
            // gets an empty name and score 0.
            if (!present || lobby::isBot(present->UserId)) continue;
            const auto& user = present->user;
            people.append(QVariantMap{{u"user"_s, QVariant::fromValue(user)},
                                      {u"name"_s, user ? user->Name : QString()},
                                      {u"score"_s, user ? user->UserScore.value_or(0) : 0},
                                      {u"isSeated"_s, present->IsSeat == true}});
        }
    m_people = people;
    emit changed();
}
