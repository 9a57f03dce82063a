#include "UI/Profile/OwnStanding.h"

#include "Core/App/VelkManager.h"
#include "Network/Api/WebApiClient/UserApi.h"

static constexpr int LevelUnit = 5;

void standing::takeWallet(UserData& data, const List<UserMainUnit>& wallet) {
    if (wallet.isNull()) return;
    data.userMainUnit = wallet;
    if (!data.user) return;
    for (const UserMainUnit& row : wallet)
        if (row.IdMainUnit == LevelUnit) data.user->UserLevel = row.Amount;
}

QCoro::Task<> standing::refreshResults() {
    const VelkManager* root = VelkManager::Instance();
    const std::shared_ptr<UserData> data = root->userData;
    const int id = ownUserId();
    const List<UserGameLevel> levels = co_await root->userApi->GetCurrentUserGameLevels();
    if (!levels.isNull() && data->user && data->user->Id == id) data->user->UserGameLevel = levels;
}

QString standing::levelIn(const UserGameLevel& game) {
    return game.GameLevel ? QString::number(int(UserGameLevel::GetScore(game))) : QString();
}
