/*
 * Shows the user's tickets, takes new ones, and shows a ticket's conversation with a field to
 * answer. The three panels share UiManager: the list puts the clicked ticket into ticketMessage,
 * which the conversation reads when shown, and the departments' names into ticketGroupNames.
 * Server calls run as detached tasks that wait by whileShown(), and the rows for QML are built
 * from their answers. A ticket that was created leads back to the list, which loads anew.
 */
#include "Lobby/Support/Tickets/TicketPanels.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Utility.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/TicketMessageApi.h"
#include "UI/Panels/UiManager.h"
#include "UI/Popups/LoadingScope.h"

using namespace Qt::StringLiterals;

static std::shared_ptr<TicketMessageApi> ticketApi() { return VelkManager::Instance()->ticketMessageApi; }

// Turned to Tehran's time before formatting, since the day can differ: 21:00 UTC on January 10 is
// 00:30 on the 11th there.
static QString shortDate(DateTime date) {
    return Utility::InTehran(date).toQDateTime().toString(u"yyyy/MM/dd"_s);
}
static QString dateAndTime(DateTime date) {
    return Utility::InTehran(date).toQDateTime().toString(u"yyyy/MM/dd  HH:mm"_s);
}

// Empty for an unknown id, which findGroup() takes as no answer.
static QString nameOf(const QList<TicketCategoryGroup>& groups, int id) {
    for (const TicketCategoryGroup& group : groups)
        if (group.id == id) return group.departement;
    return {};
}

// The list

void PanelTicketList::InitPanel(UiManager* manager) {
    PanelBase::InitPanel(manager);
    typePanel = PanelType::PanelListTicket;
}

void PanelTicketList::onShown() {
    // Stores the present user and compares with the one before. For the same user the old rows
    // stay in sight while the list loads.
    if (std::exchange(m_owner, ownUserId()) != ownUserId()) {
        // Somebody else has signed in
        m_tickets.clear();
        m_isLoaded = false;
        CreateChild();
        emit changed();
    }
    GetListTicket();
}

void PanelTicketList::GetListTicket() { host::detach(load(), u"tickets"_s); }

QCoro::Task<> PanelTicketList::load() {
    const List<MessageTicket> tickets = co_await whileShown(this, ticketApi()->GetAllTicketsBy(ownUserId()));
    // Null is not the same as empty: an empty list is shown as such, null leads to the form for a
    // new ticket.
    if (tickets.isNull()) {
        uiManager->DefaultHomePage();
        uiManager->ShowPanel(PanelType::PanelCreateTicket);
        co_return;
    }
    m_tickets = tickets;
    // Oldest first, and tickets of the same time keep the server's order. m_tickets itself is
    // sorted because Click() finds the ticket by the number of its row.
    std::stable_sort(m_tickets.begin(), m_tickets.end(),
                     [](const auto& a, const auto& b) { return a.RegisterDate < b.RegisterDate; });
    // The rows appear at once with the names known so far. loadGroups() builds them again when the
    // departments have come.
    CreateChild();
    m_isLoaded = true;
    emit changed();
    co_await whileShown(this, loadGroups());
}

QCoro::Task<> PanelTicketList::loadGroups() {
    const List<TicketCategoryGroup> groups = co_await whileShown(this, ticketApi()->GetAllTicketCategory());
    for (const TicketCategoryGroup& group : groups)
        uiManager->ticketGroupNames[quint8(group.id)] = group.departement;
    CreateChild();
}

void PanelTicketList::CreateChild() {
    QVariantList rows;
    for (const MessageTicket& ticket : std::as_const(m_tickets))
        rows.append(QVariantMap{{"subject", ticket.Subject},
                                {"date", shortDate(ticket.RegisterDate)},
                                {"group", uiManager->ticketGroupNames.value(ticket.CategoryId)},
                                {"category", ticket.CategoryId}});
    // Tells the view about real changes alone, so loading the same tickets again doesn't rebuild
    // it.
    if (std::exchange(m_rows, rows) != rows) emit rowsChanged();
}

//! From where back leads to the list.
void PanelTicketList::open(PanelType page) {
    uiManager->DefaultHomePage();
    uiManager->stateHistory.push(PanelType::PanelListTicket);
    uiManager->stateHistory.push(page);
    uiManager->ShowPanel(page);
}

void PanelTicketList::ShowCreateNewTicketPanel() { open(PanelType::PanelCreateTicket); }

void PanelTicketList::Click(int row) {
    // The number comes from the view, so it is checked against the present tickets.
    if (row < 0 || row >= m_tickets.size()) return;
    // Has to be set before the page opens, because PanelTicketReply::onShown() reads it.
    uiManager->ticketMessage = m_tickets[row];
    open(PanelType::PanelReplyTicket);
}

// A new one

void PanelCreateTicket::onShown() {
    inputSubject.clear();
    inputText.clear();
    // Each showing begins with a free button, whatever became of an earlier send.
    m_isSending = false;
    emit changed();
    host::detach(GetTicketGroup(), u"departments"_s);
}

// In the order of m_groups, because send() uses the chosen position as an index into it.
QStringList PanelCreateTicket::groups() const {
    QStringList names;
    for (const TicketCategoryGroup& group : m_groups)
        names.append(group.departement);
    return names;
}

