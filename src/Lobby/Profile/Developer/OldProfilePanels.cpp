/*
 * Shows a profile in its older form and edits one's own. The view takes what to show from
 * uiManager at each showing, so typeShowProfile, and for somebody else user and friend_, must be
 * set before. Game rows belong to one's own profile and arrive later from a coroutine. The editor
 * copies the signed-in record into its fields and Save writes them back, except phone and e-mail,
 * which are copied again after an AddressPanel has bound one.
 */
#include "Lobby/Profile/Developer/OldProfilePanels.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkLocalization.h"
#include "Core/App/VelkManager.h"
#include "Core/Records/Utility.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Profile/ContactPanels.h"
#include "Lobby/Profile/Developer/Calender.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "UI/Developer/Bars/SideMenus.h"
#include "UI/Developer/Widgets/PermissionAndroid.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Panels/UiManager.h"

#include <algorithm>

static QString translated(const QString& key) { return VelkLocalization::Translate("StingTabel", key); }

// View

void PanelViewProfile::onShown() {
    // Rows of an earlier showing must not stay under another user; only loadGames fills them
    // again.
    m_games.clear();
    if (m_sideMenu) m_sideMenu->setActive(false);
    m_isOwn = uiManager->typeShowProfile == UiManager::TypeShowProfileEnum::ViewProfile_User;
    if (m_isOwn)
        showOwn();
    else
        showOther();
    if (m_user) {
        m_card.SetUserData(m_user);
        m_achievements.SetStatusAchivement(*m_user, uiManager);
    }
    emit changed();
}

void PanelViewProfile::setSideMenu(host::SceneObject* menu) {
    m_sideMenu = menu;
    uiManager->sideProfileUser = menu;
    if (auto* side = menu ? menu->component<SideBase>() : nullptr) side->InitSidePanel(uiManager);
}

void PanelViewProfile::showOwn() {
    m_user = VelkManager::Instance()->userData->user;
    m_isMuted = m_isFavourite = false;
    if (m_user && m_user->typeUser == TypeUser::LoginedUser)
        host::detach(loadGames(), QStringLiteral("games of a profile"));
}

void PanelViewProfile::showOther() {
    m_user = uiManager->user;
    const std::optional<Friend>& relation = uiManager->friend_;
    if (m_request && relation)
        m_request->SetRelation(relation);
    else if (m_request)
        m_request->SetStranger();
    m_isMuted = relation && relation->Mute == true;
    m_isFavourite = relation && relation->Favorite == true;
}

QCoro::Task<> PanelViewProfile::loadGames() {
    static constexpr int Modes[] = {32, 2};
    const VelkManager* root = VelkManager::Instance();
    // Keeps the record alive across the wait, and tells afterwards whether the page has moved on
    // to another one.
    const auto user = m_user;
    const auto levels = co_await whileAlive(this, Game::GetUserGameLevels(*root->userApi, *user));
    // A refresh may have replaced the record
    if (const auto& now = root->userData->user; now && now->Id == user->Id && !levels.isNull())
        now->UserGameLevel = levels;
    // The levels are stored even if the page has closed. Rows are built only while it is shown
    // with the same record, so a late answer cannot fill somebody else's profile.
    if (!isShown() || m_user != user) co_return;
    std::vector<std::shared_ptr<Game>> games;
    // A game without a mode counts as 0, which is not in Modes, so it is left out.
    for (const auto& game : root->userData->ServerGames)
        if (game && std::ranges::count(Modes, int(game->GameMode.value_or(0))) && game->State != 0)
            games.push_back(game);
    // Games without a priority come first, as absent values are the least
    std::ranges::stable_sort(games, {}, &Game::Priority);
    m_games.clear();
    for (const auto& game : games)
        m_games.append(ScoreInfo(*game));
    emit changed();
}

QVariantMap PanelViewProfile::ScoreInfo(const Game& game) const {
    // A game named "Ludo" is looked up as "LudoGameName".
    return {{"name", translated(game.Name + "GameName")},
            {"icon", game.Icon},
            {"won", translated("ScoreInfo_Winner") + " : 0"},
            {"played", translated("ScoreInfo_CountPlayed") + " : 0"},
            {"level", "0"}};
}

// Editor

void PanelEditProfile::onCreated() {
    GenderList = {translated("Female"), translated("Men")};
    // The "-" takes option 0, so an option's index is the day or month itself: 1 is January.
    days = months = {"-"};
    for (int i = 1; i <= 31; ++i)
        days.append(QString::number(i));
    months += Calender::MounthNameEnglish;
    emit changed();
}

void PanelEditProfile::onShown() {
    m_user = VelkManager::Instance()->userData->user;
    if (!m_user) return;
    m_card.SetUserData(m_user);
    username = m_user->Username;
    name = m_user->Name;
    description = m_user->Description;
    // The record's 2 is option 0 and its 1 is option 1, in the order of GenderList; Save reverses
    // this. Other values give -1, which Save does not write.
    gender = m_user->Gender == 2 ? 0 : m_user->Gender == 1 ? 1 : -1;
    const QDate birth = m_user->BirthDate ? m_user->BirthDate->date() : QDate();
    year = birth.isValid() ? QString::number(birth.year()) : QString();
    month = birth.isValid() ? birth.month() : 0;
    day = birth.isValid() ? birth.day() : 0;
    // Comes last because it emits changed for the fields set above too.
    showAddresses();
}

void PanelEditProfile::Save() {
    m_user = VelkManager::Instance()->userData->user; // a refresh may have replaced the record
    if (!m_user) return;
    AnalyticsManager::LogEvent(QStringLiteral("SocialNetwork:PanelEditProfileUser:BtnUpdateUser"));
    m_user->Username = username;
    m_user->Name = name;
    m_user->Description = description;
    if (gender >= 0) m_user->Gender = quint8(gender == 0 ? 2 : 1);
    // Text that is no number becomes year 0, which QDate rejects, as it does 30 February. The
    // stored birth date then stays, as it does with "-" chosen for day or month.
    const QDate birth(Utility::ChangeNumberFormatToEnglish(year).toInt(), month, day);
    if (month > 0 && day > 0 && birth.isValid())
        m_user->BirthDate = DateTime(birth.year(), birth.month(), birth.day());
}

void PanelEditProfile::OpenCamera() {
    const PermissionAndroid permission;
    if (permission.CheckCameraPermission())
        uiManager->ShowPanel(PanelType::Panel_GetCameraImage);
    else
        permission.GetCameraPermission();
}

void PanelEditProfile::Verify(int panel) {
    if (!neighbours::showOnTop(PanelType(panel))) return;
    // The callback may outlive this editor, so it holds a Ref and checks it. It copies just the
    // two addresses, so names typed but not yet saved survive.
    if (auto* contact = uiManager->panel<AddressPanel>(PanelType(panel)))
        contact->VerifyOtpButtonCallBack = [self = host::Ref<PanelEditProfile>(this)] {
            if (self) self->showAddresses();
        };
}

void PanelEditProfile::showAddresses() {
    const User& user = *VelkManager::Instance()->userData->user;
    phone = user.PhoneNumber;
    email = user.Email;
    emit changed();
}
