/*
 * Binds a portrait to a user, loads their picture and answers taps. BindUser looks for a known
 * user or makes a bare one, and hands it to SetImageByUser, which starts load without waiting for
 * it. Each new binding raises m_binding, and load compares it after the wait, so a slow picture
 * can't replace that of somebody bound later.
 */
#include "UI/Profile/ProfileImage.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Logging/VelkLog.h"
#include "Network/Socket/Services/SocketService.h"
#include "Storage/FileManagerController.h"
#include "UI/Panels/UiManager.h"
#include "UI/Profile/MiniProfileCard.h"

#include <QPointer>

//! No portrait is shown larger than this many pixels; the server's pictures may be.
constexpr int mostProfilePixels = 512;

static bool isServerBot(int userId) {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->userData) return false;
    const auto& bots = root->userData->serverBot;
    return std::any_of(bots.begin(), bots.end(),
                       [userId](const Bot& bot) { return bot.UserId == userId && bot.BotType == 1; });
}

void ProfileImage::SetImageByUser(std::shared_ptr<User> tempUser) {
    m_user = std::move(tempUser);
    ++m_binding;
    const int id = m_user ? m_user->Id : 0;
    m_isBot = id != 0 && isServerBot(id);
    // Bound again, the same user keeps the picture in place until the new one has come.
    if (id == 0 || id != m_shownId) setPicture({});
    m_shownId = id;
    if (id != 0 && !m_user->Avatar.isEmpty()) host::detach(load(m_user->Avatar), "portrait");
    emit userChanged();
}

QCoro::Task<> ProfileImage::load(QString path) {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->fileManagerController) co_return;
    const auto files = root->fileManagerController->fileManager;
    if (!files) co_return;
    // The portrait may be deleted during the wait, so self is checked before any member is
    // touched.
    const QPointer<ProfileImage> self(this);
    const int binding = m_binding;
    QImage picture = co_await files->images.Load(path);
    if (!self || binding != m_binding) co_return;
    if (picture.isNull()) {
        // A picture that couldn't be had is asked for again at the next connection, unless there
        // has been a new binding by then.
        Network::onNextConnection(this, [this, path, binding] {
            if (binding == m_binding) host::detach(load(path), "portrait");
        });
        co_return;
    }
    // The shorter side counts: 2000 x 1000 becomes 1024 x 512, while 2000 x 400 stays as it is.
    if (std::min(picture.width(), picture.height()) > mostProfilePixels)
        picture = picture.scaled(mostProfilePixels, mostProfilePixels, Qt::KeepAspectRatioByExpanding,
                                 Qt::SmoothTransformation);
    setPicture(picture);
}

void ProfileImage::SetImageBySprite(const QImage& sprite) {
    ++m_binding;
    // Forgets whose face it was, so that the next user bound starts from the default face.
    m_shownId = 0;
    setPicture(sprite);
}

void ProfileImage::BindUser(int userId, const QString& avatarUrl) {
    if (avatarUrl.isEmpty())
        if (auto known = FindUserForChat(userId)) return SetImageByUser(known);
    auto stranger = std::make_shared<User>();
    stranger->Id = userId;
    stranger->Avatar = avatarUrl;
    SetImageByUser(stranger);
}

std::shared_ptr<User> ProfileImage::FindUserForChat(int userId) {
    const VelkManager* root = VelkManager::Instance();
    if (userId == 0 || !root) return nullptr;
    if (root->userData && root->userData->user && root->userData->user->Id == userId)
        return root->userData->user;
    const auto& games = root->gamesManager;
    if (!games) return nullptr;
    // The room of the active game goes before ActiveRoom.
    const auto room =
        games->ActiveGame && games->ActiveGame->room ? games->ActiveGame->room : games->ActiveRoom;
    if (!room) return nullptr;
    // An entry can match by its UserId and still have no user; the null then makes BindUser fall
    // back to a bare one.
    for (const auto& present : room->Presents)
        if (present && (present->UserId == userId || (present->user && present->user->Id == userId)))
            return present->user;
    return nullptr;
}

void ProfileImage::profileImageButtonClick() {
    const VelkManager* root = VelkManager::Instance();
    if (!m_user || m_isBot || !root) return;
    if (m_user->Id == ownUserId()) return;
    // For None and ShowFullPageProfile a tap does nothing here.
    if (buttonAction != ShowMiniProfile && buttonAction != ShowMiniProfileWithGame) return;
    auto* card = host::Scenes::instance()->find<MiniProfileCard>(true);
    if (!card) return;
    const bool withGame = buttonAction == ShowMiniProfileWithGame && root->gamesManager;
    card->ShowPanel();
    host::detach(card->SetData(m_user, withGame ? root->gamesManager->ActiveGame : nullptr), "mini profile");
}

void ProfileImage::ShowProfile() {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->uiManager) {
        VelkLog::Error("UiManager Is Null.Please Fill This", this);
        return;
    }
    AnalyticsManager::LogEvent("SocialNetwork:ProfileUser:BtnShowProfile");
    const PanelBase* active = root->uiManager->ActivePanel;
    // Also holds when no panel is active.
    if (!active || active->typePanel != PanelType::PanelEditProfile)
        AnalyticsManager::LogEvent("ClickOnProfile");
}
