/*
 * Drives the panels for a new user's name and picture, for the user name and for the picture
 * gallery. The first two send an edited clone of the signed-in user's record through UpdateUser(),
 * with m_busy keeping out a second save or a close meanwhile. The third saves nothing itself: it
 * waits for the gallery controller's OnEquipped signal. All three report their steps to analytics
 * and hand control back to the waiting side through done().
 */
#include "OnboardingPanels.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "ProfilePicturesController.h"
#include "UI/Popups/PopupManager.h"

#include <QRegularExpression>

static const std::shared_ptr<User>& newcomer() { return VelkManager::Instance()->userData->user; }

//! Runs a panel's callback, which may replace itself.
static void done(const std::function<void()>& callback) {
    // The copy keeps the callable and its captures alive until the call returns, even if the
    // member is given a new one meanwhile. An unset callback is skipped.
    if (const auto kept = callback) kept();
}

// First profile

static std::shared_ptr<User> wearer(const QString& picture) {
    auto user = std::make_shared<User>();
    user->Id = 1;
    user->Avatar = picture;
    return user;
}

QVariantList UserProfileFirstUpdatePanel::faces() const {
    QVariantList list;
    for (const QString& picture : pictures)
        list.append(QVariant::fromValue(wearer(picture)));
    return list;
}

std::shared_ptr<User> UserProfileFirstUpdatePanel::preview() const {
    // Until a face is chosen this is the real record, which may be null.
    return chosen < 0 ? newcomer() : wearer(pictures[chosen]);
}

void UserProfileFirstUpdatePanel::AvatarButtonSelect(int selectionIndex) {
    if (selectionIndex < 0 || selectionIndex >= pictures.size()) return;
    chosen = selectionIndex;
    emit changed();
}

void UserProfileFirstUpdatePanel::SetButtonClick() {
    if (m_busy || !newcomer()) return;
    // Set before the coroutine starts, so a second press returns above.
    m_busy = true;
    emit changed();
    host::detach(save(), QStringLiteral("first profile"));
}

QCoro::Task<> UserProfileFirstUpdatePanel::save() {
    // The edits go into a clone, not into the record that the rest of the app shares.
    const auto edited = newcomer()->Clone();
    if (!name.trimmed().isEmpty()) edited->Name = name;
    if (chosen >= 0) {
        edited->Avatar = pictures[chosen];
        // Relies on the order of pictures: indexes 0 and 2 give 1, indexes 1 and 3 give 2. Without
        // a choice the gender stays as it was.
        edited->Gender = quint8(chosen % 2 ? 2 : 1);
    }
    const bool isSaved = co_await whileAlive(this, VelkManager::Instance()->userApi->UpdateUser(edited));
    m_busy = false;
    emit changed();
    AnalyticsManager::LogEvent(QStringLiteral("UserProfileUpdateUsername:SetButtonClick"));
    AnalyticsManager::LogEvent(QStringLiteral("UserProfileUpdateUsername:End"));
    // The panel stays open and the callback is not called; m_busy is already false, so the user
    // can press again.
    if (!isSaved) {
        PopupManager::Instance()->ShowErrorToast(QStringLiteral("ذخیره نشد. دوباره امتحان کن"));
        co_return;
    }
    done(ButtonClickCallback);
    object()->setActive(false);
}

void UserProfileFirstUpdatePanel::CloseButtonClick() {
    if (m_busy) return; // the save goes on to the next step by itself
    AnalyticsManager::LogEvent(QStringLiteral("UserProfilePicChoice:CloseButton"));
    AnalyticsManager::LogEvent(QStringLiteral("UserProfilePicChoice:End"));
    done(ButtonClickCallback);
    object()->setActive(false);
}

// User name

static void tellName(const char* event) {
    AnalyticsManager::LogEvent(QStringLiteral("UserProfileUpdateUsername:") + QLatin1String(event));
}

void UserProfileUpdateUsernamePanel::onShown() {
    // Each showing starts from the stored name and drops text and errors left from the last one.
    m_username = newcomer() ? newcomer()->Username : QString();
    m_error.clear();
    emit changed();
    tellName("Start");
}

void UserProfileUpdateUsernamePanel::UsernameInputFieldChanged(const QString& value) {
    static const QRegularExpression others(QStringLiteral("[^A-Za-z0-9]"));
    m_username = value;
    // Typing "ali_99 x" leaves "ali99x".
    m_username.remove(others);
    emit changed(); // also when nothing is left of what was typed: the field has to lose it
}

void UserProfileUpdateUsernamePanel::SetButtonClick() {
    if (m_busy || !newcomer()) return;
    m_busy = true;
    emit changed();
    host::detach(save(), QStringLiteral("user name"));
}

// Unlike the first-profile panel, this one calls the callback after a failure too. The page itself
// then stays active with m_error set and m_busy cleared, so another name can be tried while it is
// in view.
QCoro::Task<> UserProfileUpdateUsernamePanel::save() {
    const auto edited = newcomer()->Clone();
    edited->Username = m_username;
    tellName("SetButtonClick");
    const bool isSaved = co_await whileAlive(this, VelkManager::Instance()->userApi->UpdateUser(edited));
    m_busy = false;
    m_error = isSaved ? QString() : QStringLiteral("این نام ثبت نشد. شاید گرفته شده باشد");
    emit changed();
    tellName(isSaved ? "Done" : "Fail");
    if (isSaved)
        object()->setActive(false);
    else
        PopupManager::Instance()->ShowErrorToast(m_error); // what comes next may hide this page
    // Whoever waits goes on with the old name
    done(setButtonClickCallback);
}

void UserProfileUpdateUsernamePanel::CancelButtonClick() {
    if (m_busy) return; // the save goes on to the next step by itself
    tellName("CancelButton");
    tellName("End");
    done(setButtonClickCallback);
    object()->setActive(false);
}

// Picture

static void tellPicture(const char* event) {
    AnalyticsManager::LogEvent(QStringLiteral("UserProfilePicChoice:") + QLatin1String(event));
}

void UserProfilePicChoicePanel::onCreated() {
    controller = object()->componentInChildren<ProfilePicturesController>(true);
    if (!controller) VelkLog::Error("[UserProfilePicChoicePanel] Assign ProfilePicturesController.");
}

ProfilePicturesListView* UserProfilePicChoicePanel::gallery() const {
    return object()->componentInChildren<ProfilePicturesListView>(true);
}

void UserProfilePicChoicePanel::onShown() {
    // Connected on show and disconnected on hide; a connection left over would run
    // HandleEquipped() twice after the next show.
    if (controller)
        connect(controller, &ProfilePicturesController::OnEquipped, this,
                &UserProfilePicChoicePanel::HandleEquipped);
    tellPicture("Start");
}

void UserProfilePicChoicePanel::onHidden() {
    if (controller) controller->disconnect(this);
}

// Also runs when the user picks the picture already worn, as the controller then emits OnEquipped
// without a request.
void UserProfilePicChoicePanel::HandleEquipped() {
    tellPicture("AvatarButtonSelect");
    tellPicture("End");
    PopupManager::Instance()->ShowNotification({}, QStringLiteral("عکس با موفقیت بروز شد !"), 4);
    done(avatarButtonSelectClickCallback);
    object()->setActive(false);
}

void UserProfilePicChoicePanel::CloseButtonClick() {
    tellPicture("CloseButton");
    tellPicture("End");
    done(avatarButtonSelectClickCallback);
    object()->setActive(false);
}
