#include "Lobby/Rooms/RoomList/RoomsPanel.h"

#include "UI/Connection/NetworkConnectionCheck.h"

bool RoomsPanel::isOnline() { return NetworkConnectionCheck::isAppOnline(); }

void RoomsPanel::onShown() {
    if (const auto* check = NetworkConnectionCheck::Instance()) {
        connect(check, &NetworkConnectionCheck::OnOnline, this, &RoomsPanel::GetRooms);
        connect(check, &NetworkConnectionCheck::OnOnline, this, &RoomsPanel::onlineChanged);
        connect(check, &NetworkConnectionCheck::OnOffline, this, &RoomsPanel::onlineChanged);
    }
    emit onlineChanged();
    GetRooms();
}

void RoomsPanel::onHidden() {
    if (auto* check = NetworkConnectionCheck::Instance()) check->disconnect(this);
}