QCoro::Task<> PanelCreateTicket::GetTicketGroup() {
    const List<TicketCategoryGroup> groups = co_await whileShown(this, ticketApi()->GetAllTicketCategory());
    // When nothing came, the departments of an earlier showing stay in use.
    if (groups.isNull()) co_return;
    m_groups = groups;
    emit changed();
}

void PanelCreateTicket::CreateTicket() {
    if (std::exchange(m_isSending, true)) return;
    emit changed();
    // The ticket is a copy of the fields, so typing on during the wait doesn't change what is
    // sent.
    host::detach(send({.Subject = inputSubject, .Text = inputText, .RegisterDate = DateTime::utcNow()}),
                 u"ticket"_s);
}

QCoro::Task<> PanelCreateTicket::send(MessageTicket ticket) {
    const LoadingScope loading(u"در حال ارسال…"_s);
    // They may have failed to come with the form, and no ticket is taken without one
    if (m_groups.isEmpty()) co_await whileShown(this, GetTicketGroup());
    // Without a valid choice the ticket keeps its default category.
    if (m_group >= 0 && m_group < m_groups.size()) ticket.CategoryId = quint8(m_groups[m_group].id);
    const bool isCreated = co_await whileShown(this, ticketApi()->CreateNewTicket(ticket));
    m_isSending = false;
    emit changed();
    if (isCreated) {
        uiManager->DefaultHomePage(); // the form is no place to go back to
        uiManager->ShowPanel(PanelType::PanelListTicket);
    } else {
        // The form stays open with its words, ready for another try.
        PopupManager::Instance()->ShowErrorToast(u"خطا در ارتباط با سرور"_s);
    }
}

// The conversation

void PanelTicketReply::onShown() {
    m_isSending = false;
    const qint64 id = uiManager->ticketMessage ? uiManager->ticketMessage->Id : 0;
    // Back at the same ticket, the unsent answer and the rows stay. Going from ticket 5 to 8
    // clears both, so that no answer lands in the wrong conversation. Without a ticket the id is
    // 0.
    if (std::exchange(m_ticketId, id) != id) {
        txtMessage.clear();
        m_rows.clear();
        emit rowsChanged();
    }
    if (const auto& ticket = uiManager->ticketMessage) {
        m_subject = ticket->Subject;
        m_date = shortDate(ticket->RegisterDate);
        // The name that the list has stored is shown at once, and findGroup() replaces it when the
        // server answers.
        m_ticketGroup = uiManager->ticketGroupNames.value(ticket->CategoryId);
        host::detach(findGroup(ticket->CategoryId), u"departments"_s);
    }
    emit changed();
    host::detach(GetAllTicketReply(), u"ticket"_s);
}

QCoro::Task<> PanelTicketReply::findGroup(int category) {
    const List<TicketCategoryGroup> groups = co_await whileShown(this, ticketApi()->GetAllTicketCategory());
    const QString name = nameOf(groups, category);
    // An unknown department or a failed request leaves the name that is already shown.
    if (name.isEmpty()) co_return;
    m_ticketGroup = name;
    emit changed();
}

std::shared_ptr<User> PanelTicketReply::user() const { return VelkManager::Instance()->userData->user; }

bool PanelTicketReply::IsRtl(const QString& text) {
    // One Arabic or Persian letter is enough, so "OK سلام" runs from right to left. The second
    // range holds the joined forms of the letters.
    return std::any_of(text.begin(), text.end(), [](QChar c) {
        return (c >= QChar(0x0600) && c <= QChar(0x06FF)) || (c >= QChar(0xFE70) && c <= QChar(0xFEFF));
    });
}

QCoro::Task<> PanelTicketReply::GetAllTicketReply() {
    const auto& ticket = uiManager->ticketMessage;
    if (!ticket) co_return;
    const List<ReplayTicket> replies =
        co_await whileShown(this, ticketApi()->GetAllTicketReplyBy(ticket->Id));
    // Cleared after the wait, so the old conversation stays in sight until the answer is there.
    m_rows.clear();
    // Whoever is not the user counts as staff. The direction follows the text up to the first
    // carriage return, so Persian further down doesn't turn an English beginning.
    for (const ReplayTicket& reply : replies)
        m_rows.append(QVariantMap{{"text", reply.Text},
                                  {"date", dateAndTime(reply.RegisterDate)},
                                  {"isStaff", reply.UserId != ownUserId()},
                                  {"isRtl", IsRtl(reply.Text.section(u'\r', 0, 0))}});
    emit rowsChanged();
}

void PanelTicketReply::SendReply() {
    VelkLog::Info(u"PanelTicketReply: SendReply()"_s);
    const auto& ticket = uiManager->ticketMessage;
    // The ticket is checked first: without one the flag stays unset and the button is not blocked.
    if (!ticket || std::exchange(m_isSending, true)) return;
    emit changed();
    host::detach(send({ticket->Id, ownUserId(), txtMessage.trimmed()}), u"ticket"_s);
}

QCoro::Task<> PanelTicketReply::send(reply reply) {
    const bool isSent = co_await whileShown(this, ticketApi()->SendReplyTicket(reply));
    m_isSending = false;
    emit changed();
    // The new answer is not added by hand but comes with the whole conversation from the server.
    if (isSent) co_await whileShown(this, GetAllTicketReply());
}
