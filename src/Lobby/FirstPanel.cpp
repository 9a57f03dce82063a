/*
 * Opens the Backgammon practice table through the developer tools.
 */
#include "Lobby/FirstPanel.h"

#include "DevTools/PracticeTable.h"

void FirstPanel::openTable() { PracticeTable::open(QStringLiteral("Backgammon")); }
