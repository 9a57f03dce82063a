/*
 * Leads the user through a tutorial step by step: it darkens the screen, moves chosen elements to
 * a highlight layer, types out a dialog and waits for a press or a tap. StartTutorialInternal sets
 * the phase to Starting, the finished fade turns it to Showing, the last step or a skip to
 * Finishing, and Abandon back to Idle. Presses and taps are only flagged when they come;
 * ProcessInput acts on them once a frame while a step is shown. What a step borrows or adds,
 * leaveStep gives back before the next one is set up.
 */
#include "Lobby/Tutorials/TutorialController.h"

#include "Host/Input/Input.h"
#include "Host/Input/PressArea.h"
#include "Host/Preferences/Preferences.h"
#include "Logging/VelkLog.h"
#include "UI/Pages/TutorialTargetRegistry.h"
#include "UI/Sound/SoundManager.h"

#include <QFile>
#include <QMetaMethod>
#include <QQmlContext>

using namespace Qt::StringLiterals;
using host::Ease;
using Phase = TutorialState::Phase;

static constexpr double overlaySeconds = 0.5, dialogSeconds = 0.6, pulseSeconds = 0.5;
static constexpr double pulseScale = 1.05;

TutorialController::TutorialController(const TutorialConfig& config, TutorialView& view, TutorialState& state,
                                       host::SceneComponent& runner)
    : config(config), view(view), state(state), runner(runner) {
    view.tutorialCanvas->setVisible(false);
    // Both lookups are filled once, here. Characters or files added to the configuration later are
    // not found by StartTutorial or SetupCharacter.
    BuildCharacterDatabase();
    BuildTutorialDatabase();
}

void TutorialController::BuildCharacterDatabase() {
    // Ids win over display names, whoever comes first
    for (const CharacterData& character : config.characters)
        if (!character.characterID.isEmpty())
            state.CharacterDatabase.insert(character.characterID, character);
    // Runs after all ids are in, so a display name equal to somebody's id does not replace that
    // entry. Of several equal display names the first one stays.
    for (const CharacterData& character : config.characters)
        if (!character.displayName.isEmpty() && !state.CharacterDatabase.contains(character.displayName))
            state.CharacterDatabase.insert(character.displayName, character);
}

void TutorialController::BuildTutorialDatabase() {
    for (const auto& [id, path] : config.tutorialFiles) {
        QFile table(path);
        // A file that cannot be opened is passed over without a message; it shows up later as "not
        // found" in StartTutorial.
        if (id.isEmpty() || !table.open(QFile::ReadOnly)) continue;
        TutorialData tutorial{.tutorialID = id};
        tutorial.ParseCSV(QString::fromUtf8(table.readAll()));
        state.TutorialDatabase.insert(id, tutorial);
    }
}

// From start to end

QString TutorialController::completionKey(const QString& id) { return u"Tutorial_%1_Completed"_s.arg(id); }

bool TutorialController::IsTutorialCompleted(const QString& id) const {
    return host::Preferences::instance().getInt(completionKey(id)) == 1;
}

void TutorialController::markCompleted(const QString& id) {
    host::Preferences::instance().setInt(completionKey(id), 1);
    host::Preferences::instance().save();
}

void TutorialController::ClearData() {
    // Works through the configured files, so a tutorial handed over as TutorialData under an id
    // that is not among them keeps its mark.
    for (const auto& file : config.tutorialFiles)
        host::Preferences::instance().remove(completionKey(file.tutorialID));
    host::Preferences::instance().save();
}

void TutorialController::StartTutorial(const QString& id) {
    if (state.IsActive() || IsTutorialCompleted(id)) return;
    const auto tutorial = state.TutorialDatabase.constFind(id);
    if (tutorial == state.TutorialDatabase.cend())
        VelkLog::Error(u"[Tutorial] Tutorial '%1' not found!"_s.arg(id));
    else
        StartTutorialInternal(id, *tutorial);
}

