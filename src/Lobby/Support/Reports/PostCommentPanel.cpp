/*
 * Sends what was written in the comment form as a ReportBug in the category of comments. The
 * button starts send(), which copies the fields into the report, waits for the server and sets the
 * outcome that the form shows. PostCommentTemplate gives the form's component to UiManager.
 */
#include "Lobby/Support/Reports/PostCommentPanel.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Support/Reports/FilledReport.h"
#include "Network/Api/WebApiClient/VelkApi.h"
#include "UI/Panels/UiManager.h"

//! The server's category of comments.
static constexpr int Comments = -7;

void PostCommentPanel::onShown() {
    m_outcome = Open;
    m_description.clear();
    m_contact.clear();
    emit changed();
}

void PostCommentPanel::close() { object()->remove(); }

void PostCommentPanel::PostCommentSendButtonClick() {
    // A second press while one is under way finds the flag set and does nothing.
    if (!std::exchange(m_isSending, true)) host::detach(send(), QStringLiteral("comment"));
}

QCoro::Task<> PostCommentPanel::send() {
    // Takes away the failure of an earlier try; the signal also tells of m_isSending, set by the
    // button.
    m_outcome = Open;
    emit changed();
    fillReport(reportBug);
    reportBug.IdReportBugCategory = Comments;
    reportBug.Body = m_description;
    reportBug.ExtraData = m_contact;
    const auto api = VelkManager::Instance()->velkApi;
    const bool isSent = co_await whileAlive(this, api->AddReportBug(reportBug));
    m_isSending = false;
    m_outcome = isSent ? Sent : Failed;
    emit changed();
}

void PostCommentTemplate::onStarted() {
    if (UiManager* panels = UiManager::Instance()) panels->postCommentPanel = form;
}
