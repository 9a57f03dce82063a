/*
 * Works out anew in each frame what the user is told about the connection. onFrame follows the
 * service as it comes and goes, asks currentKind what is due and emits changed only if that
 * differs from the last frame. Lost messages come in by signal instead and merely set a deadline,
 * which currentKind reads.
 */
#include "Network/Socket/Status/SocketStatus.h"

#include "Host/Scene/AppWide.h"
#include "Host/Scene/Scenes.h"
#include "Network/Socket/Core/SocketTime.h"
#include "Network/Socket/Services/SocketService.h"

using namespace Network;

static constexpr double ConnectedSeconds = 2;
static constexpr double LostSeconds = 6;

static QString textOf(SocketStatus::Kind kind) {
    switch (kind) {
    case SocketStatus::None:
        return {};
    case SocketStatus::Connecting:
        return QStringLiteral("در حال اتصال…");
    case SocketStatus::Reconnecting:
        return QStringLiteral("ارتباط قطع شد؛ در حال اتصال دوباره…");
    case SocketStatus::Connected:
        return QStringLiteral("ارتباط برقرار شد");
    case SocketStatus::MessagesLost:
        return QStringLiteral("بخشی از پیام‌ها به سرور نرسید");
    }
    return {};
}

void SocketStatus::onCreated() { keepAppWide(object()); }

void SocketStatus::onFrame() {
    SocketService* service = SocketService::IsInitialized() ? &SocketService::Instance() : nullptr;
    // The QPointer turns null when the service is destroyed, so a later service is noticed and its
    // signal connected, once for each service.
    if (service != m_service) {
        m_service = service;
        if (service)
            connect(service, &SocketService::OnReliableMessagesDropped, this, &SocketStatus::noteLost);
    }
    const Kind kind = currentKind();
    if (kind == m_kind) return;
    m_kind = kind;
    if (kind != None) m_text = textOf(kind);
    emit changed();
}

SocketStatus::Kind SocketStatus::currentKind() {
    const double now = SocketTime::seconds();
    const ConnectionState state =
        m_service ? m_service->State().CurrentState() : ConnectionState::Disconnected;
    const bool isOnline = state == ConnectionState::Authenticated;
    // m_wasLost still holds the last frame's value here, so this runs only in the frame that
    // brings the connection back: at 100 s it sets 102 s. A first connection without a reconnect
    // shows no such notice.
    if (isOnline && m_wasLost) m_connectedUntil = now + ConnectedSeconds;
    // Attempts to reconnect pass through all the other states
    m_wasLost = !isOnline && m_service && (m_wasLost || m_service->IsReconnecting());

    // A table has a cover of its own while its connection is lost, and none where it needs no connection
    const host::Scenes* scenes = host::Scenes::instance();
    // Stands below the bookkeeping, so that a loss is tracked even while nothing may be shown.
    if (scenes && scenes->count() > 1) return None;
    if (now < m_lostUntil) return MessagesLost;
    if (isOnline) return now < m_connectedUntil ? Connected : None;
    if (state == ConnectionState::Disconnected) return None; // nobody wants a connection
    return m_wasLost ? Reconnecting : Connecting;
}

void SocketStatus::noteLost(const ReliableDropReport& report) {
    // These two come with an end that the user sees anyway
    if (report.Reason == ReliableDropReason::Logout ||
        report.Reason == ReliableDropReason::FinalReconnectFailure)
        return;
    m_lostUntil = SocketTime::seconds() + LostSeconds;
}
