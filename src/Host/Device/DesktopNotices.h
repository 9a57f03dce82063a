#pragma once

#include "Host/Device/LocalNotifications.h"

#include <QObject>

#include <functional>
#include <map>

class QDBusMessage;

namespace host {

//! Puts notifications on the screen through the desktop's service, and takes them away. Never waits for it.
class DesktopNotices {
public:
    //! The service reads icons from files, which are written into this folder.
    explicit DesktopNotices(QString iconFolder) : m_iconFolder(std::move(iconFolder)) {}

    //! In place of the one with this id that may still be there. `done` learns whether the service took it.
    void show(int id, const LocalNotification& notification, const NotificationChannel& channel,
              std::function<void(bool isShown)> done);
    void remove(int id);

private:
    void ask(const QString& method, const QVariantList& arguments,
             std::function<void(const QDBusMessage&)> then);
    //! The address of the drawing as a file; empty when there is none.
    QString iconFile(const QString& name) const;

    QString m_iconFolder;
    QString m_bus;
    std::map<int, uint> m_shown; //!< the service's numbers by ours; 0 until it has answered
    QObject m_questions;         //!< holds those that are not answered yet
};

} // namespace host
