/*
 * Turns a message from somebody else in the room into a short notice and keeps the list of notices
 * down to two, the older one marked.
 */
#include "Games/InGame/GamesChatNotification.h"

#include "Domain/Stickers/StickerMessageRules.h"
#include "Games/Kit/Table.h"
#include "Host/Layout/TextTools.h"

QString GamesChatNotification::Compose(const QString& name, const QString& preview) {
    const QString text = host::cutText(name, 4) + QStringLiteral(" : ") + preview;
    // A line of 34 characters stays whole; one of 35 is cut to 27 and gets the dots.
    return text.size() > 34 ? host::cutText(text, 27) + QStringLiteral("...") : text;
}

void GamesChatNotification::CreateNotif(const Message& message) {
    const auto own = Table::ownUser();
    if (!object()->isActive() || (own && own->Id == message.SenderId)) return;
    const auto present = Table::presentOf(Table::room().get(), message.SenderId);
    if (!present || !present->user) return;
    const host::SceneObject* made = host::SceneObject::instantiate(*m_notice, m_container);
    auto* notice = made ? made->component<ChatInAllGames>() : nullptr;
    if (!notice) return;
    notice->Show(present->user,
                 Compose(present->user->Name,
                         StickerMessageRules::Preview(message.TypeId, message.Sticker, message.Body)));

    // Notices that have faded away leave empty references. They go first, so that the count is
    // right and front() can be used.
    std::erase_if(Notifs, [](const auto& notif) { return !notif; });
    Notifs.emplace_back(notice);
    // A third notice removes the oldest at once, without its fade.
    if (Notifs.size() > 2) {
        Notifs.front()->object()->remove();
        Notifs.erase(Notifs.begin());
    }
    if (Notifs.size() == 2) Notifs.front()->setOlder();
}
