#pragma once

#include "Core/Records/SafeEvent.h"
#include "Host/Scene/Ref.h"
#include "Host/Scene/SceneComponent.h"

#include <deque>

//! Passes texts between components of the app, to try that out. The first one stays, through all scenes. Held
//! down, the space bar makes it send.
class TestServer : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using Listener = SafeEvent<QString>::Listener;
    using SceneComponent::SceneComponent;

    //! Null while there is none.
    static TestServer* Instance() { return s_instance; }

    void Subscribe(const Listener& listener) { OnReceiveMessage.Subscribe(listener); }
    void UnSubscribe(const Listener& listener) { OnReceiveMessage.Unsubscribe(listener); }

protected:
    void onCreated() override;
    void onFrame() override;

private:
    static inline host::Ref<TestServer> s_instance;

    void NotifySubscribers(const QString& message) { OnReceiveMessage.Invoke(message); }

    SafeEvent<QString> OnReceiveMessage;
};

//! Takes what the hub sends while it is shown, and handles one message a frame. When more come than that, the
//! oldest are lost.
class TestClientBase : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("a base")
    Q_PROPERTY(int bufferCapacity MEMBER bufferCapacity)

public:
    using SceneComponent::SceneComponent;

    int bufferCapacity = 100;

protected:
    void onShown() override;
    void onHidden() override;
    virtual void ProcessMessage(const QString& message) = 0;
    void onFrame() override;

    //! The names that the log gives its lines.
    QString name() const;

private:
    void ReceiveMessage(const QString& message);
    void clear(const char* when);

    std::deque<QString> buffer;
};

//! Only tells in the log what happens.
class TestClient : public TestClientBase {
    Q_OBJECT
    QML_ELEMENT

public:
    using TestClientBase::TestClientBase;

protected:
    void onShown() override;
    void onHidden() override;
    void ProcessMessage(const QString& message) override;
};

//! Tells in the log which versions of TLS there are.
class Test : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;

protected:
    void onStarted() override;
};
