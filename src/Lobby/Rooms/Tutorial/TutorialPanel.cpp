/*
 * Shows the pages for the active game, read from JSON resources at the first showing and kept in
 * tutorialData. onShown picks the entry by game id and goes to its first page; after that the page
 * properties are worked out from m_selectedGameIndex and m_currentPage. The buttons go through
 * turnTo, which signals pageChanged.
 */
#include "Lobby/Rooms/Tutorial/TutorialPanel.h"

#include "Analytics/AnalyticsManager.h"
#include "Lobby/Rooms/Shared/LobbyRooms.h"

#include <QDir>
#include <QFile>
#include <QJsonDocument>

#include <algorithm>

using lobby::activeGame;

//! Each game has a file of its own. By id.
static QList<TutorialPanel::TutorialData> shippedTutorials() {
    QList<TutorialPanel::TutorialData> tutorials;
    for (const QFileInfo& found : QDir(":/assets/help").entryInfoList()) {
        QFile file(found.filePath());
        if (!file.open(QFile::ReadOnly)) continue;
        const QVariantMap entry = QJsonDocument::fromJson(file.readAll()).toVariant().toMap();
        tutorials.append({entry["gameId"].toInt(), entry["pages"].toList()});
    }
    std::ranges::sort(tutorials, {}, &TutorialPanel::TutorialData::gameId);
    return tutorials;
}

void TutorialPanel::tell(const char* what) const {
    AnalyticsManager::LogEvent("TutorialPanel:" + lobby::activeGameName() + what);
}

void TutorialPanel::onShown() {
    if (!activeGame()) return BackButtonClick();
    // Read only now: the panel exists from the app's start, and few open it
    if (tutorialData.isEmpty()) tutorialData = shippedTutorials();
    // Tutorials are kept by the odd online id, which the offline entry follows
    const int onlineId = activeGame()->Id - (activeGame()->Id % 2 == 0);
    // An offline entry with id 10 gives 10 - 1 = 9, and id 9 stays 9, so both find the same pages.
    for (int i = 0; i < tutorialData.size(); ++i)
        if (tutorialData[i].gameId == onlineId) m_selectedGameIndex = i;
    m_gameName = lobby::activeGameTitle();
    m_currentPage = 0;
    emit opened();
    emit pageChanged();
    tell(":Start");
}

void TutorialPanel::turnTo(int page) {
    // The buttons rely on this check: next on the last page, previous on the first and last in an
    // empty book (page -1) all end here.
    if (page < 0 || page >= pageCount() || page == m_currentPage) return;
    m_currentPage = page;
    emit pageChanged();
}

void TutorialPanel::BackButtonClick() {
    tell(":End");
    object()->setActive(false);
}

QVariantMap TutorialPanel::page() const {
    // value() gives an empty entry for an index out of range, so without tutorials the page is an
    // empty map.
    return tutorialData.value(m_selectedGameIndex).pages.value(m_currentPage).toMap();
}

int TutorialPanel::pageCount() const { return int(tutorialData.value(m_selectedGameIndex).pages.size()); }

QString TutorialPanel::tutorialPageCounter() const {
    return QStringLiteral("%1/%2").arg(m_currentPage + 1).arg(pageCount());
}
