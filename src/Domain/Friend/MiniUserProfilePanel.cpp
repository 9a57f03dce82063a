#include "MiniUserProfilePanel.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Domain/Chat/DirectMessage.h"
#include "Host/Scene/Ref.h"
#include "Host/Tasks/Detach.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "UI/Pages/Wanted.h"
#include "UI/Popups/PopupManager.h"

using Velk::Model::Friend::RelationshipStatus;

static host::Ref<MiniUserProfilePanel> s_instance;

MiniUserProfilePanel* MiniUserProfilePanel::Instance() { return s_instance; }

void MiniUserProfilePanel::onCreated() {
    if (claimSingleton(s_instance, this)) object()->survivesSceneLoads = true;
}

void MiniUserProfilePanel::ShowPanel() {
    AnalyticsManager::LogEvent(QStringLiteral("UserMiniProfilePanel:Start"));
    m_isOpen = true;
    setMenuOpen(false);
    emit changed();
}

void MiniUserProfilePanel::HidePanel() {
    m_isOpen = false;
    setMenuOpen(false);
    emit changed();
}

void MiniUserProfilePanel::setMenuOpen(bool open) {
    m_isMenuOpen = open;
    emit changed();
}

bool MiniUserProfilePanel::TryHandleHardwareBack() {
    if (!m_isOpen) return false;
    if (m_isMenuOpen)
        setMenuOpen(false);
    else
        HidePanel();
    return true;
}

QCoro::Task<> MiniUserProfilePanel::SetData(std::shared_ptr<User> tempuser, std::shared_ptr<Game> game) {
    if (!tempuser) co_return;
    const int binding = ++m_binding;
    const bool isOther = !user || user->Id != tempuser->Id;
    user = tempuser;
    m_name = user->Name;
    m_username = user->Username;
    m_description = user->Description;
    m_level = QString::number(user->UserLevel.value_or(0));
    if (isOther) {
        // Nothing of the last user's may be touched while the new one's relationship is read
        m_relation = -1;
        currentPendingRequestId.reset();
        m_isMuted = false;
    }
    m_game.clear();
    emit bound();
    emit changed();

    if (FriendController* controller = friends()) {
        const bool isAnswer = co_await whileAlive(this, controller->LoadRelationshipAsync(user->Id));
        if (binding != m_binding) co_return;
        const auto& relationship = controller->CurrentRelationship;
        // After a failure it may still be that of somebody else
        if (relationship && (relationship->user ? relationship->user->userId == user->Id : isAnswer)) {
            if (relationship->user) {
                m_name = relationship->user->name;
                m_username = relationship->user->username;
            }
            m_relation = int(relationship->status);
            currentPendingRequestId = relationship->pendingRequestId;
            m_isMuted = relationship->isMuted == true;
        }
        emit changed();
    }
    if (!game) co_return;
    const auto levels =
        co_await whileAlive(this, VelkManager::Instance()->userApi->GetUserGameLevels(user->Id));
    if (binding != m_binding) co_return;
    const auto text = [](const auto& value) { return value ? QString::number(*value) : QString(); };
    for (const UserGameLevel& level : levels)
        if (level.GameId == game->Id) {
            m_game = {{"icon", game->Icon},
                      {"level", text(level.GameLevel)},
                      {"rank", text(level.GameRank)},
                      {"played", text(level.Played)},
                      {"won", text(level.Winner)}};
            break;
        }
    emit changed();
}

// Actions

void MiniUserProfilePanel::act(FriendController::Done work, const char16_t* succeeded, bool changesRelation) {
    m_isBusy = true;
    emit changed();
    host::detach(finish(std::move(work), succeeded, changesRelation), QStringLiteral("another player"));
}

