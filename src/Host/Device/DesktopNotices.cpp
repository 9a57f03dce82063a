/*
 * Shows and closes notifications through asynchronous D-Bus calls. Showing takes two questions:
 * GetCapabilities tells whether the text has to be escaped, then Notify sends the notice and
 * answers with the service's number for it. m_shown ties our ids to those numbers, and an entry
 * that has vanished between the steps means that remove() was called meanwhile. Icons are drawn
 * from SVG resources into PNG files, whose addresses go along with the notice.
 */
#include "Host/Device/DesktopNotices.h"

#include "Host/Device/SessionBus.h"
#include "Host/Files/FileReplace.h"

#include <QBuffer>
#include <QCoreApplication>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDir>
#include <QPainter>
#include <QSvgRenderer>
#include <QUrl>

using namespace Qt::StringLiterals;

namespace host {

static constexpr int AsLongAsUsual = -1;

//! Only the highest gets past Do Not Disturb, and stays until it is clicked away.
static uchar urgencyOf(const NotificationChannel& channel) {
    if (channel.bypassesDoNotDisturb) return 2;
    return channel.importance == NotificationChannel::Importance::Low ? 0 : 1;
}

static bool isAnswer(const QDBusMessage& message) { return message.type() == QDBusMessage::ReplyMessage; }

void DesktopNotices::show(int id, const LocalNotification& notification, const NotificationChannel& channel,
                          std::function<void(bool)> done) {
    m_bus = sessionBus();
    if (m_bus.isEmpty()) return done(false);
    // An id that is already shown keeps its number, which makes Notify replace that notice; a new
    // one starts with 0.
    m_shown.try_emplace(id, 0);
    const auto taken = [this, id, done](const QDBusMessage& answer) {
        done(isAnswer(answer));
        if (!isAnswer(answer)) return;
        // If remove() came while Notify was under way, there was no number to close yet. Say id 5
        // is gone and the answer is 42: 42 is stored under 5 so that remove(5) can now close it.
        const bool isWanted = m_shown.contains(id);
        m_shown[id] = answer.arguments().value(0).toUInt();
        if (!isWanted) remove(id);
    };
    ask(u"GetCapabilities"_s, {}, [=, this](const QDBusMessage& answer) {
        // Taken back before anything was sent, so there is nothing to close; `done` is not called
        // then.
        if (!m_shown.contains(id)) return;
        if (!isAnswer(answer)) return done(false);
        const bool readsMarkup = answer.arguments().value(0).toStringList().contains(u"body-markup");
        // The urgency has to stay a uchar, which travels as a D-Bus byte; an int would arrive as
        // another type.
        QVariantMap hints{{u"urgency"_s, QVariant::fromValue(urgencyOf(channel))}};
        if (const QString large = iconFile(notification.largeIcon); !large.isEmpty())
            hints[u"image-path"_s] = large;
        ask(u"Notify"_s,
            {QCoreApplication::applicationName(), m_shown[id], iconFile(notification.smallIcon),
             notification.title, readsMarkup ? notification.text.toHtmlEscaped() : notification.text,
             QStringList(), hints, AsLongAsUsual},
            taken);
    });
}

void DesktopNotices::remove(int id) {
    const auto shown = m_shown.extract(id);
    // With 0 the service has not given a number yet. Dropping the entry is enough then, as the
    // callbacks in show() look for it.
    if (shown && shown.mapped()) ask(u"CloseNotification"_s, {shown.mapped()}, [](const QDBusMessage&) {});
}

void DesktopNotices::ask(const QString& method, const QVariantList& arguments,
                         std::function<void(const QDBusMessage&)> then) {
    const QString service = u"org.freedesktop.Notifications"_s;
    QDBusMessage question =
        QDBusMessage::createMethodCall(service, u"/org/freedesktop/Notifications"_s, service, method);
    question.setArguments(arguments);
    const QDBusPendingCall call = QDBusConnection(m_bus).asyncCall(question);
    if (call.isFinished()) return then(call.reply()); // a bus that has gone says so by no signal
    // The watcher and its connection belong to m_questions, so an answer that comes after this
    // object is gone calls nothing that would still use it.
    auto* answer = new QDBusPendingCallWatcher(call, &m_questions);
    QObject::connect(answer, &QDBusPendingCallWatcher::finished, &m_questions, [answer, then] {
        answer->deleteLater();
        then(answer->reply());
    });
}

QString DesktopNotices::iconFile(const QString& name) const {
    const QString drawing = u":/assets/notifications/%1.svg"_s.arg(name);
    // A slash could lead the name out of the drawings and out of the icon folder.
    if (name.contains(u'/') || !QFile::exists(drawing)) return {};
    QSvgRenderer svg(drawing);
    QImage icon(svg.defaultSize(), QImage::Format_ARGB32_Premultiplied);
    icon.fill(Qt::transparent);
    QPainter painter(&icon);
    svg.render(&painter);
    painter.end();
    QBuffer png;
    const QString path = QDir(m_iconFolder).absoluteFilePath(name + u".png"_s);
    if (!icon.save(&png, "PNG") || !QDir().mkpath(m_iconFolder) || !writeFileAtomically(path, png.data()))
        return {};
    return QUrl::fromLocalFile(path).toString(QUrl::FullyEncoded);
}

} // namespace host
