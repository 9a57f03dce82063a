/*
 * Forwards account calls to SocketService through the AccountSocket interface, so callers need not
 * include the service's header.
 */
#include "Network/Socket/Services/AccountConnection.h"

#include "Network/Socket/Services/SocketService.h"

namespace Network {

namespace {

class AccountConnection final : public AccountSocket {
public:
    int AccountGeneration() const override { return service().AccountGeneration(); }
    void InvalidateAccountSession() override { service().InvalidateAccountSession(); }
    void Connect(const QString& accessToken, const QString& refreshToken, int userId) override {
        service().Connect(accessToken, refreshToken, userId);
    }
    void Disconnect() override { service().Disconnect(); }

private:
    static SocketService& service() { return SocketService::Instance(); }
};

} // namespace

// Null while SocketService is not initialized, so callers must test the result. The forwarding
// object adds no state and is shared by all callers.
AccountSocket* accountConnection() {
    static AccountConnection connection;
    return SocketService::IsInitialized() ? &connection : nullptr;
}

} // namespace Network
