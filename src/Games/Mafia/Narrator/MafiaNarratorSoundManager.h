#pragma once

#include "GameLogic/Mafia/MafiaTypes.h"
#include "Games/Kit/TableWidget.h"
#include "Host/Audio/AudioClip.h"

#include <QList>

#include <functional>

class MafiaUISoundManager;

//! Announces what happens. Announcements that something follows stop the turn's countdown: what follows
//! begins the next one.
class MafiaNarratorSoundManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using GameState = gamelogic::MafiaLogicTypes::GameState;
    using Action = std::function<void()>;
    //! A piece of an announcement. Without a clip it is only written.
    struct Phrase {
        QString clip; //!< in `assets/sounds/narrator`
        QString words;
    };
    using SceneComponent::SceneComponent;

    void PlayWellComeToGame();
    //! A phase is announced when it begins; later turns in it go on at once. Last words always are.
    void TalkNarrator(GameState state, Action action);
    void OnPlayerExecuted(GameState state, Action action, int deadPlayer);
    void OnAromreManExecuted(Action action);
    void NightReport(Action action, const QList<quint8>& deadPlayers, bool negotiated);
    void InquiryVote();
    void InquiryReport(int mafiaDead, int citizenDead);
    void TalkBeforeFinishGame(Action action, const QList<quint8>& deadPlayers, int winnerTeam,
                              bool negotiated);

    //! One clip of them all. Null for none, and when they differ in sample rate or channels.
    static host::AudioClipPtr MergeAudioClips(const std::vector<host::AudioClipPtr>& clips);

protected:
    void onCreated() override;

private:
    void announce(const QList<Phrase>& phrases, Action action = {});

    GameState PreviousState = GameState::none;
    MafiaUISoundManager* m_sounds = nullptr;
};
