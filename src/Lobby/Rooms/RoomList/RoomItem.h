#pragma once

#include "Core/Records/Game.h"
#include "Lobby/Rooms/RoomList/RoomCreators.h"

#include <QAbstractListModel>
#include <QCoro/QCoroTask>
#include <QVariantMap>
#include <QtQml/qqmlregistration.h>

//! The card of one room in a list. A tap asks to join the room, or leads to watching its game.
class RoomItem : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("belongs to a list of rooms")

public:
    enum Seat { EmptySeat, IsSeat, BotSeat };
    Q_ENUM(Seat)

    RoomItem(std::shared_ptr<RoomCreators> creators, bool isRunningGame);

    //! All but the creator is there at once.
    void SetData(const std::shared_ptr<Room>& newRoom);
    void RoomItemButtonClick();

    const std::shared_ptr<User>& creator() const { return m_creator; }
    QString creatorName() const { return m_creator ? m_creator->Name : QString(); }
    //! For RoomBadges; with `level`, the lowest one that may join.
    const QVariantMap& facts() const { return m_facts; }
    //! `id`, `name`, `price` and `position` among the game's chests; empty for none.
    const QVariantMap& chest() const { return m_chest; }
    const QList<int>& seats() const { return seatPlayerItems; }

    const bool isRunningGameRoomItem;
    std::shared_ptr<Room> room;
    QList<int> seatPlayerItems; //!< what each chair shows

signals:
    void changed();

private:
    void UpdateSeatItem();
    QCoro::Task<> showCreator();

    const std::shared_ptr<RoomCreators> m_creators;
    std::shared_ptr<User> m_creator;
    QVariantMap m_facts, m_chest;
};

//! The cards of a list of rooms. Roles: `name`, `roomId`, `creator`, `creatorName`, `facts`, `chest` and
//! `seats`.
class RoomItemList : public QAbstractListModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("belongs to a panel")
    Q_PROPERTY(int count READ count NOTIFY countChanged)

public:
    explicit RoomItemList(bool areRunningGames = false);

    //! Shows those rooms that are open to all, the ones for the lowest level first.
    void CreateRoomObject(const List<std::shared_ptr<Room>>& rooms);
    void DestoryRoomObject() { CreateRoomObject({}); }

    //! A card that has left the list under the finger has the row -1.
    Q_INVOKABLE void RoomItemButtonClick(int row) {
        if (row >= 0 && row < count()) at(row)->RoomItemButtonClick();
    }

    int count() const { return int(m_items.size()); }
    RoomItem* at(int row) const { return m_items[size_t(row)].get(); }
    int rowCount(const QModelIndex& parent = {}) const override { return parent.isValid() ? 0 : count(); }
    QVariant data(const QModelIndex& index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;

signals:
    void countChanged();

private:
    enum Role { Name = Qt::UserRole, Id, Creator, CreatorName, Facts, ChestFacts, Seats };
    void tellChanged(const RoomItem* item);

    const bool m_areRunningGames;
    const std::shared_ptr<RoomCreators> m_creators;
    std::vector<std::unique_ptr<RoomItem>> m_items;
};
