#pragma once

#include "Host/Tasks/Cancellation.h"

#include <QCoro/QCoroTask>

namespace host {

enum class Permission { Camera, Microphone, Notifications };

//! Permissions that the user grants while the app runs.
class Permissions {
public:
    virtual ~Permissions() = default;

    virtual bool isGranted(Permission permission) const = 0;
    //! Lets the system ask the user, if it will; nothing tells when the answer is there.
    virtual void request(Permission permission) = 0;

    //! Asks the user unless it is granted, and looks for the answer each frame for up to 30 seconds. True if
    //! it is granted.
    QCoro::Task<bool> ask(Permission permission, CancellationToken token = {});
};

} // namespace host