void TutorialController::StartTutorial(const TutorialData& tutorial) {
    if (state.IsActive() || IsTutorialCompleted(tutorial.tutorialID)) return;
    StartTutorialInternal(tutorial.tutorialID, tutorial);
}

void TutorialController::StartTutorialOnceWhenShown(const QString& id) {
    // Nothing is active past this line, so an active state after StartTutorial means that this
    // very id has begun. Unknown, empty or already completed tutorials leave the state idle and
    // are not marked.
    if (state.IsActive()) return;
    StartTutorial(id);
    if (state.IsActive()) markCompleted(id);
}

void TutorialController::StartTutorialInternal(const QString& id, const TutorialData& tutorial) {
    if (tutorial.steps.isEmpty()) {
        VelkLog::Warning(u"[Tutorial] Tutorial '%1' has no steps."_s.arg(id));
        return;
    }
    state.CurrentTutorial = tutorial;
    state.CurrentTutorialID = id;
    state.CurrentStepIndex = 0;
    // Until the fade is over, NextStep and ProcessInput do nothing, as both ask for Showing.
    state.phase = Phase::Starting;
    HideDialogBox();
    view.lockScreen->setVisible(false);
    view.tutorialCanvas->setVisible(true);
    SoundManager::playClip(view.popupSound);

    overlayFadeTween.kill();
    view.darkOverlayGroup->setOpacity(0);
    overlayFadeTween = host::tween::fade(view.darkOverlayGroup, 1, overlaySeconds)
                           .owner(&runner)
                           .onComplete([this] {
                               // The phase has to change along with the first step, or input for
                               // it would be ignored. CurrentStep() has a step to give, since
                               // empty tutorials were turned away above.
                               state.phase = Phase::Showing;
                               ShowStep(*state.CurrentStep());
                           })
                           .start();
}

// Undoes what ShowStep set up. It may run twice in a row, as when CompleteTutorial is followed by
// Abandon: by then the lists are empty and the dialog is hidden.
void TutorialController::leaveStep() {
    state.typing.stop();
    ClearHighlights();
    ClearClickTargets();
    HideDialogBox();
}

void TutorialController::NextStep() {
    if (state.phase != Phase::Showing) return;
    leaveStep();
    // With three steps the index goes 0, 1, 2; at 3 there is no step left and the tutorial is
    // completed.
    ++state.CurrentStepIndex;
    if (const TutorialStep* step = state.CurrentStep())
        ShowStep(*step);
    else
        CompleteTutorial();
}

void TutorialController::SkipTutorial() {
    // A skip while the screen grows light again is ignored, so the closing fade is not started a
    // second time.
    if (state.phase == Phase::Starting || state.phase == Phase::Showing) CompleteTutorial();
}

void TutorialController::CompleteTutorial() {
    leaveStep();
    // A skip can come while the opening fade still runs. That fade must end here, since its
    // onComplete would set the phase back to Showing.
    KillAllTweens();
    state.phase = Phase::Finishing;
    // Marked before the fade, so the tutorial counts as seen even if the app is closed or Abandon
    // is called before the screen is light again.
    markCompleted(state.CurrentTutorialID);
    overlayFadeTween =
        host::tween::fade(view.darkOverlayGroup, 0, overlaySeconds).owner(&runner).onComplete([this] {
            Abandon();
        });
    SoundManager::playClip(view.popupSound);
}

// Ends things without marking anything. It serves both as the last act of the closing fade and as
// a way out in any phase.
void TutorialController::Abandon() {
    leaveStep();
    KillAllTweens();
    view.tutorialCanvas->setVisible(false);
    state.CurrentTutorial.reset();
    state.phase = Phase::Idle;
}

void TutorialController::giveWay() {
    // A step after the first means that the first was read; on the first step the text must have
    // stopped typing. A first step without a dialog has nothing to type and counts as read.
    const bool isRead = state.CurrentStepIndex > 0 || !state.IsTyping();
    // The phase matters because nothing is typed during Starting either, and that must not count
    // as read. SkipTutorial leaves the mark and begins a fade, which Abandon then cuts short.
    if (state.phase == Phase::Showing && isRead) SkipTutorial();
    Abandon();
}

