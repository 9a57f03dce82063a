#pragma once

#include "GameLogic/Mafia/MafiaAction.h"
#include "Games/Kit/GameNetwork.h"

#include "Core/Records/GameResult.h"

class MafiaUIGameManager;

//! Brings the server's messages onto the Mafia table and sends the user's requests. It keeps what the server
//! said last; every message with a snapshot is enough to redraw all seats.
//!
//! Turns and phases begin after their announcement. One that is overtaken by the next never begins.
class Mafia_Network : public GameNetwork {
    Q_OBJECT
    QML_NAMED_ELEMENT(MafiaNetwork)

public:
    using Action = gamelogic::MafiaAction;
    using GameState = gamelogic::MafiaLogicTypes::GameState;
    using GameNetwork::GameNetwork;

    //! Handles a message from the server at once.
    void PacketReceiver(const ObjectForSend& message);

    // Requests. Seats that a request doesn't need are ignored: the server knows who asks. After the end of
    // the game nothing is sent, and by those who watch only the question for the roles.
    void PostToServer_EndPlayerTurn(quint8 actor);
    void PostToServer_MicrophoneActivity(quint8 actor, bool open);
    void PostToServer_SelectProfileTarget(quint8 actor, quint8 selected, quint8 mark);
    void PostToServer_AcceptChallenge(quint8 acceptor, quint8 applicant);
    void PostToServer_ChallengeRequest(quint8 actor, bool asks);
    void PostToServer_ShowHandSticker(quint8 actor, quint8 sticker);
    void PostToServer_SendVote(quint8 voter);
    void PostToServer_CancelVote(quint8 voter);
    void PostToServer_SendInquiryVote(quint8 voter);
    void PostToServer_SendNightAction(quint8 actor, quint8 target);
    void PostToServer_CancelNightTarget(quint8 actor, quint8 target);
    void PostToServer_ChangeNegotiatorEffect(quint8 actor, quint8 effect);
    void PostToServer_GetPlayersRole();
    void PostToServer_GetPlayersReadyForStartGame();
    void askForState() override;
    //! Ends the own speech; nobody else's.
    void skipTurn();

    //! The game runs: a turn or phase has been announced.
    bool HasPhase() const { return m_phases > 0; }
    //! The present inquiry's vote is over.
    bool HasInquiryResult() const { return m_hasInquiryResult; }

    Action action; //!< of the last message
    TurnObject turnObject;
    int FinishGame = -1; //!< the winning team
    int Turn = -1;
    quint8 dayCount = 0;
    quint8 MafiaGunman = 255; //!< as far as the user's team knows
    GameState gameState = GameState::none;
    QList<gamelogic::MafiaPlayerSnapshot> snapshots;
    QList<GameResult> result;
    QList<quint8> playersRole, playersTeam;

protected:
    void HandelData(const ObjectForSend& message) override { PacketReceiver(message); }
    void onFrame() override;

private:
    using Step = void (Mafia_Network::*)();

    bool mayAsk() const;
    Action request() const;
    void ask(TodoEnum code, const Action& action) const;

    void takeTurn();
    void takeDay();
    void takePhase();
    void takeSnapshot() { snapshots = action.PlayersSnapshot; }
    void showDay();
    void refresh();
    void showBoard();
    void startCountdown(const TurnObject& turn, std::function<void()> end = {});
    //! Runs the step if no later phase has begun by then.
    std::function<void()> unlessOvertaken(Step step);
    //! Remembers what the next phase is opened with.
    void openPhase();

    void talkTurn();
    void startTalk();
    void beginTalk();
    void voteOrSpeechTurn();
    void beginTurn();
    void night();
    void beginNight();
    void nightAct();
    void nightActTakenBack();
    //! Nightfall clears the seats: what was chosen during its announcement is marked again.
    void repeatEarlyActs();
    void inquiry();
    host::Routine ShowInquiryPanelByTurn(Action opening, TurnObject turn, bool hasOwnerDied);
    void inquiryVotes();
    void inquiryResult();
    void roles();
    void negotiatorEffect();
    void challengeAccepted();
    void update();
    void end(const ObjectForSend& message);

    void ShowLastNightEvents(const Action& report, const QList<quint8>& dead, bool show,
                             std::function<void()> then);
    //! Seats that are still drawn alive though the last snapshot says otherwise.
    QList<quint8> justDead() const;

    Action m_opening; //!< of the present turn or phase
    TurnObject m_openingTurn;
    //! Of this night, from before it had fallen on the table; with whether it was taken back.
    std::vector<std::pair<gamelogic::NightActionResult, bool>> m_earlyActs;
    bool m_isAnnounced = false;   //!< the present phase is on the table
    bool m_assumesGunman = false; //!< that it is the Godfather: the roles have come, and no phase since
    bool m_hasInquiryResult = false;
    int m_phases = 0;
    int m_talkDay = -1; //!< the last day whose talk has begun
};
