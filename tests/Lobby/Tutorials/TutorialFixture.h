#pragma once

#include "Host/Preferences/Preferences.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Lobby/Tutorials/TutorialManager.h"
#include "UI/Pages/TutorialTargetRegistry.h"

//! A user who has yet to see the tutorials.
class TutorialFixture : public LobbyTest {
protected:
    using Phase = TutorialState::Phase;

    void SetUp() override {
        showsTutorials = true;
        start();
        // It would come by itself, between the others
        host::Preferences::instance().setInt(TutorialController::completionKey("LotteryBanner"), 1);
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    }
    TutorialManager& tutorials() { return *TutorialManager::Instance(); }
    const TutorialState& state() { return tutorials().currentState(); }
    bool runs(const QString& id, double seconds = 5) {
        return user().waitFor(
            [&] { return state().phase == Phase::Showing && state().CurrentTutorialID == id; }, seconds);
    }
    bool isOver(double seconds = 3) {
        return user().waitFor([&] { return !tutorials().IsTutorialActive(); }, seconds);
    }
    static void forget(const QString& id) {
        host::Preferences::instance().remove(TutorialController::completionKey(id));
    }
    bool isLit(const QQuickItem* element) {
        const QQuickItem* layer = user().find("Tutorials");
        return layer && layer->isAncestorOf(element);
    }
};
