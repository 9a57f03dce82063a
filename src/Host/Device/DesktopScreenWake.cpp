/*
 * Asks the screen saver over D-Bus to hold back, and releases it again. keepAwake() notes the
 * wish, and ask() sends Inhibit or UnInhibit if m_hold does not fit it yet. While a question is
 * open no other is sent; its answer leads back to ask(), so a wish that changed meanwhile is then
 * caught up with.
 */
#include "Host/Device/DesktopScreenWake.h"

#include "Host/Device/SessionBus.h"
#include "Host/Log/Log.h"

#include <QCoreApplication>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDBusPendingReply>

namespace host {

DesktopScreenWake::DesktopScreenWake() : m_bus(sessionBus()) {}

void DesktopScreenWake::keepAwake(bool awake) {
    m_isWanted = awake;
    ask();
}

void DesktopScreenWake::ask() {
    if (m_bus.isEmpty() || m_isAsking || m_isWanted == m_hold.has_value()) return;
    const QString name = QStringLiteral("org.freedesktop.ScreenSaver");
    QDBusMessage question =
        QDBusMessage::createMethodCall(name, QStringLiteral("/org/freedesktop/ScreenSaver"), name,
                                       m_isWanted ? QStringLiteral("Inhibit") : QStringLiteral("UnInhibit"));
    // UnInhibit needs the number that Inhibit gave. It is cleared at once, as it is used up
    // whatever the answer.
    if (m_isWanted)
        question << QCoreApplication::applicationName() << QStringLiteral("A game is on the screen");
    else
        question << *std::exchange(m_hold, std::nullopt);
    m_isAsking = true;
    auto* answer = new QDBusPendingCallWatcher(QDBusConnection(m_bus).asyncCall(question), this);
    connect(answer, &QDBusPendingCallWatcher::finished, this, [this, answer, asked = m_isWanted] {
        answer->deleteLater();
        m_isAsking = false;
        const QDBusPendingReply<uint> reply = *answer;
        // Ends without ask(): the wish is still unmet, so asking again would repeat the refused
        // question without end. The next keepAwake(true) tries again.
        if (asked && reply.isError()) {
            log(LogKind::Log, QStringLiteral("The screen may go dark: ") + reply.error().message());
            return;
        }
        if (asked) m_hold = reply.value();
        ask();
    });
}

} // namespace host
