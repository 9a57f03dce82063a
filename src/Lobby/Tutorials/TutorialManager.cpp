/*
 * Puts the tutorial controller into the app's scene as one lasting component, gives it the config,
 * view and state, and passes calls on to it. Each frame the controller handles input first, then a
 * change of the current step is announced. The controller exists only once onCreated has claimed
 * the singleton, so calls that use it must come later.
 */
#include "Lobby/Tutorials/TutorialManager.h"

#include "Host/Scene/AppWide.h"
#include "Host/Scene/Scenes.h"
#include "UI/Pages/TutorialTargetRegistry.h"

static host::Ref<TutorialManager> theTutorialManager;

TutorialManager* TutorialManager::Instance() { return theTutorialManager; }

void TutorialManager::onCreated() {
    if (!claimSingleton(theTutorialManager, this)) return;
    controller = std::make_unique<TutorialController>(config, *view, state, *this);
    keepAppWide(object());
    // A game that begins meanwhile doesn't wait
    connect(host::Scenes::instance(), &host::Scenes::loading, this, [this] { controller->giveWay(); });
}

void TutorialManager::onDestroyed() {
    // An instance that lost the claim has no controller.
    if (controller) controller->Abandon();
}

void TutorialManager::onFrame() {
    controller->ProcessInput();
    // Compares addresses only; the change to null after the last step is announced too.
    if (const TutorialStep* step = state.CurrentStep(); step != m_step) {
        m_step = step;
        emit stepChanged();
    }
}

void TutorialManager::StartTutorial(const QString& id) { controller->StartTutorial(id); }
void TutorialManager::StartTutorial(const TutorialData& tutorial) { controller->StartTutorial(tutorial); }
void TutorialManager::StartTutorialOnceWhenShown(const QString& id) {
    controller->StartTutorialOnceWhenShown(id);
}

bool TutorialManager::IsTutorialCompleted(const QString& id) const {
    return controller->IsTutorialCompleted(id);
}

bool TutorialManager::isTargetShown(const QString& id) const {
    return !TutorialTargetRegistry::GetHighlightTargets(id).isEmpty();
}

bool TutorialManager::TryHandleHardwareBack() {
    if (!state.IsActive()) return false;
    // While the screen darkens or lightens, the key is used up but skips nothing.
    if (state.phase == TutorialState::Phase::Showing) controller->SkipTutorial();
    return true;
}

bool TutorialManager::isLastStep() const {
    return state.CurrentTutorial && state.CurrentStepIndex + 1 >= state.CurrentTutorial->steps.size();
}
