/*
 * Starts the tutorial named by tutorialID, on a key press or after a delay, with start() as the
 * common way into TutorialManager.
 */
#include "Lobby/Tutorials/Developer/TestTutorial.h"

#include "Host/Input/Input.h"
#include "Lobby/Tutorials/TutorialManager.h"
#include "Logging/VelkLog.h"

void TestTutorial::onStarted() {
    if (!autoStartOnAwake) return;
    // The delay runs as a routine, so the wait does not hold up the frames in between.
    startRoutine([this]() -> host::Routine {
        co_await host::seconds(autoStartDelay);
        start();
    });
}

void TestTutorial::onFrame() {
    const host::Input* input = host::Input::instance();
    if (input && input->wentDown(startKey)) start();
}

bool TestTutorial::ValidateTutorialManager() {
    if (TutorialManager::Instance()) return true;
    VelkLog::Error("TutorialManager.Instance is null! Make sure TutorialManager is in the scene.");
    return false;
}

void TestTutorial::start() const {
    // Without a manager the request is logged and dropped.
    if (!ValidateTutorialManager()) return;
    VelkLog::Log("Starting tutorial: " + tutorialID);
    TutorialManager::Instance()->StartTutorial(tutorialID);
}

QStringList TestTutorial::tutorials() {
    // Read from the shipped configuration, so the list needs no running manager.
    QStringList ids;
    for (const auto& file : TutorialConfig::shipped().tutorialFiles)
        ids.append(file.tutorialID);
    return ids;
}

void TestTutorial::forget() const {
    if (ValidateTutorialManager()) TutorialManager::Instance()->ClearData();
}
