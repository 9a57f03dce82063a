#pragma once

#include "Core/Records/Message.h"
#include "Core/Records/User.h"
#include "Games/Kit/TableWidget.h"

#include <QAbstractListModel>

//! What others have just said, as short notices over the board: two at most, each for five seconds.
class GamesChatNotification : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! Oldest first, each with `user`, `name` and `body`.
    Q_PROPERTY(QVariantList notices READ notices NOTIFY changed)

public:
    using TableWidget::TableWidget;

    void CreateNotif(const Message& message);
    //! The line that a notice shows.
    static QString Compose(const QString& name, const QString& preview);

    double LifeTime = 5000; //!< in milliseconds

protected:
    void onFixedStep() override;

private:
    struct Notif {
        int id;
        std::shared_ptr<User> user;
        QString body;
        double endsAt;
    };
    QVariantList notices() const;

    QList<Notif> Notifs;
    int m_lastId = 0;
};
