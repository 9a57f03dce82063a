#include "Lobby/Rooms/QuickMatch/QuickMatchPresentItem.h"

void QuickMatchPresentItem::UpdatePresentUi(const std::shared_ptr<Present>& present) {
    // Each message brings all presents anew: portraits are bound again only when somebody else sits there
    const bool isSame = present ? present->user && m_shownUserId == present->user->Id : !m_present;
    m_present = present;
    m_shownUserId = user() ? user()->Id : 0;
    if (!isSame) emit changed();
}

QString QuickMatchPresentItem::name() const { return user() ? user()->Name : QStringLiteral("?!"); }

void QuickMatchPresentItem::setAvatar(QQuickItem* avatar) {
    if (m_avatar == avatar) return;
    m_avatar = avatar;
    emit avatarChanged();
}
