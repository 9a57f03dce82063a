#pragma once

#include "Host/Motion/Tween.h"
#include "Host/Scene/SceneComponent.h"
#include "Lobby/Tutorials/TutorialState.h"
#include "Lobby/Tutorials/TutorialView.h"

//! Runs one tutorial at a time over the app's screens, and remembers which the user has seen.
class TutorialController {
public:
    //! `runner` carries routines and tweens.
    TutorialController(const TutorialConfig& config, TutorialView& view, TutorialState& state,
                       host::SceneComponent& runner);

    void StartTutorial(const QString& id);
    void StartTutorial(const TutorialData& tutorial);
    void StartTutorialOnceWhenShown(const QString& id);
    bool IsTutorialCompleted(const QString& id) const;
    //! Counts as completed too.
    void SkipTutorial();
    void NextStep();
    //! Forgets which tutorials the user has seen.
    void ClearData();

    //! A press that goes on. It takes effect with the next frame, when no element is in the middle of a
    //! touch, and once a frame, whatever it was that heard it.
    void press() { isPressed = true; }
    //! A tap on a target. The element has done its own work, which may be to open a page, so the step ends
    //! even while its text is being typed.
    void tapTarget() { isTargetTapped = true; }
    //! Once a frame.
    void ProcessInput();
    //! Leaves a tutorial at once, as if it had not begun.
    void Abandon();
    //! Leaves it at once. It comes again another time, unless its first step could be read to the end.
    void giveWay();

    static QString completionKey(const QString& id);

private:
    void BuildCharacterDatabase();
    void BuildTutorialDatabase();
    void StartTutorialInternal(const QString& id, const TutorialData& tutorial);
    void CompleteTutorial();
    void markCompleted(const QString& id);
    void leaveStep();
    void HandleUserInput();

    void ShowStep(const TutorialStep& step);
    void AnimateDialogBox(const TutorialStep& step);
    void HideDialogBox();
    void SetupCharacter(const TutorialStep& step);
    host::Routine Type();
    void CompleteTyping();
    void KillAllTweens();

    void SetupHighlights(const QString& targetID);
    void putBack(TutorialState::HighlightInfo& highlight);
    void ClearHighlights();
    void returnLostHighlights();
    void SetupClickTargets(const QString& targetID);
    void ClearClickTargets();
    bool canTapTarget() const;
    void UpdateUIState();

    const TutorialConfig& config;
    TutorialView& view;
    TutorialState& state;
    host::SceneComponent& runner;
    bool isPressed = false, isTargetTapped = false;
    host::TweenHandle dialogBoxPosTween, dialogBoxScaleTween, dialogBoxFadeTween, characterPosTween,
        highlightFadeTween, overlayFadeTween;
};
