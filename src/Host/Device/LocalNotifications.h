#pragma once

#include <QDateTime>
#include <QList>
#include <QString>

namespace host {

struct NotificationChannel {
    enum class Importance { Low, Default, High };
    enum class LockScreen { Secret, Private, Public };

    QString id;
    QString name;
    QString description;
    Importance importance = Importance::Default;
    bool showsBadge = false;
    bool hasLights = false;
    bool vibrates = false;
    bool bypassesDoNotDisturb = false;
    QString group;               //!< empty for none
    QList<int> vibrationPattern; //!< milliseconds; empty for the device's own
    LockScreen onLockScreen = LockScreen::Private;
};

struct LocalNotification {
    QString channelId;
    QString title;
    QString text;
    QString smallIcon; //!< both name drawings in assets/notifications
    QString largeIcon;
    QDateTime fireTime; //!< local time
    int repeatDays = 0; //!< 0 for once, 1 or 7
};

//! Notifications that the device shows at their time, whether the app runs then or not.
class LocalNotifications {
public:
    virtual ~LocalNotifications() = default;

    //! Makes the channel, or renames the one with this id.
    virtual void registerChannel(const NotificationChannel& channel) = 0;

    //! Returns a number above 0 that stays this notification's own, also after a restart; 0 if its repetition
    //! is none of the three or it has no time.
    int schedule(const LocalNotification& notification) {
        const int days = notification.repeatDays;
        const bool possible = notification.fireTime.isValid() && (days == 0 || days == 1 || days == 7);
        return possible ? add(notification) : 0;
    }

    //! Takes a pending notification back and removes one that is shown. Unknown numbers are ignored.
    virtual void cancel(int id) = 0;

protected:
    virtual int add(const LocalNotification& notification) = 0;
};

} // namespace host
