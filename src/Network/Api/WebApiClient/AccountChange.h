#pragma once

#include <QObject>

//! Tells that somebody else has signed in: nothing that was read for the user of before may be shown any
//! more.
//!
//!     connect(&AccountChange::instance(), &AccountChange::happened, this, &FriendList::forget);
class AccountChange : public QObject {
    Q_OBJECT

public:
    static AccountChange& instance() {
        static AccountChange change;
        return change;
    }

signals:
    void happened();
};
