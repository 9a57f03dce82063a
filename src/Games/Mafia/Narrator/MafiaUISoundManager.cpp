#include "Games/Mafia/Narrator/MafiaUISoundManager.h"

#include "Games/Mafia/MafiaUIGameManager.h"

void MafiaUISoundManager::PlaySound(const QStringList& clips, std::function<void()> callback) {
    QStringList words = clips;
    words.removeAll(QString());
    if (words.isEmpty()) {
        if (callback) callback();
        return;
    }
    set(m_caption, words.join(u' '));
    MafiaUIGameManager::head->PlaySound(TableSounds::clip(QStringLiteral("games/Announcement")), 0);
    startRoutine(announce(++m_announcements, std::move(callback)));
}

host::Routine MafiaUISoundManager::announce(int number, std::function<void()> callback) {
    co_await host::seconds(AnnouncementTime);
    if (number == m_announcements) set(m_caption, QString());
    if (callback) callback();
}
