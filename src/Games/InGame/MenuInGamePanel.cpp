/*
 * Runs the menu over a game: the back key, the music and sound switches, the bug report and the
 * way out. The switches live in the user's record, from which UpdateMenuUi reads them and
 * storeSwitches sends them to the server. Leaving goes through a dialog, whose red button leads to
 * ExitPanelYesButtonClick; that one reports the exit, gives up the room and leaves the table, in
 * this order.
 */
#include "Games/InGame/MenuInGamePanel.h"

#include "Core/App/VelkManager.h"
#include "Games/Kit/ResultSign.h"
#include "Games/Kit/Table.h"
#include "Host/Input/Input.h"
#include "Host/Scene/Scenes.h"
#include "Host/Tasks/Detach.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Popups/PopupManager.h"
#include "UI/Sound/SoundManager.h"

#include <QCoreApplication>

void MenuInGamePanel::onCreated() {
    // The lobby's own handling of the key rests while a game is on the table
    host::Input::instance()->addBackHandler(0, this, [] {
        // A loading screen or an open dialog takes the key for itself, so no panel at the table
        // reacts beneath it. Otherwise the overlay handlers are asked.
        const auto* popups = host::Scenes::instance()->find<PopupBackGate>();
        if (popups && (popups->IsLoadingActive() || popups->HasActiveDialog())) return true;
        return HardwareBackNavigator::TryOverlayHandlers();
    });
}

bool MenuInGamePanel::TryHandleHardwareBack() {
    if (!isShown()) return false;
    set(menuInGamePanel, !menuInGamePanel);
    return true;
}

void MenuInGamePanel::onShown() {
    menuInGamePanel = false;
    UpdateMenuUi();
}

QString MenuInGamePanel::version() { return QStringLiteral("V ") + QCoreApplication::applicationVersion(); }

void MenuInGamePanel::UpdateMenuUi() {
    if (const auto user = Table::ownUser()) {
        // A setting that the record doesn't hold leaves the switch as it stands.
        m_musicOn = user->Music.value_or(m_musicOn);
        m_soundOn = user->SoundEffect.value_or(m_soundOn);
    }
    emit changed();
}

bool MenuInGamePanel::canReport() { return neighbours::find<ReportBugHooks>() != nullptr; }

void MenuInGamePanel::ReportBugButtonClick() {
    CloseMenuPanelButtonClick();
    if (auto* report = neighbours::find<ReportBugHooks>()) report->ShowPanel();
}

void MenuInGamePanel::setMusic(bool on) {
    // Written first, since UpdateMenuUi reads the switch back from the record and storeSwitches
    // sends that same record.
    if (const auto user = Table::ownUser()) user->Music = on;
    if (SoundManager* sounds = SoundManager::Instance()) sounds->SetMusicVolume(on ? 1 : 0);
    UpdateMenuUi();
    storeSwitches();
}

void MenuInGamePanel::setSound(bool on) {
    if (const auto user = Table::ownUser()) user->SoundEffect = on;
    UpdateMenuUi();
    storeSwitches();
}

void MenuInGamePanel::storeSwitches() {
    const auto& api = VelkManager::Instance()->userApi;
    if (api && Table::ownUser())
        host::detach(api->UpdateSetting(Table::ownUser()), QStringLiteral("settings"));
}

static bool isWatching() {
    const auto room = Table::room();
    const auto user = Table::ownUser();
    const auto own = user ? Table::presentOf(room.get(), user->Id) : nullptr;
    // Present in an online room without a seat. A user who isn't found among those present doesn't
    // count as watching.
    return own && Table::isOnline(*room) && own->IsSeat != true;
}

//! The server's results come before the table has shown the last move.
static bool isOver() {
    return ResultSign::isAnyShown() || !VelkManager::Instance()->userData->gameResult.isEmpty();
}

void MenuInGamePanel::ExitButtonClick() {
    QString question = QStringLiteral("آیا می خواهید از بازی خارج شوید؟");
    // The added line says that leaving counts as giving up, which matters only to a player whose
    // game is still running.
    if (!isWatching() && !isOver()) question.prepend(QStringLiteral("خروج به منزله تسلیم شدن است\n"));
    PopupManager::Instance()->ShowDialog(DialogRequest::Create(question)
                                             .AddButton(QStringLiteral("خروج"), DialogButtonStyle::Red,
                                                        {this, &MenuInGamePanel::ExitPanelYesButtonClick})
                                             .AddButton(QStringLiteral("ماندن"), DialogButtonStyle::Green,
                                                        {this, &MenuInGamePanel::ExitPanelNoButtonClick}));
}

void MenuInGamePanel::ExitPanelYesButtonClick() {
    // Runs before anything is given up, while the game and its room are still in place.
    if (exitPanelYesButtonClickCallback) exitPanelYesButtonClickCallback();
    const auto game = Table::game();
    const int mode = game ? game->GameMode.value_or(0) : 0;
    const bool isOffline = mode == int(TypeRunGame::MultiplayerOfflineBot);
    // The events are meant for an exit with the menu closed, so the flag is read before
    // CloseMenuPanelButtonClick below.
    if (!menuInGamePanel && isOffline) Table::logEvent(":Game:Offline:Exit");
    if (!menuInGamePanel && mode == int(TypeRunGame::MultiplayerOnlineRealtime))
        Table::logEvent(":Game:Online:Exit");
    // A game against offline bots gives up no room on the way out.
    if (!isOffline && game) Table::exitRoom(game->room);
    CloseMenuPanelButtonClick();
    Table::leave(this);
}
