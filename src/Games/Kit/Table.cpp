#include "Games/Kit/Table.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Domain/Voice/MediaStreamController.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Network/Socket/Services/SocketController.h"
#include "Storage/GamesManager.h"

#include <algorithm>

//! Leaves with the first frame after it was added.
class LeaveSoon : public host::SceneComponent {
protected:
    void onFrame() override {
        setEnabled(false);
        Table::leave(this);
    }
};

static GamesManager* games() {
    const VelkManager* root = VelkManager::Instance();
    return root ? root->gamesManager.get() : nullptr;
}

std::shared_ptr<Game> Table::game() { return games() ? games()->ActiveGame : nullptr; }

std::shared_ptr<Room> Table::room() {
    if (games() && games()->ActiveRoom) return games()->ActiveRoom;
    const auto active = game();
    return active ? active->room : nullptr;
}

std::shared_ptr<User> Table::ownUser() {
    const VelkManager* root = VelkManager::Instance();
    return root && root->userData ? root->userData->user : nullptr;
}

std::shared_ptr<Present> Table::presentOf(const Room* room, int userId) {
    std::shared_ptr<Present> left;
    if (room)
        for (const auto& present : room->Presents) {
            const bool isTheirs =
                present && (present->UserId == userId || (present->user && present->user->Id == userId));
            if (isTheirs && !present->ExitRoomDateTime) return present;
            if (isTheirs && !left) left = present;
        }
    return left;
}

static std::vector<std::shared_ptr<Present>> byChair(const Room& room, std::optional<bool> Present::*flag) {
    std::vector<std::shared_ptr<Present>> found;
    for (const auto& present : room.Presents)
        if (present && (*present).*flag == true) found.push_back(present);
    std::stable_sort(found.begin(), found.end(),
                     [](const auto& a, const auto& b) { return a->ChairNumber < b->ChairNumber; });
    return found;
}

std::vector<std::shared_ptr<Present>> Table::seated(const Room& room) {
    return byChair(room, &Present::IsSeat);
}

std::vector<std::shared_ptr<Present>> Table::ready(const Room& room) {
    return byChair(room, &Present::IsReady);
}

bool Table::isOnline(const Room& room) {
    return room.GameMode == quint8(TypeRunGame::MultiplayerOnlineRealtime);
}

void Table::logEvent(const char* suffix) {
    const auto active = game();
    AnalyticsManager::LogEvent((active ? active->Name : QString()) + QLatin1String(suffix));
}

void Table::exitRoom(const std::shared_ptr<Room>& room) {
    const auto& requests = VelkManager::Instance()->socketController;
    if (!room || !requests) return;
    const auto own = ownUser() ? presentOf(room.get(), ownUser()->Id) : nullptr;
    if (own && own->IsSeat != true)
        requests->ExitRoomAsViewer(room);
    else
        requests->ExitRoom(room);
}

static QCoro::Task<> enterVoice(MediaStreamController* voice, std::shared_ptr<Room> room) {
    using VoiceState = MediaStreamController::VoiceState;
    const auto isAtTable = [&] {
        return host::Scenes::instance()->count() > 1 && Table::room() && Table::room()->Id == room->Id;
    };
    for (int tries = 0; tries < 5 && isAtTable() && voice->CurrentState() != VoiceState::Connected;) {
        if (voice->CurrentState() == VoiceState::Disconnected) {
            voice->EnsureJoined(room);
            ++tries;
        }
        co_await whileAlive(voice, host::delay(std::chrono::seconds(2)));
    }
}

void Table::joinVoice() {
    MediaStreamController* voice = MediaStreamController::Resolve();
    const auto here = room();
    const auto own = ownUser() ? presentOf(here.get(), ownUser()->Id) : nullptr;
    if (voice && own && own->IsSeat == true && isOnline(*here) && here->IsVoice != false)
        host::detach(enterVoice(voice, here), QStringLiteral("voice of a match"));
}

void Table::leave(const host::SceneComponent* from) {
    auto* scenes = host::Scenes::instance();
    const int last = scenes->count() - 1;
    if (last < 1 || !from->object()) return;
    for (const QQuickItem* item = from->object(); item; item = item->parentItem())
        if (item == scenes->rootAt(last)) {
            VelkManager::Instance()->SceneManage->UnloadLastScene();
            return;
        }
}

void Table::leaveSoon(const host::SceneComponent* from) {
    // Owned by the object: `from` may be switched off, and then runs no routines
    from->object()->add<LeaveSoon>();
}
