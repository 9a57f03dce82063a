/*
 * Tries out the passing of texts from one sender to many receivers, and how a receiver copes with
 * too many. While the space bar is held, the server sends ten texts a frame to those subscribed.
 * Clients subscribe when shown, store what arrives in a bounded queue and take one text from it a
 * frame. A separate component logs TLS versions at its start.
 */
#include "DevTools/MessageHub/TestServer.h"

#include "Host/Frame/FrameLoop.h"
#include "Host/Input/Input.h"
#include "Logging/VelkLog.h"

#include <QSslConfiguration>

#include <charconv>

void TestServer::onCreated() {
    // A second server leaves here before it is marked to survive, so it goes with its scene while
    // the first one stays.
    if (!host::claimSingleton(s_instance, this)) return;
    object()->survivesSceneLoads = true;
}

void TestServer::onFrame() {
    const host::Input* input = host::Input::instance();
    if (!input || !input->isHeld(Qt::Key_Space)) return;
    const float seconds = float(host::FrameLoop::instance()->clock().timeSinceSceneLoad());
    char digits[32];
    // Writes the shortest digits that read back as the same float, whatever the locale. No
    // terminating zero is added, so the length has to come from the end pointer.
    const auto end = std::to_chars(std::begin(digits), std::end(digits), seconds).ptr;
    const QString message = QString::fromLatin1(digits, end - digits);
    for (int i = 0; i < 10; ++i) {
        VelkLog::Log(message);
        NotifySubscribers(message);
    }
}

QString TestClientBase::name() const { return object()->objectName(); }

void TestClientBase::clear(const char* when) {
    buffer.clear();
    VelkLog::Log(QString("%1 (%2): Buffer cleared on %3.")
                     .arg(name(), QLatin1String(metaObject()->className()), QLatin1String(when)));
}

// Clears before subscribing, so the queue starts empty. If there is no server at this moment, the
// client gets nothing until it is shown again.
void TestClientBase::onShown() {
    clear("Enable");
    if (TestServer* hub = TestServer::Instance()) hub->Subscribe({this, &TestClientBase::ReceiveMessage});
}

void TestClientBase::onHidden() {
    // Names the same object and method as in onShown, so that the hub can find the entry. It comes
    // before the clearing, so no text can arrive in the emptied queue.
    if (TestServer* hub = TestServer::Instance()) hub->UnSubscribe({this, &TestClientBase::ReceiveMessage});
    clear("Disable");
}

void TestClientBase::ReceiveMessage(const QString& message) {
    // At ten texts in and one out, the queue grows by nine a frame, so a capacity of 100 first
    // overflows in the twelfth frame. The check for an empty queue matters with a capacity of 0 or
    // less: nothing is popped from an empty deque, and one text is still kept.
    if (int(buffer.size()) >= bufferCapacity && !buffer.empty()) buffer.pop_front();
    buffer.push_back(message);
}

void TestClientBase::onFrame() {
    if (buffer.empty()) return;
    // A copy, because pop_front destroys the element that front refers to.
    const QString oldest = buffer.front();
    buffer.pop_front();
    ProcessMessage(oldest);
}

void TestClient::onShown() {
    TestClientBase::onShown();
    VelkLog::Log(name() + " enabled!");
}

void TestClient::onHidden() {
    VelkLog::Log(name() + " disabled!");
    TestClientBase::onHidden();
}

void TestClient::ProcessMessage(const QString&) { VelkLog::Log(name() + " : message received."); }

void Test::onStarted() {
    VelkLog::Log("Supported security protocols:");
    // Numbered as by other network stacks
    static const std::pair<const char*, int> protocols[] = {
        {"SystemDefault", 0}, {"Ssl3", 48}, {"Tls", 192}, {"Tls11", 768}, {"Tls12", 3072}, {"Tls13", 12288}};
    for (const auto& [name, number] : protocols)
        VelkLog::Log(QString("%1 = %2").arg(QLatin1String(name)).arg(number));
    // A default that is neither exactly TLS 1.2 nor exactly 1.3, such as a range of versions, is
    // logged as "SystemDefault".
    const QSsl::SslProtocol current = QSslConfiguration::defaultConfiguration().protocol();
    const char* const name = current == QSsl::TlsV1_2   ? "Tls12"
                             : current == QSsl::TlsV1_3 ? "Tls13"
                                                        : "SystemDefault";
    VelkLog::Log(QString("Current default: ") + QLatin1String(name));
}