QCoro::Task<> MiniUserProfilePanel::finish(FriendController::Done work, const char16_t* succeeded,
                                           bool changesRelation) {
    const auto actedOn = user;
    const bool isDone = co_await whileAlive(this, std::move(work));
    m_isBusy = false;
    emit changed();
    if (isDone)
        PopupManager::Instance()->ShowSuccessToast(QString::fromUtf16(succeeded), 2);
    else
        PopupManager::Instance()->ShowErrorToast(QStringLiteral("انجام نشد. دوباره امتحان کن"));
    if (!changesRelation) co_return;
    // Somebody else who is shown by now is being read anyway
    if (user->Id == actedOn->Id) co_await whileAlive(this, SetData(user, nullptr));
    if (FriendController* controller = friends()) controller->NotifyRelationshipChanged();
}

void MiniUserProfilePanel::SendRequestButtonClick() {
    if (!m_isBusy && user && friends())
        act(friends()->SendRequestAsync(user->Id), u"درخواست دوستی ارسال شد.");
}

void MiniUserProfilePanel::AcceptRequestButtonClick() {
    if (!m_isBusy && currentPendingRequestId && friends())
        act(friends()->AcceptRequestAsync(*currentPendingRequestId), u"درخواست دوستی پذیرفته شد.");
}

void MiniUserProfilePanel::IgonreRequestButtonClick() {
    if (!m_isBusy && currentPendingRequestId && friends())
        act(friends()->RejectRequestAsync(*currentPendingRequestId, user->Id), u"درخواست دوستی رد شد.");
}

void MiniUserProfilePanel::DeleteRequestButtonClick() {
    if (!m_isBusy && currentPendingRequestId && friends())
        act(friends()->CancelRequestAsync(*currentPendingRequestId), u"درخواست دوستی لغو شد.");
}

void MiniUserProfilePanel::UnfriendUserButtonClick() {
    setMenuOpen(false);
    if (!user || !friends()) return;
    PopupManager::Instance()->ShowConfirm(
        QStringLiteral("حذف دوست"),
        QStringLiteral("آیا مطمئن هستید که میخواهید %1 را از لیست دوستان خود حذف کنید؟").arg(m_name),
        {this,
         [this, id = user->Id] {
             if (!m_isBusy && friends()) act(friends()->UnfriendAsync(id), u"از لیست دوستان حذف شد.");
         }},
        {}, QStringLiteral("بله، حذف شود"), QStringLiteral("انصراف"));
}

void MiniUserProfilePanel::BlockUserButtonClick() {
    setMenuOpen(false);
    if (!user || !friends()) return;
    PopupManager::Instance()->ShowConfirm(
        QStringLiteral("مسدود کردن"),
        QStringLiteral("آیا مطمئن هستید که میخواهید %1 را مسدود کنید؟").arg(m_name),
        {this,
         [this, id = user->Id] {
             if (!m_isBusy && friends()) act(friends()->BlockAsync(id), u"کاربر مسدود شد.");
         }},
        {}, QStringLiteral("بله، مسدود کن"), QStringLiteral("انصراف"));
}

void MiniUserProfilePanel::UnblockUserButtonClick() {
    setMenuOpen(false);
    if (!m_isBusy && user && friends()) act(friends()->UnblockAsync(user->Id), u"کاربر از مسدودیت خارج شد.");
}

void MiniUserProfilePanel::mute(bool value) {
    setMenuOpen(false);
    if (!m_isBusy && user && friends())
        act(friends()->SetMuteAsync(user->Id, value), value ? u"کاربر بیصدا شد." : u"صدا فعال شد.");
}

void MiniUserProfilePanel::ReportUserButtonClick() {
    setMenuOpen(false);
    if (!m_isBusy && user && friends())
        act(friends()->SubmitReportAsync(user->Id, 1, FriendController::ReportSourceType::Profile, {},
                                         QStringLiteral("گزارش از پروفایل")),
            u"گزارش شما ثبت شد.", false);
}

void MiniUserProfilePanel::SendMessageButtonClick() {
    if (user) host::detach(sendMessage(user->Id), QStringLiteral("message to a user"));
}

QCoro::Task<> MiniUserProfilePanel::sendMessage(int userId) {
    if (co_await whileAlive(this, openDirectMessage(userId)) && user->Id == userId) HidePanel();
}
