/*
 * Gathers server time, user id and room id at a fixed interval, signals when one of the texts
 * differs, and copies the same texts to the clipboard.
 */
#include "DevTools/Aids/GameInformationForDebug.h"

#include "Core/App/VelkManager.h"
#include "Core/Device/AppDevice.h"
#include "Core/Records/Utility.h"
#include "Host/Frame/FrameLoop.h"
#include "Storage/GamesManager.h"
#include "UI/Popups/PopupManager.h"

void GameInformationForDebug::onFrame() {
    m_timer += host::FrameLoop::instance()->clock().unscaledDeltaTime();
    if (m_timer < UpdateInterval) return;
    // Subtracting keeps the surplus: a timer at 0.5 leaves 0.2, so the next update is due after
    // another 0.1 s and the average rate holds.
    m_timer -= UpdateInterval;
    update();
}

void GameInformationForDebug::update() {
    const VelkManager* root = VelkManager::Instance();
    const QString time = Utility::GetUtcNow().toQDateTime().toString("yyyy/MM/dd - HH:mm:ss");
    QString user, room;
    if (root && root->userData && root->userData->user) user = QString::number(root->userData->user->Id);
    const auto game = root && root->gamesManager ? root->gamesManager->ActiveGame : nullptr;
    if (game && game->room) room = QString::number(game->room->Id);
    // The time text counts whole seconds, so a call within the same second ends here unless user
    // or room changed.
    if (time == m_utcNow && user == m_userId && room == m_roomId) return;
    m_utcNow = time;
    m_userId = user;
    m_roomId = room;
    emit changed();
}

void GameInformationForDebug::copy() {
    const auto orNone = [](const QString& text) { return text.isEmpty() ? QString("N/A") : text; };
    appDevice().clipboard->setText("UtcNow: " + m_utcNow + " UserId: " + orNone(m_userId) +
                                   " RoomId: " + orNone(m_roomId));
    PopupManager::Instance()->ShowNotification("", "اطلاعات بازی کپی شد", 1);
}
