#pragma once

#include "Host/Scene/SceneComponent.h"

#include <QCoro/QCoroTask>

//! Takes an app that started without a server back to it: while its object is shown, it asks now and then
//! whether the server answers, and then has the loading panel start anew, unless the user is in the middle of
//! something. A connection that was lost is left to the socket service, which restores it by itself.
class ReturnOnline : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;

    //! At once, for a user who doesn't want to wait.
    Q_INVOKABLE void TryNow();

    double firstPause = 8, longestPause = 240; //!< in seconds

signals:
    //! The new start comes now. It ends in the main menu.
    void leaving();

protected:
    void onShown() override;

private:
    host::Routine watch();
    QCoro::Task<> returnIfServerIsBack();
    bool mayLeave() const;
};
