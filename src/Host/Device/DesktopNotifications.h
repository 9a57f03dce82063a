#pragma once

#include "Host/Device/DesktopNotices.h"
#include "Host/Tasks/RealTime.h"

#include <functional>
#include <map>

namespace host {

//! A stand-in for a device that shows notifications by itself, which a desktop does not do for an app that is
//! closed. It keeps the schedule in a file and hands what comes due while the app runs to the desktop's
//! service. Without one it only logs them, as it does at the next start with those that came due meanwhile.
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
    void show(int id, const LocalNotification& notification, const QDateTime& due);
    //! Tells of what came due, drops what is over, moves what repeats to its next time, and waits for the
    //! next one.
    void update(bool wasClosed = false);

    QString m_path;
    Clock m_clock;
    DesktopNotices m_notices;
    std::map<QString, NotificationChannel> m_channels;
    std::map<int, LocalNotification> m_pending;
    int m_lastId = 0;
    RealTimer m_next;
};

} // namespace host