void TutorialController::KillAllTweens() {
    for (const auto* tween : {&dialogBoxPosTween, &dialogBoxScaleTween, &dialogBoxFadeTween,
                              &characterPosTween, &highlightFadeTween, &overlayFadeTween})
        tween->kill();
}

// One step

void TutorialController::ShowStep(const TutorialStep& step) {
    SetupHighlights(step.highlightObjectName);
    SetupClickTargets(step.clickObjectName);
    if (step.showDialogBox) {
        AnimateDialogBox(step);
        SetupCharacter(step);
        view.dialogText->setProperty("text", step.dialogText);
        // Hides the new text until Type() reveals it, starting in the next frame.
        view.dialogText->setProperty("revealed", 0);
        // The handle is kept so that CompleteTyping and leaveStep can stop the routine.
        state.typing = runner.startRoutine([this] { return Type(); });
        SoundManager::playClip(view.popupSound);
    }
    // Comes last, because canTapTarget looks at both the click targets and the highlights set up
    // above.
    UpdateUIState();
}

//! Where a step without a place of its own leaves the item where it is.
static QPointF placeOf(const QQuickItem* item, const QList<QQuickItem*>& places, int id) {
    // QList::value gives null for an id outside the list, negative ones included, so a wrong id in
    // a table does no more than leave the item in place.
    const QQuickItem* place = places.value(id);
    return place ? place->position() : item->position();
}

void TutorialController::AnimateDialogBox(const TutorialStep& step) {
    // The tweens of the step before may still run and would pull the same items to their old
    // places.
    for (const auto* tween :
         {&dialogBoxPosTween, &dialogBoxScaleTween, &dialogBoxFadeTween, &characterPosTween})
        tween->kill();
    QQuickItem* const box = view.dialogBox;
    QQuickItem* const character = view.characterImage;
    box->setVisible(true);
    // Scale and opacity begin at zero for each step, but the position does not: the box glides
    // from where the last step left it.
    box->setScale(0);
    box->setOpacity(0);
    dialogBoxPosTween = host::tween::move(
        box, placeOf(box, view.dialogBoxPositions, step.dialogBoxPositionID), config.animationDuration);
    characterPosTween = host::tween::move(
        character, placeOf(character, view.characterImagePositions, step.characterImagePositionID),
        config.animationDuration);
    dialogBoxScaleTween = host::tween::scale(box, 1, dialogSeconds).ease(Ease::OutBack);
    dialogBoxFadeTween = host::tween::fade(box, 1, dialogSeconds).ease(Ease::Linear);
}

void TutorialController::HideDialogBox() {
    // The two position tweens are left alone here; AnimateDialogBox ends them before it starts new
    // ones.
    dialogBoxScaleTween.kill();
    dialogBoxFadeTween.kill();
    view.dialogBox->setVisible(false);
    view.characterImage->setVisible(false);
}

void TutorialController::SetupCharacter(const TutorialStep& step) {
    // The table may name a character by id or by display name, as the database holds both as keys.
    // An empty name means no narrator and gives no warning.
    const auto character = state.CharacterDatabase.constFind(step.characterName);
    const bool isThere = character != state.CharacterDatabase.cend();
    if (!isThere && !step.characterName.isEmpty())
        VelkLog::Warning(u"[Tutorial] Character not found: '%1'"_s.arg(step.characterName));
    const QString picture = isThere ? character->GetExpression(step.expressionID) : QString();
    if (isThere)
        view.characterNameText->setProperty("text", character->displayName.isNull() ? step.characterName
                                                                                    : character->displayName);
    // Without a picture the old source stays set, but the image is hidden by the next line.
    if (!picture.isEmpty()) view.characterImage->setProperty("source", picture);
    view.characterImage->setVisible(!picture.isEmpty());
}

