/*
 * Keeps the schedule of local notifications in a JSON file and acts on what falls due. The
 * constructor loads the file and runs update(true), which logs what came due while the app was
 * closed instead of showing it. After that add(), cancel() and a single timer lead back to
 * update(), which shows what is due, moves repeating entries on and sets the timer for the
 * earliest one. Changes to m_pending are saved, so that the next start continues from them.
 */
#include "Host/Device/DesktopNotifications.h"

#include "Host/Files/FileReplace.h"
#include "Host/Log/Log.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

#include <algorithm>

using namespace std::chrono_literals;

namespace host {

// m_notices is built from m_path, not from the moved-from parameter; this works because the class
// declares m_path first.
DesktopNotifications::DesktopNotifications(QString path, Clock clock)
    : m_path(std::move(path)), m_clock(std::move(clock)),
      m_notices(QFileInfo(m_path).dir().filePath(QStringLiteral("notification-icons"))) {
    load();
    update(true);
}

void DesktopNotifications::registerChannel(const NotificationChannel& channel) {
    m_channels.insert_or_assign(channel.id, channel);
}

int DesktopNotifications::add(const LocalNotification& notification) {
    // The counter is saved too, so a number is not given out again after its notification is over.
    // The first is 1, which leaves 0 for a refusal.
    const int id = ++m_lastId;
    m_pending.emplace(id, notification);
    log(LogKind::Log,
        QStringLiteral("Local notification %1 noted for %2; it can be shown only while the app runs")
            .arg(id)
            .arg(notification.fireTime.toString(Qt::ISODate)));
    // Saved here because update() saves only if something has come due.
    save();
    update();
    return id;
}

void DesktopNotifications::cancel(int id) {
    // Comes before the check for a pending entry: a notification without repetition leaves
    // m_pending once it is handed over, yet may still be on the screen.
    m_notices.remove(id);
    if (!m_pending.erase(id)) return;
    save();
    update();
}

static void tellMissed(int id, qint64 times, const QDateTime& last) {
    log(LogKind::Log,
        QStringLiteral("Local notification %1 was missed while the app did not run: due %2 times, "
                       "last at %3; it is not shown")
            .arg(id)
            .arg(times)
            .arg(last.toString(Qt::ISODate)));
}

void DesktopNotifications::show(int id, const LocalNotification& notification, const QDateTime& due) {
    // A channel id that was not registered gets a channel with default values here, and thus
    // normal urgency.
    m_notices.show(id, notification, m_channels[notification.channelId], [id, due](bool isShown) {
        log(LogKind::Log, QStringLiteral("Local notification %1 is due at %2; %3")
                              .arg(id)
                              .arg(due.toString(Qt::ISODate),
                                   QLatin1String(isShown ? "the desktop's service has taken it"
                                                         : "no service of the desktop shows it")));
    });
}

void DesktopNotifications::update(bool wasClosed) {
    const QDateTime now = m_clock();
    QDateTime next;
    bool changed = false;
    for (auto entry = m_pending.begin(); entry != m_pending.end();) {
        LocalNotification& notification = entry->second;
        if (notification.fireTime <= now) {
            changed = true;
            // Whole days of local time: the time of day stays the same when the clocks change
            const int days = notification.repeatDays;
            // Finds the last time that is not after now. Daily since Monday 9:00, looked at on
            // Thursday 8:00: daysTo() counts 3 dates, but Thursday 9:00 is still ahead, so periods
            // falls to 2. The last time was Wednesday 9:00, three were due, and the next is
            // Thursday 9:00. Without repetition periods stays 0.
            qint64 periods = days ? notification.fireTime.daysTo(now) / days : 0;
            if (notification.fireTime.addDays(periods * days) > now) --periods;
            const QDateTime last = notification.fireTime.addDays(periods * days);
            // More than one time due means that update() did not run for a whole period; that
            // counts as missed even while the app is open.
            if (wasClosed || periods > 0)
                tellMissed(entry->first, periods + 1, last);
            else
                show(entry->first, notification, last);
            if (days == 0) {
                entry = m_pending.erase(entry);
                continue;
            }
            notification.fireTime = last.addDays(days);
        }
        if (!next.isValid() || notification.fireTime < next) next = notification.fireTime;
        ++entry;
    }
    if (changed) save();
    m_next.reset();
    if (next.isValid()) {
        // The device's clock may be set meanwhile, so look again at least every hour
        const auto wait =
            std::clamp<std::chrono::milliseconds>(std::chrono::milliseconds(now.msecsTo(next)), 1ms, 1h);
        // Waking early does no harm, since update() works everything out anew: an entry 150
        // minutes away is reached by waits of 60, 60 and 30 minutes.
        m_next = RealTime::after(wait, [this] { update(); });
    }
}

void DesktopNotifications::load() {
    QFile file(m_path);
    if (!file.open(QIODevice::ReadOnly)) return;
    // Text that is no JSON object gives an empty one, and so an empty schedule.
    const QJsonObject json = QJsonDocument::fromJson(file.readAll()).object();
    m_lastId = json["lastId"].toInt();
    const QJsonArray entries = json["pending"].toArray();
    for (const auto& value : entries) {
        const QJsonObject entry = value.toObject();
        const int id = entry["id"].toInt();
        // The values follow the order of the fields in LocalNotification; a field added in between
        // must be added here too.
        LocalNotification notification{
            entry["channel"].toString(),   entry["title"].toString(),
            entry["text"].toString(),      entry["smallIcon"].toString(),
            entry["largeIcon"].toString(), QDateTime::fromString(entry["time"].toString(), Qt::ISODateWithMs),
            entry["repeatDays"].toInt()};
        const int days = notification.repeatDays;
        // The same rules as in schedule(), which entries from the file do not pass through.
        // update() relies on them for its dates.
        if (id <= 0 || !notification.fireTime.isValid() || (days != 0 && days != 1 && days != 7)) continue;
        // Keeps new numbers above those in use, even if the stored counter is missing or too low.
        m_lastId = std::max(m_lastId, id);
        m_pending.emplace(id, std::move(notification));
    }
}

// The keys must match those in load(). A local time is written without an offset, so it is read
// back as the same time of day.
void DesktopNotifications::save() const {
    QJsonArray pending;
    for (const auto& [id, notification] : m_pending)
        pending.append(QJsonObject{{"id", id},
                                   {"channel", notification.channelId},
                                   {"title", notification.title},
                                   {"text", notification.text},
                                   {"smallIcon", notification.smallIcon},
                                   {"largeIcon", notification.largeIcon},
                                   {"time", notification.fireTime.toString(Qt::ISODateWithMs)},
                                   {"repeatDays", notification.repeatDays}});
    QDir().mkpath(QFileInfo(m_path).path());
    const QJsonObject json{{"lastId", m_lastId}, {"pending", pending}};
    if (const FileOutcome saved = writeFileAtomically(m_path, QJsonDocument(json).toJson()); !saved)
        log(LogKind::Error,
            QStringLiteral("The local notifications could not be saved: %1").arg(saved.error));
}

} // namespace host
