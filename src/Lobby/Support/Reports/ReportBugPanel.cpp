/*
 * Leads through the steps of a problem report and sends it to the server, then as text to the
 * support chat. ShowPanel() begins anew and lists the games from the categories in the user data.
 * The choice of a game fills the kinds of problem, the choice of a kind sets the id that is sent,
 * and send() adds the words. Each step relies on what the one before has stored. The view follows
 * by the signals changed and gamesChanged.
 */
#include "Lobby/Support/Reports/ReportBugPanel.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Helper.h"
#include "Core/Records/Text.h"
#include "Host/Scene/AppWide.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Support/CancellableLoading.h"
#include "Lobby/Support/Chat/GoftinoNetwork.h"
#include "Lobby/Support/Reports/FilledReport.h"
#include "Network/Api/WebApiClient/VelkApi.h"
#include "Storage/FileManagerController.h"

using namespace Qt::StringLiterals;

static host::Ref<ReportBugPanel> theReportBugPanel;

//! Games have lower ids; what is above is for the server alone.
static constexpr int GameIdBound = 100;
//! Stands for problems that no game has to do with.
static constexpr int GeneralProblems = 0;

static const UserData& data() { return *VelkManager::Instance()->userData; }

// Passes over null entries and gives null for an unknown id. With two games of the same id the
// last one counts.
static std::shared_ptr<Game> gameOf(int id) {
    std::shared_ptr<Game> found;
    for (const auto& game : data().ServerGames)
        if (game && game->Id == id) found = game;
    return found;
}

//! The server's path. Games that can't be played online have the next id.
static QString iconOf(int id) {
    // Has to come before the lookups: id 0 would otherwise get the icon of game 1 as its offline
    // neighbour.
    if (id == GeneralProblems) return {};
    // With no game 4 but a game 5, id 4 gets the icon of 5. When both exist, the online one wins.
    const auto online = gameOf(id), offline = gameOf(id + 1);
    return online ? online->Icon : offline ? offline->Icon : QString();
}

// Null until a panel has claimed the place, so callers have to check.
ReportBugPanel* ReportBugPanel::Instance() { return theReportBugPanel; }

void ReportBugPanel::onCreated() {
    if (claimSingleton(theReportBugPanel, this)) keepAppWide(object());
}

void ReportBugPanel::ShowPanel() {
    // Lets a send() that is still waiting see that the sheet has been opened again since.
    ++m_openings;
    m_step = 0;
    m_popUp = NoPopUp;
    m_gameIcon.clear();
    descriptionInputField.clear();
    contactInputField.clear();
    CreateReportBugCategoryButton();
    setOpen(true);
}

void ReportBugPanel::setOpen(bool isOpen) {
    m_isOpen = isOpen;
    emit changed();
}

void ReportBugPanel::closePopUp() {
    m_popUp = NoPopUp;
    HidePanel();
}

void ReportBugPanel::retry() {
    // The popup goes first, so that the sheet is free while the report is sent again. The fields
    // keep their words.
    m_popUp = NoPopUp;
    emit changed();
    CenterPanel03DescriptionSendButtonClick();
}

void ReportBugPanel::previous() {
    // A popup lies over the whole sheet, so going back closes both instead of taking a step.
    if (m_popUp != NoPopUp) return closePopUp();
    if (m_step == 0) return HidePanel();
    --m_step;
    // The icon belongs to the chosen game. From step 2 to 1 that game is still chosen and the icon
    // stays.
    if (m_step == 0) m_gameIcon.clear();
    emit changed();
}

void ReportBugPanel::CreateReportBugCategoryButton() {
    // Many categories share a game, and each game is to be listed once. Categories for the games
    // 3, 0, 3 and 120 give 3 and 0: the second 3 is a duplicate, 120 is above the bound. Those
    // without a game are left out.
    QList<int> ids;
    for (const ReportBugCategory& category : data().reportBugCategory)
        if (category.GameId && *category.GameId < GameIdBound && !ids.contains(*category.GameId))
            ids.append(*category.GameId);
    // Highest first, which puts the general problems with their id 0 below the games.
    std::sort(ids.begin(), ids.end(), std::greater<>());
    m_games.clear();
    for (const int id : std::as_const(ids)) {
        const auto game = gameOf(id);
        const bool isGeneral = id == GeneralProblems;
        // The app's own Persian name is preferred. A game that it doesn't know falls back to the
        // name from the server, and without that the name stays empty.
        const QString known = isGeneral ? u"مشکلات عمومی"_s : Helper::GetFarsiGameName(id);
        m_games.append(QVariantMap{{"id", id},
                                   {"name", known.isEmpty() && game ? game->Name : known},
                                   {"icon", iconOf(id)},
                                   {"picture", isGeneral ? u"channels/phone"_s : u"channels/games"_s}});
    }
    emit gamesChanged();
}