// Reveals one more character per typingSpeed, from 0 up to and including the count. Ten characters
// at 0.05 seconds take eleven waits, about 0.55 seconds, with a sound at 0, 2, 4, 6, 8 and 10. The
// last wait comes after the whole text is out, so a press in that moment still only ends the
// typing.
host::Routine TutorialController::Type() {
    co_await host::nextFrame();
    const int count = view.dialogText->property("characterCount").toInt();
    for (int shown = 0; shown <= count; ++shown) {
        view.dialogText->setProperty("revealed", shown);
        if (shown % 2 == 0) SoundManager::playClip(view.typingSound, 0.5F);
        co_await host::seconds(config.typingSpeed);
    }
}

void TutorialController::CompleteTyping() {
    // Stopped first, or the routine would overwrite the -1 with its own count at its next turn.
    state.typing.stop();
    view.dialogText->setProperty("revealed", -1);
}

// What is lit up

void TutorialController::SetupHighlights(const QString& targetID) {
    ClearHighlights();
    if (targetID.isEmpty()) return;
    const QList<QQuickItem*> elements = TutorialTargetRegistry::GetHighlightTargets(targetID);
    if (elements.isEmpty())
        VelkLog::Warning(u"[Tutorial] No highlight targets found for: '%1'"_s.arg(targetID));
    for (QQuickItem* element : elements) {
        // The scale at rest, which the pulse multiplies; it has to be read before the pulse begins
        // to change it.
        const double scale = element->scale();
        TutorialState::HighlightInfo highlight{.Element = host::Lifted(element, view.highlightParent)};
        QObject* outline = view.outline->createWithInitialProperties(
            {{u"element"_s, QVariant::fromValue(element)}, {u"colour"_s, config.highLightColor}},
            view.outline->creationContext());
        highlight.Outline = qobject_cast<QQuickItem*>(outline);
        // The outline becomes a sibling of the element rather than its child, so it does not
        // inherit the element's pulsing scale.
        if (highlight.Outline) highlight.Outline->setParentItem(element->parentItem());
        highlight.Pulse = std::make_unique<Pulse>();
        highlight.Pulse->setProperty("period", 2000 * pulseSeconds);
        const Pulse& pulse = *highlight.Pulse;
        // The scale swings between its rest value and 1.05 times that: at rest 0.8 it is 0.82 at
        // amount 0.5 and 0.84 at amount 1. The captured reference outlives the move into the list
        // below, because the Pulse itself lives on the heap. With the element as context, the
        // connection ends when either of them is destroyed.
        QObject::connect(&pulse, &Pulse::amountChanged, element, [&pulse, element, scale] {
            element->setScale(scale * (1 + (pulseScale - 1) * pulse.amount()));
        });
        state.CurrentHighlights.push_back(std::move(highlight));
    }
    highlightFadeTween.kill();
    view.highlightParent->setOpacity(0);
    highlightFadeTween = host::tween::fade(view.highlightParent, 1, config.animationDuration);
}

void TutorialController::putBack(TutorialState::HighlightInfo& highlight) {
    // The pulse goes first, so that it no longer writes the element's scale while the element is
    // returned.
    highlight.Pulse.reset();
    delete highlight.Outline;
    // Held on to beforehand, as it is needed after putBack() when there is no place to return to.
    const QPointer<QQuickItem> element = highlight.Element.item();
    // Nobody else would ever remove what has lost its page
    if (!highlight.Element.putBack() && element) element->deleteLater();
}

void TutorialController::ClearHighlights() {
    // Last first, so that siblings find their order again
    while (!state.CurrentHighlights.empty()) {
        putBack(state.CurrentHighlights.back());
        state.CurrentHighlights.pop_back();
    }
}

//! What lies on a page that is closed meanwhile goes with it.
void TutorialController::returnLostHighlights() {
    auto& lit = state.CurrentHighlights;
    // Runs from the end, so erasing an entry does not shift those still to be looked at: with
    // three entries it visits 2, 1, 0.
    for (size_t i = lit.size(); i-- > 0;) {
        if (lit[i].Element.item() && lit[i].Element.isPlaceShown()) continue;
        putBack(lit[i]);
        lit.erase(lit.begin() + std::ptrdiff_t(i));
    }
}

