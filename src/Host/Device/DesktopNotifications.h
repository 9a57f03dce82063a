#pragma once

#include "Host/Device/LocalNotifications.h"
#include "Host/Tasks/RealTime.h"

#include <functional>
#include <map>

namespace host {

//! A stand-in for a device that shows notifications by itself, which a desktop does not do for an app that is
//! closed. It keeps the schedule in a file and logs when one comes due while the app runs, and at the next
//! start those that came due meanwhile. It shows nothing.
class DesktopNotifications final : public LocalNotifications {
public:
    using Clock = std::function<QDateTime()>;

    //! `clock` gives the local time.
    explicit DesktopNotifications(
        QString path, Clock clock = [] { return QDateTime::currentDateTime(); });

    void registerChannel(const NotificationChannel& channel) override;
    void cancel(int id) override;
    const std::map<int, LocalNotification>& pending() const { return m_pending; }

protected:
    int add(const LocalNotification& notification) override;

private:
    void load();
    void save() const;
    //! Logs what came due, drops what is over, moves what repeats to its next time, and waits for the next
    //! one.
    void update(bool wasClosed = false);

    QString m_path;
    Clock m_clock;
    std::map<QString, NotificationChannel> m_channels;
    std::map<int, LocalNotification> m_pending;
    int m_lastId = 0;
    RealTimer m_next;
};

} // namespace host
