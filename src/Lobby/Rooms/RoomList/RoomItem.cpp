#include "Lobby/Rooms/RoomList/RoomItem.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Lobby/Rooms/RunningGames/PanelEnterRunningGame.h"
#include "Lobby/Rooms/Shared/LobbyRooms.h"
#include "Lobby/Rooms/Shared/RoomFacts.h"
#include "Lobby/Rooms/Shared/RoomStay.h"
#include "Lobby/Rooms/Waiting/WaitingRoomNews.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "Network/Socket/Services/SocketController.h"
#include "UI/Panels/UiManager.h"
#include "UI/Sound/SoundManager.h"

RoomItem::RoomItem(std::shared_ptr<RoomCreators> creators, bool isRunningGame)
    : isRunningGameRoomItem(isRunningGame), m_creators(std::move(creators)) {}

void RoomItem::SetData(const std::shared_ptr<Room>& newRoom) {
    const bool isSameCreator = room && room->CreatorUserId == newRoom->CreatorUserId;
    room = newRoom;
    setObjectName(QStringLiteral("Room: %1").arg(room->Id));
    if (!isSameCreator) m_creator = nullptr;
    const auto game = lobby::activeGame();
    m_facts = lobby::roomFacts(*room, game.get());
    m_chest = lobby::chestFacts(room->ChestId, game.get());
    UpdateSeatItem();
    emit changed();
    host::detach(showCreator(), "creator of a room");
}

QCoro::Task<> RoomItem::showCreator() {
    const QPointer<RoomItem> self = this;
    const std::shared_ptr<Room> shown = room;
    std::shared_ptr<User> user = VelkManager::Instance()->userData->user;
    if (!user || user->Id != shown->CreatorUserId) user = co_await m_creators->find(shown->CreatorUserId);
    if (!self || room != shown || !user) co_return;
    room->CreatorUser = user;
    m_creator = user;
    emit changed();
}

void RoomItem::UpdateSeatItem() {
    seatPlayerItems = QList<int>(lobby::seatCount(*room), EmptySeat);
    qsizetype next = 0;
    // Only as many people are looked at as there are chairs
    for (const auto& present : room->Presents.mid(0, seatPlayerItems.size()))
        if (present->IsSeat == true)
            seatPlayerItems[next++] = lobby::isBot(present->UserId) ? BotSeat : IsSeat;
}

void RoomItem::RoomItemButtonClick() {
    if (isRunningGameRoomItem) {
        AnalyticsManager::LogEvent("ChooseRunGame" + lobby::activeGameName());
        auto* entry =
            UiManager::Instance()->panel<PanelEnterRunningGame>(PanelType::PanelEnterRunningGame111);
        if (entry) {
            entry->object()->setActive(true);
            entry->SetData(room);
        }
    } else {
        RoomStay::Instance()->begin(PanelType::PanelRoom100);
        VelkManager::Instance()->socketController->CreatePresent(room);
        AnalyticsManager::LogEvent("ChooseRoom" + lobby::activeGameName());
    }
    SoundManager::playEffect(SoundType::RoomItemClick);
}

static QCoro::Task<std::shared_ptr<User>> requestUser(int id) {
    return VelkManager::Instance()->userApi->GetUserById(id);
}

RoomItemList::RoomItemList(bool areRunningGames)
    : m_areRunningGames(areRunningGames), m_creators(std::make_shared<RoomCreators>(requestUser)) {}

void RoomItemList::CreateRoomObject(const List<std::shared_ptr<Room>>& rooms) {
    QList<std::shared_ptr<Room>> listed;
    for (const auto& room : rooms)
        if (room->IsPrivate == false) listed.append(room);
    std::stable_sort(listed.begin(), listed.end(),
                     [](const auto& a, const auto& b) { return a->RoomLevel < b->RoomLevel; });

    // A card stays for as long as its room is listed, so that the user keeps the place in the list
    const int before = count();
    for (int row = 0; row < listed.size(); ++row) {
        int from = row;
        while (from < count() && at(from)->room->Id != listed[row]->Id)
            ++from;
        const auto place = m_items.begin() + row;
        if (from == count()) {
            beginInsertRows({}, row, row);
            auto* item = new RoomItem(m_creators, m_areRunningGames);
            m_items.emplace(place, item);
            item->SetData(listed[row]);
            connect(item, &RoomItem::changed, this, [this, item] { tellChanged(item); });
            endInsertRows();
        } else if (from != row) {
            beginMoveRows({}, from, from, {}, row);
            std::rotate(place, m_items.begin() + from, m_items.begin() + from + 1);
            endMoveRows();
        }
        if (at(row)->room != listed[row]) at(row)->SetData(listed[row]);
    }
    if (count() > listed.size()) {
        beginRemoveRows({}, int(listed.size()), count() - 1);
        m_items.resize(size_t(listed.size()));
        endRemoveRows();
    }
    if (count() != before) emit countChanged();
}

void RoomItemList::tellChanged(const RoomItem* item) {
    for (int row = 0; row < count(); ++row)
        if (at(row) == item) emit dataChanged(index(row), index(row));
}

QVariant RoomItemList::data(const QModelIndex& index, int role) const {
    const RoomItem& item = *at(index.row());
    switch (role) {
    case Name:
        return item.objectName();
    case Id:
        return item.room->Id;
    case Creator:
        return QVariant::fromValue(item.creator());
    case CreatorName:
        return item.creatorName();
    case Facts:
        return item.facts();
    case ChestFacts:
        return item.chest();
    case Seats:
        return QVariant::fromValue(item.seats());
    default:
        return {};
    }
}

QHash<int, QByteArray> RoomItemList::roleNames() const {
    return {{Name, "name"},   {Id, "roomId"},        {Creator, "creator"}, {CreatorName, "creatorName"},
            {Facts, "facts"}, {ChestFacts, "chest"}, {Seats, "seats"}};
}
