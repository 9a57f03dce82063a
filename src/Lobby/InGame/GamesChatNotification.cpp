#include "Lobby/InGame/GamesChatNotification.h"

#include "Domain/Chat/StickerMessageRules.h"
#include "Games/Kit/Table.h"
#include "Host/Frame/FrameLoop.h"

static double now() { return host::FrameLoop::instance()->clock().unscaledTime() * 1000; }

QString GamesChatNotification::Compose(const QString& name, const QString& preview) {
    const QString text = name.left(4) + QStringLiteral(" : ") + preview;
    return text.size() > 34 ? text.left(27) + QStringLiteral("...") : text;
}

void GamesChatNotification::CreateNotif(const Message& message) {
    const auto own = Table::ownUser();
    if (!object()->isActive() || (own && own->Id == message.SenderId)) return;
    const auto present = Table::presentOf(Table::room().get(), message.SenderId);
    if (!present || !present->user) return;
    Notifs.append({.id = ++m_lastId,
                   .user = present->user,
                   .body = Compose(present->user->Name, StickerMessageRules::Preview(
                                                            message.TypeId, message.Sticker, message.Body)),
                   .endsAt = now() + LifeTime});
    if (Notifs.size() > 2) Notifs.removeFirst();
    emit changed();
}

void GamesChatNotification::onFixedStep() {
    if (Notifs.isEmpty() || now() < Notifs.first().endsAt) return;
    Notifs.removeFirst();
    emit changed();
}

QVariantList GamesChatNotification::notices() const {
    QVariantList all;
    for (const Notif& notif : Notifs)
        all.append(QVariantMap{{"id", notif.id},
                               {"user", QVariant::fromValue(notif.user)},
                               {"name", notif.user->Name},
                               {"body", notif.body}});
    return all;
}
