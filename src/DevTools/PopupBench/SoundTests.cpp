/*
 * Adds the sound tests and holds the routines that play several sounds with pauses between them.
 * Each verdict rests on the bool that the play calls return, which goes to checkHeard(), or to
 * check() for the mute test. Single sounds are judged within the action, the sequences at the end
 * of their routine.
 */
#include "DevTools/PopupBench/PopupTestManager.h"

using host::Routine;
using host::seconds;
using Sounds = PopupSoundManager;

void PopupTestManager::addSoundTests() {
    m_family = "Sounds";
    struct Single {
        const char* name;
        const char* label;
        bool (Sounds::*play)();
    };
    const Single tests[] = {
        {"TestSoundDialog", "Sound Dialog Show", &Sounds::PlayDialogShow},
        {"TestSoundDialogConfirm", "Sound Dialog Confirm", &Sounds::PlayDialogConfirm},
        {"TestSoundDialogCancel", "Sound Dialog Cancel", &Sounds::PlayDialogCancel},
        {"TestSoundNotification", "Sound Notification Show", &Sounds::PlayNotificationShow},
        {"TestSoundNotificationClick", "Sound Notification Click", &Sounds::PlayNotificationClick},
        {"TestSoundLoading", "Sound Loading Show", &Sounds::PlayLoadingShow},
        {"TestSoundButtonClick", "Sound Button Click", &Sounds::PlayButtonClick},
        {"TestSoundBackgroundClick", "Sound Background Click", &Sounds::PlayBackgroundClick},
    };
    for (const Single& test : tests)
        add(test.name, testing(test.label),
            [this, test] { checkHeard(test.label, (Sounds::Instance()->*test.play)()); });
    add("TestSoundMuteToggle", "Testing mute...", [this] {
        auto* sounds = Sounds::Instance();
        // Muting is a setting of the shared sound manager, so the user's own value is kept here
        // and put back before the result is recorded.
        const bool original = sounds->IsMuted;
        Log(QString("Original mute state: %1").arg(original ? "True" : "False"));
        sounds->IsMuted = true;
        Log("Muted - playing sound (should not be heard)");
        const bool whenMuted = sounds->PlayDialogShow();
        sounds->IsMuted = false;
        Log("Unmuted - playing sound (should be heard)");
        const bool whenUnmuted = sounds->PlayDialogShow();
        sounds->IsMuted = original;
        // Both halves must hold. If both go wrong, the reason given is the sound that played while
        // muted.
        check("Sound Mute Toggle", !whenMuted && whenUnmuted,
              whenMuted ? "A muted sound was played" : "Nothing was played after unmuting");
    });
    // This test and the next only start a routine, so their results arrive after run() has
    // returned. RunSoundTests does not include them.
    add("TestSoundToast", "Testing toast sounds...", [this] { startRoutine(PlayToastSoundsSequence()); });
    add("TestSoundAllSequence", "Testing all sounds in sequence...",
        [this] { startRoutine(PlayAllSoundsSequence()); });
}

Routine PopupTestManager::PlayToastSoundsSequence() {
    bool heard = true;
    for (const ToastType type : {ToastType::Success, ToastType::Error, ToastType::Warning, ToastType::Info}) {
        if (type != ToastType::Success) co_await seconds(0.5);
        // The play call stands left of && so that it is made even after an earlier sound failed;
        // the other way round, the rest would be skipped.
        heard = Sounds::Instance()->PlayToastSound(type) && heard;
    }
    checkHeard("Sound Toast All Types", heard);
}

Routine PopupTestManager::PlayAllSoundsSequence() {
    // std::function lets member functions and the lambda, which supplies the toast type, share one
    // array.
    const std::function<bool(Sounds*)> sounds[] = {
        &Sounds::PlayDialogShow,
        &Sounds::PlayDialogHide,
        &Sounds::PlayDialogConfirm,
        &Sounds::PlayDialogCancel,
        [](Sounds* all) { return all->PlayToastSound(ToastType::Success); },
        &Sounds::PlayNotificationShow,
        &Sounds::PlayNotificationClick,
        &Sounds::PlayLoadingShow,
        &Sounds::PlayLoadingHide,
        &Sounds::PlayButtonClick,
        &Sounds::PlayBackgroundClick,
    };
    bool heard = true;
    for (const auto& play : sounds) {
        // The first sound is recognised by its address, so the loop variable must stay a
        // reference. Eleven sounds have ten pauses, 3 seconds in all.
        if (&play != sounds) co_await seconds(0.3);
        heard = play(Sounds::Instance()) && heard;
    }
    checkHeard("Sound All Sequence", heard);
}
