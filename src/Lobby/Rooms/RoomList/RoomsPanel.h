#pragma once

#include "UI/Panels/PanelBase.h"

//! A page with a list of rooms, which only a server can tell: it is asked for again whenever the connection
//! is back, also after a start without a server.
class RoomsPanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the base of the pages with rooms")
    Q_PROPERTY(bool isOnline READ isOnline NOTIFY onlineChanged)

public:
    using PanelBase::PanelBase;

    virtual void GetRooms() = 0;
    static bool isOnline();

signals:
    void onlineChanged();

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;

private:
    //! Once the app has begun anew: who waits here for the rooms is to see them.
    void comeBack();
    host::Routine showAgain(int gameId);
};
