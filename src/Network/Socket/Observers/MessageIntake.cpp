/*
 * Feeds an owner component from the global message handlers through a buffer. A message passes the
 * filter, waits in the buffer and reaches the handler in a later onFrame, unless isHeld delays it.
 * Showing and hiding both empty the buffer, and they add and remove the registration.
 */
#include "Network/Socket/Observers/MessageIntake.h"

#include "Host/Frame/FrameLoop.h"
#include "Logging/VelkLog.h"
#include "Network/Socket/Services/SocketServiceLocator.h"

namespace Network {

MessageIntake* MessageIntake::addTo(host::SceneComponent* owner, Handler handle, Filter wants) {
    return owner->object()->add<MessageIntake>(owner, std::move(handle), std::move(wants));
}

MessageIntake::MessageIntake(host::SceneComponent* owner, Handler handle, Filter wants)
    : m_owner(owner), m_handle(std::move(handle)), m_wants(std::move(wants)),
      m_ownerType(QString::fromLatin1(owner->metaObject()->className())) {
    // The signal tells only of later changes, so the owner's present flag is copied first.
    setEnabled(owner->enabled());
    connect(owner, &SceneComponent::enabledChanged, this, [this, owner] { setEnabled(owner->enabled()); });
}

void MessageIntake::ReceiveMessage(const ObjectForSend& message) {
    if (m_wants && !m_wants(message)) return;
    if (m_buffer.add(message, bufferCapacity)) return;
    if (overflowWarning.isEmpty())
        VelkLog::Log(object()->objectName() +
                     QStringLiteral(" Buffer is Full we deleted oldest objectForSend"));
    else if (!std::exchange(m_hasWarned, true))
        VelkLog::Warning(object()->objectName() + overflowWarning);
}

void MessageIntake::onShown() {
    clear("Enable");
    m_hasWarned = false;
    registerHandler();
}

void MessageIntake::onHidden() {
    // Has to name the same object and method as registerHandler does, since the registry finds the
    // entry by comparing both.
    if (SocketObserverRegistry* registry = SocketServiceLocator::TryGetObserverRegistry())
        registry->UnregisterGlobalHandler({this, &MessageIntake::ReceiveMessage});
    m_isRegistered = false;
    clear("Disable");
}

void MessageIntake::onFrame() {
    // The handler may be bound to the owner, so once that is gone nothing more is handed over and
    // the intake removes itself.
    if (!m_owner) return remove();
    // A screen may be shown before the socket service exists
    if (!m_isRegistered) registerHandler();
    if (isHeld()) return;
    if (const auto message = m_buffer.take()) m_handle(*message);
}

bool MessageIntake::isHeld() {
    static constexpr double HeldSeconds = 4;
    static constexpr int ManyWaiting = 5;
    // Only 1 to 4 waiting messages can be held. With a fifth the wait ends at once, and one goes
    // out each frame until 4 are left.
    if (m_buffer.count() > 0 && m_buffer.count() < ManyWaiting && m_isBusy && m_isBusy()) {
        const double now = host::FrameLoop::instance()->clock().time();
        if (m_heldSince < 0) m_heldSince = now;
        if (now - m_heldSince < HeldSeconds) return true;
    }
    // Each message gets a wait of its own: one let through after 4 seconds resets the start, and
    // the next may be held for another 4.
    m_heldSince = -1;
    return false;
}

void MessageIntake::registerHandler() {
    SocketObserverRegistry* registry = SocketServiceLocator::TryGetObserverRegistry();
    if (!registry) return;
    registry->RegisterGlobalHandler({this, &MessageIntake::ReceiveMessage});
    m_isRegistered = true;
}

void MessageIntake::clear(const char* when) {
    m_buffer.clear();
    VelkLog::Log(
        QStringLiteral("%1 (%2): Buffer cleared on %3.").arg(object()->objectName(), m_ownerType, when));
}

} // namespace Network
