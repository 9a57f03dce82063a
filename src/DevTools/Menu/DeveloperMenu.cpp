/*
 * Keeps the state of the developers' menu, which is whether it is open and which screen is shown,
 * and announces both through one signal. Input reaches it in two ways: onFrame toggles it by key
 * or touch, and a back handler steps out of it. The list of screens comes from what the features
 * have declared.
 */
#include "DevTools/Menu/DeveloperMenu.h"

#include "Core/App/Feature.h"
#include "Core/Device/AppDevice.h"
#include "DevTools/Tables/PracticeTable.h"
#include "Host/Input/Input.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Popups/PopupManager.h"

#include <algorithm>

void DeveloperMenu::onCreated() {
    // Before all that it covers, in the lobby and at a table; after an open drop-down list, the popups and
    // the storyteller
    host::Input::instance()->addBackHandler(-900, this, [this] {
        // False leaves the back key to other handlers. So a closed menu never swallows it, and an
        // open one waits until loading, dialogs, banners and a running tutorial are out of the
        // way.
        if (!m_open) return false;
        const PopupManager* popups = PopupManager::Instance();
        if (popups->IsLoadingActive() || popups->HasActiveDialog() || popups->HasActiveBanner()) return false;
        if (const auto* tutorials = neighbours::find<TutorialHooks>();
            tutorials && tutorials->IsTutorialActive())
            return false;
        back();
        return true;
    });
}

void DeveloperMenu::onStarted() {
    // Straight to the table of a game
    if (const QString game = qEnvironmentVariable("VELK_TABLE"); !game.isEmpty()) PracticeTable::open(game);
}

// Whether this is a developer's device is worked out once, on the first frame, so setting the
// variable later has no effect.
void DeveloperMenu::onFrame() {
    // They delete data and change servers: nothing for players
    static const bool isForDevelopers =
        appDevice().info->facts().debugBuild || !qEnvironmentVariableIsEmpty("VELK_DEVELOPER");
    const host::Input* input = host::Input::instance();
    if (!input || !isForDevelopers) return;
    const auto& touches = input->touches();
    // Asking that one of the four touches began in this frame makes the gesture count once: with
    // three fingers resting, the fourth opens the menu, and holding all four doesn't toggle it
    // again on the next frame.
    const bool fourFingers =
        touches.size() == 4 &&
        std::all_of(touches.begin(), touches.end(), [](const auto& touch) { return !touch.ended; }) &&
        std::any_of(touches.begin(), touches.end(), [](const auto& touch) { return touch.began; });
    if (input->wentDown(Qt::Key_F2) || fourFingers) setOpen(!m_open);
}

// The screen is left as it was, so closing with F2 and opening again returns to the same one. An
// unchanged value sends no signal.
void DeveloperMenu::setOpen(bool open) {
    if (open == m_open) return;
    m_open = open;
    emit changed();
}

QVariantList DeveloperMenu::screens() {
    QVariantList list;
    for (const Feature::DeveloperScreen& screen : Feature::developerScreens())
        list.append(QVariantMap{{"title", screen.title},
                                {"detail", screen.detail},
                                {"icon", screen.icon},
                                {"file", screen.file.toString()},
                                {"isFull", screen.isFull}});
    return list;
}

void DeveloperMenu::setScreen(const QString& screen) {
    if (screen == m_screen) return;
    m_screen = screen;
    emit changed();
}

// With a screen shown, the first call returns to the list and the second closes the menu.
void DeveloperMenu::back() {
    if (m_screen.isEmpty())
        setOpen(false);
    else
        setScreen({});
}
