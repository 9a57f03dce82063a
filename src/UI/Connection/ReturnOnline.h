#pragma once

#include "Host/Scene/SceneComponent.h"

#include <QCoro/QCoroTask>

//! Takes an app that started without a server back to it: while its object is shown, it asks now and then
//! whether the server answers, and then has the loading panel start anew. A connection that was lost is left
//! to the socket service, which restores it by itself.
class ReturnOnline : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! The user is in the middle of something and is not to be taken away from it.
    Q_PROPERTY(bool isHeld MEMBER isHeld)

public:
    using SceneComponent::SceneComponent;

    //! At once, for a user who doesn't want to wait.
    Q_INVOKABLE void TryNow();

    bool isHeld = false;
    double firstPause = 8, longestPause = 240; //!< in seconds

protected:
    void onShown() override;

private:
    host::Routine watch();
    QCoro::Task<> returnIfServerIsBack();
    bool mayLeave() const;
};
