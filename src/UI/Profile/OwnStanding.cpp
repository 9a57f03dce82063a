/*
 * Keeps the signed-in user's wallet, level and game results in the shared user data up to date.
 * Wallets come in by server push and results by request; in both cases a null list leaves the data
 * as it was.
 */
#include "UI/Profile/OwnStanding.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Serializer.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "Network/Socket/Observers/MessageIntake.h"

static constexpr int LevelUnit = 5;

void standing::takeWallet(UserData& data, const List<UserMainUnit>& wallet) {
    if (wallet.isNull()) return;
    data.userMainUnit = wallet;
    if (!data.user) return;
    // A row with IdMainUnit 5 and Amount 12 sets UserLevel to 12.
    for (const UserMainUnit& row : wallet)
        if (row.IdMainUnit == LevelUnit) data.user->UserLevel = row.Amount;
}

void standing::listenToWallet(host::SceneComponent* page, std::function<void()> redraw) {
    const auto take = [redraw = std::move(redraw)](const ObjectForSend& message) {
        const auto wallet = Serializer::Deserialize<List<UserMainUnit>>(message.objectData[0]);
        takeWallet(*VelkManager::Instance()->userData, wallet);
        redraw();
    };
    // The filter lets through messages with at least one entry, which take relies on when it reads
    // objectData[0].
    Network::MessageIntake::addTo(page, take, [](const ObjectForSend& message) {
        return message.code() == ObjectForSend::TodoEnum::GetUserGameStatistics &&
               !message.objectData.isEmpty();
    });
}

QCoro::Task<> standing::refreshResults() {
    const VelkManager* root = VelkManager::Instance();
    const std::shared_ptr<UserData> data = root->userData;
    // Another user may be signed in when the answer comes; the results are then dropped.
    const int id = ownUserId();
    const List<UserGameLevel> levels = co_await root->userApi->GetCurrentUserGameLevels();
    if (!levels.isNull() && data->user && data->user->Id == id) data->user->UserGameLevel = levels;
}

QString standing::levelIn(const UserGameLevel& game) {
    return game.GameLevel ? QString::number(int(UserGameLevel::GetScore(game))) : QString();
}
