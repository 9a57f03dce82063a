#pragma once

#include "Core/Records/ObjectForSend.h"
#include "Core/Records/Room.h"
#include "Host/Scene/SceneComponent.h"
#include "UI/Panels/PanelType.h"

//! The user's place in an online room, from asking the server for it until the table opens.
//!
//! Who goes to another page meanwhile is taken out of the room, however late the server's answer comes:
//! others never see a player who isn't there. Asking for a room again makes up for having gone.
class RoomStay : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;
    static RoomStay* Instance();

    //! The user asks for a place; this page waits for the answer.
    void begin(PanelType page);
    //! This page shows the room from now on.
    void moveTo(PanelType page, const std::shared_ptr<Room>& room);
    //! The user is out of a room, and back on this page. Another place that the server still gives is known.
    void goBackTo(PanelType page, const std::shared_ptr<Room>& left);
    //! The table opens, or the user has just asked to be out.
    void end();
    //! Asks the server to let the user out. It knows by the time in this request that a game which has begun
    //! meanwhile is not given up.
    static void leaveWaitingRoom(const std::shared_ptr<Room>& room);
    //! Whether the user has gone: what the server still says of the place leads nowhere.
    bool isGivenUp() const { return m_isGivenUp; }

protected:
    void onCreated() override;
    void onFrame() override;

private:
    void hear(const ObjectForSend& message);
    void leave();

    PanelType m_page = PanelType::None; //!< that must stay in sight; none without a stay
    bool m_isGivenUp = false;
    // Where the server has put the user, and in answer to what
    ObjectForSend::TodoEnum m_request = {};
    std::shared_ptr<Room> m_room;
    std::shared_ptr<Present> m_present;
};
