/*
 * Replaces the user's wallet with each one that arrives and redraws the page. isWallet picks the
 * messages, and take decodes them.
 */
#include "Lobby/Rewards/WalletPush.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Serializer.h"

using Network::MessageIntake;

static constexpr auto WalletCode = ObjectForSend::TodoEnum::GetUserGameStatistics;

static bool isWallet(const ObjectForSend& message) {
    return message.todo == int(WalletCode) && !message.objectData.isEmpty();
}

void rewards::listenToWallet(host::SceneComponent* page, std::function<void()> redraw) {
    const auto take = [redraw = std::move(redraw)](const ObjectForSend& message) {
        if (message.objectData.isEmpty()) return;
        const auto wallet = Serializer::Deserialize<List<UserMainUnit>>(message.objectData[0]);
        // A payload that can't be read leaves the old wallet in place, with no redraw. The new one
        // is stored before redraw, which may read it.
        if (wallet.isNull()) return;
        VelkManager::Instance()->userData->userMainUnit = wallet;
        redraw();
    };
    MessageIntake::addTo(page, take, isWallet);
}
