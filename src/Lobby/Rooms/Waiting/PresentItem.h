#pragma once

#include "Core/Records/Room.h"

#include <QCoro/QCoroTask>
#include <QObject>
#include <QtQml/qqmlregistration.h>

//! A seat of the waiting room: who sits there, and what the user can do about it. What the user does is only
//! asked of the server; the seat changes when the room's news come.
class PresentItem : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the waiting room makes them")
    Q_PROPERTY(int chairNumber READ chairNumber CONSTANT)
    Q_PROPERTY(bool isTaken READ isTaken NOTIFY changed)
    Q_PROPERTY(std::shared_ptr<User> user READ user NOTIFY changed)
    Q_PROPERTY(int userId READ userId NOTIFY changed) //!< 0 on a free seat
    Q_PROPERTY(QString name READ name NOTIFY changed)
    Q_PROPERTY(int score READ score NOTIFY changed)
    Q_PROPERTY(bool isReady READ isReady NOTIFY changed)
    Q_PROPERTY(bool isOwn READ isOwn NOTIFY changed)
    Q_PROPERTY(bool isAdmin READ isAdmin NOTIFY changed) //!< the player opened the room
    Q_PROPERTY(bool canSit READ canSit NOTIFY changed)
    Q_PROPERTY(bool canAddBot READ canAddBot NOTIFY changed)
    Q_PROPERTY(bool canRemoveBot READ canRemoveBot NOTIFY changed)

public:
    PresentItem(std::shared_ptr<Room> inRoom, int chair) : room(std::move(inRoom)), ChairNumber(chair) {}

    //! Draws the seat after `room` and `present` were set. A player who isn't known is looked up, meanwhile
    //! the seat is taken by somebody without a name. Later calls overtake earlier ones.
    QCoro::Task<> UpdatePresent();

    //! Takes a free seat, or leaves the own one.
    Q_INVOKABLE void PresentSeatButtonClick();
    Q_INVOKABLE void ReadyButtonSwitchClick();
    Q_INVOKABLE void AddBotButtonClick();
    Q_INVOKABLE void RemoveBotButtonClick();

    int chairNumber() const { return ChairNumber; }
    bool isTaken() const;
    std::shared_ptr<User> user() const { return isTaken() ? present->user : nullptr; }
    int userId() const { return isTaken() ? present->UserId : 0; }
    QString name() const { return user() ? user()->Name : QString(); }
    int score() const;
    bool isReady() const { return isTaken() && present->IsReady == true; }
    bool isOwn() const;
    bool isAdmin() const { return isTaken() && room->AdminUserId == present->UserId; }
    bool canSit() const;
    bool canAddBot() const { return !isTaken() && userIsAdminInThisRoom(); }
    bool canRemoveBot() const;

    std::shared_ptr<Room> room;
    std::shared_ptr<Present> present; //!< on this seat, or null
    const int ChairNumber;

signals:
    void changed();

private:
    bool userIsAdminInThisRoom() const;
    void tell(const char* suffix) const;
    std::shared_ptr<Present> request(int userId, int chair, bool isSeat, bool isReady) const;

    int m_asking = 0;      //!< whose name the server is asked for
    int m_unknownUser = 0; //!< whom the server didn't know
};