void ReportBugPanel::ReportBugCategoryButtonClick(int gameId) {
    m_step = 1;
    m_categories.clear();
    for (const ReportBugCategory& category : data().reportBugCategory)
        if (category.GameId == gameId)
            m_categories.append(QVariantMap{{"id", category.Id}, {"text", category.Description}});
    const auto& images = VelkManager::Instance()->fileManagerController->fileManager->images;
    const QString icon = iconOf(gameId);
    // A path is given when the picture is already on the device. Otherwise it stays empty, and
    // nothing is fetched here.
    m_gameIcon = images.CheckForExistFile(icon) ? images.PathFor(icon).value_or(QString()) : QString();
    emit changed();
}

void ReportBugPanel::ReportBugCategoryDescriptionButtonClick(int categoryId) {
    m_step = 2;
    m_categoryId = categoryId;
    // The text is looked up in the rows that ReportBugCategoryButtonClick() made, so the game has
    // to be chosen first.
    for (const QVariant& category : std::as_const(m_categories))
        if (category.toMap()["id"].toInt() == categoryId) m_category = category.toMap()["text"].toString();
    emit changed();
}

void ReportBugPanel::CenterPanel03DescriptionSendButtonClick() {
    // The flag is set before the task starts, so two quick presses send one report.
    if (!std::exchange(m_isSending, true)) host::detach(send(), u"bug report"_s);
}

QCoro::Task<> ReportBugPanel::send() {
    emit changed();
    // Frees the button however the task ends, also when it is broken off. The panel may be gone by
    // then, hence the reference that is checked.
    const auto done = qScopeGuard([self = host::Ref<ReportBugPanel>(this)] {
        if (!self) return;
        self->m_isSending = false;
        emit self->changed();
    });
    const LoadingScope loading = cancellableLoading(u"در حال ارسال ..."_s);
    ReportBug report{.IdReportBugCategory = m_categoryId};
    fillReport(report);
    report.Body = descriptionInputField;
    report.ExtraData = contactInputField;
    const auto api = VelkManager::Instance()->velkApi;
    // Sent in opening 3 and opened again as 4 in the meantime, the sheet stays open when the
    // answer comes.
    const int opening = m_openings;
    const bool isSent = co_await whileAlive(this, api->AddReportBug(report));
    PopupManager::Instance()->ShowNotification(
        {}, isSent ? u"گزارش شما با موفقیت ارسال شد !"_s : u"ارسال گزارش شما با مشکل مواجه شد !"_s, 4);
    if (isSent && opening == m_openings) HidePanel(); // who didn't wait may be writing the next one
    // Also when the server didn't take the report. It uses the report and not the fields, which
    // may have changed during the wait.
    SendReportBugToGoftino(report);
}

//! The people of the support chat see it, the user does not.
void ReportBugPanel::SendReportBugToGoftino(const ReportBug& report) {
    // The report must have gone through fillReport(), since its time is read below without a
    // check. Without a chat in the app nothing is sent.
    auto* chat = neighbours::find<SupportChatHooks>();
    if (!chat) return;
    const auto& categories = data().reportBugCategory;
    const auto category = std::find_if(categories.begin(), categories.end(),
                                       [&](const auto& row) { return row.Id == report.IdReportBugCategory; });
    // A category that is no longer in the user data, or one without a game, is told as game 0.
    const bool isKnown = category != categories.end();
    const int gameId = isKnown ? category->GameId.value_or(0) : 0;
    const auto game = gameOf(gameId);
    const auto number = [](const auto& value) { return value ? QString::number(*value) : QString(); };
    std::pair<const char*, QString> lines[] = {
        {"IdReportBugCategory", QString::number(report.IdReportBugCategory)},
        {"ReportBugCategoryDescription", isKnown ? category->Description : QString()},
        {"Body", report.Body},
        {"RegisterDateTime", report.RegisterDateTime->toQDateTime().toString(u"MM/dd/yyyy HH:mm:ss"_s)},
        {"IdUser", QString::number(report.IdUser)},
        {"IdRoom", number(report.IdRoom)},
        {"IdPresent", number(report.IdPresent)},
        {"GameId", QString::number(gameId)},
        {"GameName", game ? game->Name : QString()},
        {"ExtraData", report.ExtraData},
        {"StateIn", number(report.StateIn) + u' '},
        {"BundleVersionCode", number(report.BundleVersionCode)},
    };
    // Put together anew at each call, because the loop below shortens the values in between.
    const auto whole = [&lines] {
        QString text = u"[Velk]"_s;
        for (const auto& [title, value] : lines)
            text += QStringLiteral("\n%1:[").arg(QLatin1String(title)) + value + u']';
        return text;
    };
    // What doesn't fit comes off the longest, so that no line is lost
    while (whole().size() > GoftinoNetwork::MaxLength) {
        // Takes off what is too much, but at most half at a time. With 1000 characters in the
        // longest and 300 too many, 700 are kept. With 800 too many, 500 are kept and the next
        // round looks for the longest again, which may be another line.
        QString& longest =
            std::ranges::max_element(lines, {}, [](const auto& line) { return line.second.size(); })->second;
        longest =
            records::cutText(longest, std::max(longest.size() / 2,
                                               longest.size() + GoftinoNetwork::MaxLength - whole().size()));
    }
    chat->SendMessage(whole());
}
