#pragma once

#include "Host/Frame/Routine.h"
#include "Host/Layout/Lifted.h"
#include "Lobby/Tutorials/TutorialData.h"
#include "UI/Theme/Pulse.h"

#include <QHash>
#include <QPointer>

#include <memory>
#include <optional>
#include <vector>

//! Where the tutorials are.
struct TutorialState {
    enum class Phase {
        Idle,
        Starting, //!< the screen grows dark
        Showing,  //!< a step
        Finishing //!< the screen grows light
    };
    //! A lit element and its way back.
    struct HighlightInfo {
        host::Lifted Element;
        QPointer<QQuickItem> Outline;
        std::unique_ptr<::Pulse> Pulse;
    };
    struct ClickTargetInfo {
        QPointer<QQuickItem> Element;
        QMetaObject::Connection ClickAction;
        QPointer<QQuickItem> AddedButton; //!< for an element that is none itself
    };

    QHash<QString, CharacterData> CharacterDatabase;
    QHash<QString, TutorialData> TutorialDatabase;
    Phase phase = Phase::Idle;
    std::optional<TutorialData> CurrentTutorial;
    QString CurrentTutorialID;
    int CurrentStepIndex = 0;
    host::RoutineHandle typing;
    std::vector<HighlightInfo> CurrentHighlights;
    std::vector<ClickTargetInfo> CurrentClickTargets;

    bool IsActive() const { return phase != Phase::Idle; }
    bool IsTyping() const { return typing.isRunning(); }
    //! Null before the first and after the last one.
    const TutorialStep* CurrentStep() const {
        const bool isThere = CurrentTutorial && CurrentStepIndex < CurrentTutorial->steps.size();
        return isThere ? &CurrentTutorial->steps[CurrentStepIndex] : nullptr;
    }
};