// What is to be tapped

//! How an element tells of a tap: buttons say `clicked`, a choice of several `selected`.
static QMetaMethod clickSignal(const QQuickItem* element) {
    const QMetaObject* type = element->metaObject();
    // Inherited methods come first in a meta object, so searching from the end prefers a signal of
    // the element's own type to one of its base types.
    for (int i = type->methodCount(); i-- > 0;) {
        const QMetaMethod method = type->method(i);
        if (method.methodType() == QMetaMethod::Signal &&
            (method.name() == "clicked" || method.name() == "selected"))
            return method;
    }
    return {};
}

void TutorialController::SetupClickTargets(const QString& targetID) {
    ClearClickTargets();
    if (targetID.isEmpty()) return;
    const QList<QQuickItem*> elements = TutorialTargetRegistry::GetClickTargets(targetID);
    if (elements.isEmpty()) VelkLog::Warning(u"[Tutorial] No click targets found for: '%1'"_s.arg(targetID));
    const QMetaObject* type = runner.metaObject();
    // The slot is looked up by its text, which the compiler does not check: renaming it in the
    // runner's class means changing it here too.
    const QMetaMethod listener = type->method(type->indexOfSlot("OnClickTargetClicked()"));
    for (QQuickItem* element : elements) {
        TutorialState::ClickTargetInfo target{.Element = element};
        QQuickItem* button = element;
        if (!clickSignal(element).isValid()) {
            // An element with neither signal gets a press area laid over it, at the size it has
            // now; later changes of size are not followed.
            target.AddedButton = button = new host::PressArea(element);
            button->setSize(element->size());
        }
        target.ClickAction = QObject::connect(button, clickSignal(button), &runner, listener);
        state.CurrentClickTargets.push_back(target);
    }
}

void TutorialController::ClearClickTargets() {
    for (const auto& target : state.CurrentClickTargets) {
        // The connection is cut before the added press area is deleted. For elements with a signal
        // of their own only the connection goes, the element stays.
        QObject::disconnect(target.ClickAction);
        delete target.AddedButton;
    }
    state.CurrentClickTargets.clear();
}

// A target counts only while it exists, is visible and lies within the highlight layer. A step
// that names a click target but does not highlight it, or a parent of it, therefore goes on with
// any press.
bool TutorialController::canTapTarget() const {
    const auto& targets = state.CurrentClickTargets;
    return std::any_of(targets.begin(), targets.end(), [this](const auto& target) {
        return target.Element && target.Element->isVisible() &&
               view.highlightParent->isAncestorOf(target.Element);
    });
}

void TutorialController::UpdateUIState() {
    // Where nothing can be tapped any press goes on, or the user would be caught in the dark
    const bool anyPress = !canTapTarget();
    view.lockScreen->setVisible(anyPress);
    view.nextButton->setVisible(anyPress);
}

// Presses

//! The first press shows all of the text, the next one goes on.
void TutorialController::HandleUserInput() {
    if (state.IsTyping())
        CompleteTyping();
    else
        NextStep();
}

void TutorialController::ProcessInput() {
    // Both flags are taken and cleared before the phase is checked, so a press during a fade
    // cannot carry over into the first step.
    const bool wasPressed = std::exchange(isPressed, false);
    const bool wasTargetTapped = std::exchange(isTargetTapped, false);
    if (state.phase != Phase::Showing) return; // a press while the screen grows dark or light is lost
    const host::Input* input = host::Input::instance();
    // The tap is asked first and the press only otherwise, so a frame in which both were heard
    // moves on by one step, not two.
    if (wasTargetTapped)
        NextStep();
    else if (wasPressed || (view.lockScreen->isVisible() && input && input->wentDown(Qt::Key_Space)))
        HandleUserInput();
    // Checked each frame, because a page can close or a target can vanish in the middle of a step.
    // The update after it then lets any press go on.
    returnLostHighlights();
    UpdateUIState();
}
