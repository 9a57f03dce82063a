#pragma once

#include "MafiaTypes.h"

#include "Core/Records/Field.h"

namespace gamelogic {

class MafiaLogicInterface;

//! The answer to one choice of the night.
struct NightActionResult {
    Q_GADGET
public:
    FIELD(Mafia_PlayerTypes::PlayerRole, ActorRole) = Mafia_PlayerTypes::PlayerRole::None;
    FIELD(NightEffect, Effect) = NightEffect::None;
    FIELD(MafiaLogicTypes::MafiaNightAct, MafiaNightAct) = MafiaLogicTypes::MafiaNightAct::none;
    FIELD(bool, NightActActivity) = true; //!< the actor may still act tonight
    FIELD(bool, IsActDone) = false;       //!< false: refused, nothing has changed
    FIELD(bool, ActResult) = false;       //!< what the action found out
    FIELD(QList<quint8>, TargetsIndex);
    FIELD(quint8, actorIndex) = 255;
    FIELD(QString, Message) = QStringLiteral("");
};

//! How one seat stands. Every client gets those of all seats, roles included: never log them.
struct MafiaPlayerSnapshot {
    Q_GADGET
public:
    FIELD(quint8, Index) = 0;
    FIELD(Mafia_PlayerTypes::PlayerRole, Role) = Mafia_PlayerTypes::PlayerRole::None;
    FIELD(Mafia_PlayerTypes::PlayerHealthState, Health) = Mafia_PlayerTypes::PlayerHealthState::Dead;
    FIELD(Mafia_PlayerTypes::PlayerTarget, Target) = Mafia_PlayerTypes::PlayerTarget::none;
    FIELD(MafiaLogicTypes::GameTeams, Team) = MafiaLogicTypes::GameTeams::None;
    FIELD(Mafia_PlayerTypes::PlayerGameState, State) = Mafia_PlayerTypes::PlayerGameState::none;
    FIELD(bool, IsNightActActive) = false;
    FIELD(bool, IsRequestForChallenge) = false;
    FIELD(bool, IsChallengeAccepted) = false;
    FIELD(bool, IsPlayerAccused) = false;
    FIELD(bool, IsPlayerVoted) = false;
    FIELD(quint8, VoteCount) = 0;
    FIELD(bool, IsCurrentTurn) = false;
};

struct MafiaInquiryResult {
    Q_GADGET
public:
    FIELD(bool, IsCurrect) = false; //!< a majority asked for it
    FIELD(quint8, VottersCount) = 0;
    FIELD(quint8, MafiaDeadsCount) = 0;
    FIELD(quint8, CitizenDeadsCount) = 0;
};

//! What every Mafia message carries, in both directions. Of the members, each message fills those that it
//! needs.
struct MafiaAction {
    Q_GADGET
public:
    MafiaAction() = default;
    //! For the server's messages: with the state of the game.
    explicit MafiaAction(const MafiaLogicInterface& logic);

    FIELD(qint64, Id) = 0; //!< the sender's present
    FIELD(qint64, RoomId) = 0;
    FIELD(int, UserId) = 0;
    FIELD(std::optional<quint8>, ChairNumber);
    FIELD(std::optional<DateTime>, ActionDateTime);
    FIELD(std::optional<quint8>, Turn); //!< the sender's seat; from the server, whose turn it is
    FIELD(std::optional<quint8>, NextTurn);
    FIELD(std::optional<quint8>, GameState); //!< 255: none
    FIELD(std::optional<quint8>, DayCount);
    FIELD(std::optional<quint8>, PlayerStickerSenderIndex);
    FIELD(std::optional<quint8>, StickerId);
    FIELD(std::optional<quint8>, SelectedPlayerIndexForTarget);
    FIELD(std::optional<quint8>, PlayerTargetMode);
    FIELD(std::optional<bool>, MicrophoneAcrivity);
    FIELD(std::optional<bool>, ChallengeAcrivity);
    FIELD(std::optional<quint8>, SelectedChallengePlayerIndex);
    FIELD(QList<quint8>, playersRole); //!< by seat
    FIELD(QList<quint8>, playersTeam);
    FIELD(QList<::gamelogic::MafiaPlayerSnapshot>, PlayersSnapshot);
    FIELD(std::optional<quint8>, GunmanMafia);
    FIELD(std::optional<quint8>, NightActor);
    FIELD(std::optional<quint8>, NightTarget);
    FIELD(std::optional<quint8>, NegotiatorNightEffect);
    FIELD(std::optional<bool>, NegotiatorNightEffectActivity);
    FIELD(std::optional<::gamelogic::NightActionResult>, ActResult);
    FIELD(QList<quint8>, DeadPlayersAtNight);
    FIELD(std::optional<int>, FinishGame); //!< the winning team
    FIELD(bool, showInquiryAccess) = false;
    FIELD(std::optional<::gamelogic::MafiaInquiryResult>, inquiryResult);
    FIELD(bool, IsArmoredLostHisSheild) = false;
    FIELD(bool, IsNegotiated) = false;
};

} // namespace gamelogic
