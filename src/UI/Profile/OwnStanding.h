#pragma once

#include "Core/Records/UserData.h"

#include <QCoro/QCoroTask>

#include <functional>

namespace host {
class SceneComponent;
}

//! How the signed-in user stands. All pages take it from the user data.
namespace standing {

//! Takes over a wallet, and the level that is in it.
void takeWallet(UserData& data, const List<UserMainUnit>& wallet);

//! Takes over the wallets that the server pushes while `page` is shown, and then calls `redraw`.
void listenToWallet(host::SceneComponent* page, std::function<void()> redraw);

//! Reads the results of all games anew. Those that can't be read stay as they were.
QCoro::Task<> refreshResults();

//! The level that a game's experience amounts to; empty when there is none.
QString levelIn(const UserGameLevel& game);

} // namespace standing
