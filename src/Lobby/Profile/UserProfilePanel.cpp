#include "UserProfilePanel.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Core/Records/Helper.h"
#include "Core/Records/Utility.h"
#include "Domain/Chat/DirectMessage.h"
#include "Host/Tasks/Detach.h"
#include "UI/Panels/UiManager.h"
#include "UI/Popups/PopupManager.h"
#include "UI/Profile/OwnStanding.h"

#include <algorithm>
#include <cmath>

static constexpr int TicketUnit = 3, LevelUnit = 5;

void UserProfilePanel::onShown() {
    AnalyticsManager::LogEvent(QStringLiteral("UserProfilePanel:Start"));
    setMenuOpen(false);
    if (const auto& user = VelkManager::Instance()->userData->user) SetData(user);
}

void UserProfilePanel::SetData(const std::shared_ptr<User>& tempUser) {
    const UserData& data = *VelkManager::Instance()->userData;
    m_user = tempUser;
    m_isOwn = data.user && tempUser->Id == data.user->Id;
    // A half goes to the even number
    const double days = (Utility::GetUtcNow() - tempUser->RegisterDateTime).totalSeconds() / 86400;
    m_age = QString::number(qint64(std::nearbyint(days))) + u'd';
    const auto amount = [&data](int id) {
        for (const UserMainUnit& unit : data.userMainUnit)
            if (unit.IdMainUnit == id) return QString::number(unit.Amount.value_or(0));
        return QString();
    };
    m_level = amount(LevelUnit);
    if (m_level.isEmpty()) m_level = QStringLiteral("0");
    m_tickets = m_isOwn ? amount(TicketUnit) : QString();
    PreparingCreateUserProfileGameItem();
    emit bound();
}

void UserProfilePanel::PreparingCreateUserProfileGameItem() {
    const UserData& data = *VelkManager::Instance()->userData;
    QList<UserGameLevel> levels =
        data.user ? QList<UserGameLevel>(data.user->UserGameLevel) : QList<UserGameLevel>();
    m_played = 0;
    UserGameLevel all;
    all.GameLevel = 0;
    for (const UserGameLevel& level : std::as_const(levels)) {
        m_played += level.Played.value_or(0);
        *all.GameLevel += level.GameLevel.value_or(0);
    }
    // The level is what the experience in all games amounts to, the first one being 1. When it says something
    // else, the results are not those that it was reached with.
    const double score = UserGameLevel::GetScore(all);
    const bool isKnown = m_isOwn && m_level.toInt() == 1 + int(score);
    m_progress = isKnown ? UserGameLevel::GetProgressValue(score) : -1;
    levels.removeIf([](const UserGameLevel& level) { return level.GameLevel == 0; });
    // Those without a value come last
    std::stable_sort(levels.begin(), levels.end(), [](const UserGameLevel& a, const UserGameLevel& b) {
        return a.GameLevel > b.GameLevel;
    });
    m_games.clear();
    for (const UserGameLevel& level : std::as_const(levels)) {
        const auto game = std::ranges::find_if(
            data.ServerGames, [&](const auto& each) { return each && each->Id == level.GameId; });
        if (game == data.ServerGames.end()) continue; // has neither name nor picture
        m_games.append(
            QVariantMap{{"level", standing::levelIn(level)},
                        {"progress", UserGameLevel::GetProgressValue(UserGameLevel::GetScore(level))},
                        {"wins", level.Winner ? QString::number(*level.Winner) : QString()},
                        {"name", Helper::GetFarsiGameName((*game)->Id)},
                        {"icon", (*game)->Icon}});
    }
}

void UserProfilePanel::setMenuOpen(bool open) {
    if (open == m_menuOpen) return;
    m_menuOpen = open;
    emit menuChanged();
}

void UserProfilePanel::BackButtonClick() {
    AnalyticsManager::LogEvent(QStringLiteral("UserProfilePanel:End"));
    uiManager->ShowPanel(PanelType::PanelMainMenu20);
}

bool UserProfilePanel::TryHandleHardwareBack() {
    if (!isShown()) return false;
    if (m_menuOpen)
        setMenuOpen(false);
    else
        BackButtonClick();
    return true;
}

void UserProfilePanel::MenuItemEditProfileButtonClick() {
    setMenuOpen(false);
    uiManager->ShowPanel(PanelType::PanelUserProfileEdit201);
}

void UserProfilePanel::ShowGames() {
    constexpr int games = 2;
    BackButtonClick();
    QMetaObject::invokeMethod(uiManager->mainMenu(), "selectTab", Q_ARG(int, games));
}

void UserProfilePanel::AgePlayTimeClick() {
    PopupManager::Instance()->ShowToast(QStringLiteral("سن اکانت شما"), 1);
}

void UserProfilePanel::PlayTimeClick() {
    PopupManager::Instance()->ShowToast(QStringLiteral("میزان زمان بازی کردن شما"), 1);
}

void UserProfilePanel::SendMessageButtonClick() {
    if (m_user) host::detach(openDirectMessage(m_user->Id), QStringLiteral("message to a user"));
}
