#pragma once

#include "Host/Scene/Ref.h"
#include "Host/Scene/SceneComponent.h"
#include "Network/Socket/Observers/Inbox.h"

#include <functional>

namespace Network {

//! Brings the server's messages to a screen or a game, one a frame, while it is shown:
//!
//!     void ChatPanel::onCreated() { Network::MessageIntake::addTo(this, &ChatPanel::ProcessMessage); }
//!
//! It goes with its owner's activity and enabled flag. What arrived before the owner was shown or hidden is
//! never handed over afterwards. Messages come before the owner's own work of the frame.
class MessageIntake : public host::SceneComponent {
    Q_OBJECT

public:
    using Handler = std::function<void(const ObjectForSend&)>;
    using Filter = std::function<bool(const ObjectForSend&)>;

    //! `wants` chooses among the messages before they are queued.
    static MessageIntake* addTo(host::SceneComponent* owner, Handler handle, Filter wants = {});
    template <class Owner>
    static MessageIntake* addTo(Owner* owner, void (Owner::*handle)(const ObjectForSend&),
                                Filter wants = {}) {
        return addTo(
            owner, [owner, handle](const ObjectForSend& message) { (owner->*handle)(message); },
            std::move(wants));
    }
    MessageIntake(host::SceneComponent* owner, Handler handle, Filter wants);

    //! Right after the dispatch.
    int executionOrder() const override { return -240; }
    //! While `isBusy` says that the last message is still being shown, the next one waits: for some seconds
    //! at the most, and not at all when many have gathered.
    void waitWhile(std::function<bool()> isBusy) { m_isBusy = std::move(isBusy); }
    //! Queues a message, as if it had come from the server.
    void ReceiveMessage(const ObjectForSend& message);

    int bufferCapacity = 100;
    //! Follows the object's name, once for each showing, in place of a line in the log for every lost
    //! message.
    QString overflowWarning;

protected:
    void onShown() override;
    void onHidden() override;
    void onFrame() override;

private:
    void registerHandler();
    void clear(const char* when);
    bool isHeld();

    const host::Ref<SceneComponent> m_owner;
    const Handler m_handle;
    const Filter m_wants;
    const QString m_ownerType;
    std::function<bool()> m_isBusy;
    double m_heldSince = -1; //!< below 0: nothing waits
    Inbox m_buffer;
    bool m_isRegistered = false;
    bool m_hasWarned = false;
};

} // namespace Network
