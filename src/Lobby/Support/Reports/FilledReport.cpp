/*
 * Fills in the sender, time, version and place of a report, and leaves its words and category to
 * the caller.
 */
#include "Lobby/Support/Reports/FilledReport.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Utility.h"
#include "Storage/GamesManager.h"

void fillReport(ReportBug& report) {
    const VelkManager* root = VelkManager::Instance();
    const auto user = root->userData->user;
    report.RegisterDateTime = DateTime::utcNow();
    report.IdUser = user ? user->Id : 0;
    // Emptied first, because a report that is sent again may still hold the room of the time
    // before.
    report.IdRoom.reset();
    report.IdPresent.reset();
    report.BundleVersionCode = Utility::GetBundleVersion();
    const auto game = root->gamesManager->ActiveGame;
    if (!game || !game->room) return;
    report.IdRoom = game->room->Id;
    // The first entry of the sender wins.
    for (const auto& present : game->room->Presents)
        if (!report.IdPresent && present && present->UserId == report.IdUser) report.IdPresent = present->Id;
}
