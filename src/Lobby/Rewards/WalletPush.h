#pragma once

#include "Network/Socket/Observers/MessageIntake.h"

namespace rewards {

//! Takes the wallets that the server pushes while `page` is shown, each whole in place of the one at hand,
//! and then calls `redraw`.
void listenToWallet(host::SceneComponent* page, std::function<void()> redraw);

} // namespace rewards
