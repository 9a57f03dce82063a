#pragma once

#include "MafiaInquiry.h"
#include "MafiaTimerManager.h"
#include "Mafia_Player.h"

#include "GameLogic/Random.h"

#include <optional>

namespace gamelogic {

//! One game of Mafia: seats, roles, phases, votes, nights and the winner. It has no clock: its host ends
//! turns (EndPlayerTurn), nights (EndNight) and inquiries (EndInquiry) when their time is up, and a phase
//! that nobody has a turn in passes within the same call.
//!
//! A refused request returns false, or no result, and changes nothing; so does a seat that there isn't.
//! Used on one thread.
class MafiaLogic : public MafiaLogicTypes {
public:
    using PlayerRole = Mafia_Player::PlayerRole;
    using PlayerGameState = Mafia_Player::PlayerGameState;
    using PlayerPtr = std::unique_ptr<Mafia_Player>;

    //! A game of the ten usual roles. `random` deals them; DebugMode deals them in the order of the seats.
    explicit MafiaLogic(Random& random, bool DebugMode = false);
    //! A game with a seat for each of the roles. Empties the list.
    MafiaLogic(Random& random, QList<PlayerRole>& DifferentPlayersRole, bool DebugMode = false);
    MafiaLogic(const MafiaLogic&) = delete;
    MafiaLogic& operator=(const MafiaLogic&) = delete;

    static GameTeams GetTeamForRole(PlayerRole role);
    //! More than half of them.
    static int GetAverageOfPlayers(int playerCount) { return playerCount / 2 + 1; }

    const std::vector<PlayerPtr>& Players() const { return players; }
    //! Null when there is no such seat.
    Mafia_Player* Seat(int index) const;
    int LivingCount() const;
    int LivingCount(GameTeams team) const;
    QList<MafiaPlayerSnapshot> GetPlayersSnapshot() const;

    // Turns and phases
    int GetTurn();
    std::optional<int> GetNextTurn() const;
    QList<quint8> GetAllTurns() const;
    //! The first speaker moves round the table from day to day, and so does the direction.
    void GenerateTurnOrder(int dayIndex);
    //! Of the seats that are alive, in their order; -1 without any.
    static int FirstSpeaker(const QList<int>& living, int dayIndex);
    bool EndPlayerTurn(int playerIndex);
    void GameStateManager();
    void DecidedForStates(GameState newState);
    void CheckFinishGame();
    void ResetPlayersAction();

    // The inquiry at dawn
    void EndInquiry();
    bool EndInquiring();
    bool VoteForInquiry(int playerIndex) { return _inquiry.GetVote(playerIndex); }
    MafiaInquiryResult GetInquiryVoteCount() const { return _inquiry.GetInquiryVoteCount(); }
    MafiaInquiryResult GetInquiryResult() { return _inquiry.GetInquiryResult(); }
    bool GetShowInquiryAccess() const { return showInquiryAccess; }

    // Lengths
    int GetTimeLength() { return _timeManager.GetTimeLength(); }
    int GetInwuiryResultTime() const { return _timeManager.GetInwuiryResultTime(); }
    int GetTimeLengthShowRole() const { return _timeManager.GetTimeLengthShowRole(); }

    // What players ask for by day
    bool ChallengeRequest(int playerIndex);
    bool CancelChallenge(int playerIndex);
    bool AcceptChallengeRequest(int PlayerAcceptorIndex, int PlayerApplicantorIndex);
    //! For the player whose turn it is.
    bool VotingToPlayers(int VoterPlayerIndex);
    bool CancelVote(int VoterPlayerIndex);
    void TakePlayersToVindicationByVotes(Mafia_Player& player);
    bool IsPlayerInAccuseds(int playerIndex) const;
    void KillPlayerByExecution(Mafia_Player& player);
    bool MicroPhoneActivity(int PlayerIndex, bool Activity);
    bool GetPlayerMicrophoneActivity(int PlayerIndex) const;
    bool GetPlayerSpeakerActivity(int PlayerIndex) const;
    bool ChangePlayerTarget(int SelectorPlayerIndex, int SelectedPlayerIndex, int TargetMode);
    bool CanPlayerShowSticker(int playerIndex) const;

    // The night
    std::optional<NightActionResult> SubmitNightTarget(int actorIndex, int targetIndex);
    NightActionResult CancelNightTarget(int actorIndex, int targetIndex);
    NightEffect ChangeNegotiatorAct(int index, NightEffect newEffect);
    bool GetNightActActivity(int index) const;
    bool EndNight();
    void RunActsByOrder();
    void HandlePlayersEfffects(Mafia_Player& target, bool healed, bool killedByMafia, bool killedBySniper);
    void KillPlayerByShot(Mafia_Player& player);
    //! Gives the Bad team's gun to the first in rank who lives.
    void SetGunToCurrectPlayer();
    quint8 GetGunmanMafia() const; //!< 255: nobody
    void StartNegotiation();
    //! True once, for the announcement.
    bool IsNegotiateHappened();
    void ChangeMafiaNightActMode(MafiaNightAct newAct) { mafiaNightAct = newAct; }
    void ResetPlayersNightActions();
    const QList<quint8>& GetDeadPlayersAtNight() const { return DeadPlayersAtAnyState; }

    static constexpr int dayAccessToTarget = 1; //!< first day with night actions, challenges, inquiries

    GameTeams FinishGame = GameTeams::None; //!< the winner
    GameState gameState = GameState::none;
    quint8 Day = 0;
    bool IsArmoredLostHisSheild = false;
    std::vector<Mafia_Player*> accusedsPlayers;
    Mafia_Player* PlayerChallenge = nullptr; //!< speaks after, or instead of, the one whose turn it is
    Mafia_Player* TrialPlayer = nullptr;
    QList<int> turnOrder; //!< its head is the current turn
    QList<int> turnOrderInVoteState;
    QList<int> accusedsPlayersTurn;
    int turn = -1;
    MafiaNightAct mafiaNightAct = MafiaNightAct::none;
    QList<quint8> DeadPlayersAtAnyState;
    struct {
        bool happened = false;
        bool told = false;
    } NegotiateState;

    MafiaTimerManager _timeManager{*this};

private:
    void SetupPlayersAndRoles(QList<PlayerRole>& rolesConfig, bool DebugMode);
    void Start_Day();
    void Start_Voting();
    void Start_Vindication();
    void Start_FinalVote();
    void Start_Execution();
    void Start_Night();
    void Start_Inquiry();
    void choosePlayerForTrial();
    void takeTurnsOfAccused();
    void clearVotes();
    Mafia_Player* firstWith(PlayerRole role) const;

    Random& random;
    std::vector<PlayerPtr> players;
    MafiaInquiry _inquiry{*this};
    bool showInquiryAccess = false;
};

} // namespace gamelogic
