#pragma once

#include "Host/Device/LocalNotifications.h"
#include "Host/Tasks/RealTime.h"

#include <map>

namespace host {

//! A stand-in for a device that shows notifications by itself, which a desktop does not do for an app that is
//! closed. It keeps the schedule in a file and logs when one comes due while the app runs. It shows nothing.
class DesktopNotifications final : public LocalNotifications {
public:
    explicit DesktopNotifications(QString path);

    void registerChannel(const NotificationChannel& channel) override;
    void cancel(int id) override;
    const std::map<int, LocalNotification>& pending() const { return m_pending; }

protected:
    int add(const LocalNotification& notification) override;

private:
    void load();
    void save() const;
    //! Drops what is over, moves what repeats to its next time, and waits for the next one.
    void update(bool report);

    QString m_path;
    std::map<QString, NotificationChannel> m_channels;
    std::map<int, LocalNotification> m_pending;
    int m_lastId = 0;
    RealTimer m_next;
};

} // namespace host
