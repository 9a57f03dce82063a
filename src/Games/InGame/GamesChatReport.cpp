/*
 * Remembers which message the menu was opened on, where a set m_messageId means open, and sends
 * the report apart from the menu, with a toast for the outcome.
 */
#include "Games/InGame/GamesChatReport.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Network/Api/WebApiClient/SocialFeaturesApi.h"
#include "UI/Popups/PopupManager.h"

void GamesChatReport::ShowPanel(qint64 messageId, qint64 conversationId, QPointF position) {
    m_messageId = messageId;
    m_conversationId = conversationId;
    m_position = position;
    emit changed();
}

void GamesChatReport::Hide() {
    m_messageId.reset();
    emit changed();
}

void GamesChatReport::ReportSelectedMessage() {
    if (!m_messageId) return;
    // The ids are handed over as copies before Hide clears the message. As report is static, it
    // can finish after this widget has gone.
    host::detach(report(m_conversationId, *m_messageId), QStringLiteral("report of a message"));
    Hide();
}

QCoro::Task<> GamesChatReport::report(qint64 conversationId, qint64 messageId) {
    SocialFeaturesApi api(VelkManager::Instance());
    const bool isReported = co_await api.ReportMessage(conversationId, messageId);
    if (isReported)
        PopupManager::Instance()->ShowSuccessToast(QStringLiteral("گزارش شما ثبت شد."), 2);
    else
        PopupManager::Instance()->ShowErrorToast(QStringLiteral("ثبت گزارش ناموفق بود."), 3);
}
