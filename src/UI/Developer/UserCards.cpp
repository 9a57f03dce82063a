/*
 * Turns single facts of a User into the short texts and colours that cards display. Each setter
 * stores its result and emits changed, so bindings follow; later edits to the User aren't seen
 * until the setter is called again.
 */
#include "UI/Developer/UserCards.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Utility.h"
#include "UI/Panels/UiManager.h"

void UserStatus::SetStatus(const User& user) {
    // Unknown flags count as false, and blocked wins over online.
    const bool blocked = user.IsBlocked.value_or(false), online = user.IsOnline.value_or(false);
    m_color = blocked ? QColor(0, 0, 255) : online ? QColor(0, 255, 0) : QColor(0, 0, 0);
    show(blocked ? "Blocked" : online ? "Online" : "Offline");
}

void UserLevel::GetLevel(const User* user) {
    // No user gives "0", while a user whose level is unknown gives an empty text.
    if (!user)
        show("0");
    else
        show(user->UserLevel ? QString::number(*user->UserLevel) : QString());
}

UserAge::UserAge(QObject* parent) : UserCard(parent) {
    const VelkManager* root = VelkManager::Instance();
    if (root && root->userData && root->userData->user) SetAge(root->userData->user->RegisterDateTime);
}

void UserAge::SetAge(std::optional<DateTime> registered) {
    show(registered ? QString::number((Utility::GetUtcNow() - *registered).days()) : "-");
}

void UserAchiveMent::SetStatusAchivement(const User& user, UiManager* uiManager) {
    m_uiManager = uiManager;
    m_active = !user.achivements.isEmpty();
    emit changed();
}

void UserAchiveMent::click() {
    // The manager is held weakly: once it is destroyed the cast yields null and the click does
    // nothing.
    if (auto* panels = qobject_cast<UiManager*>(m_uiManager)) panels->ShowPanel(PanelType::Achivement);
}
