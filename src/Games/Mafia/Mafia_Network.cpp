#include "Games/Mafia/Mafia_Network.h"

#include "Games/InGame/GamesTimer.h"
#include "Games/Kit/Table.h"
#include "Games/Mafia/MafiaUIGameManager.h"
#include "Games/Mafia/Narrator/MafiaNarratorSoundManager.h"
#include "Games/Mafia/Opening/Mafia_Loading.h"
#include "Games/Mafia/Opening/Mafia_SetPlayersRole.h"
#include "Games/Mafia/Panels/MafiaUIDialogManager.h"
#include "Games/Mafia/Panels/MafiaUIPlayerInputPanelManager.h"
#include "Games/Mafia/Panels/MafiaUITargetResultPanel.h"
#include "Games/Mafia/Panels/MafiaUIVictoryPanel.h"
#include "Games/Mafia/Seats/MafiaUIGetPlayerEffect.h"
#include "Games/Mafia/Seats/MafiaUIPlayer.h"
#include "Logging/VelkLog.h"

#include <QMetaEnum>

#include <algorithm>

using namespace Qt::StringLiterals;
using enum ObjectForSend::TodoEnum;
using gamelogic::NightEffect;
using HealthState = gamelogic::Mafia_PlayerTypes::PlayerHealthState;

using mafia::manager;

void Mafia_Network::PacketReceiver(const ObjectForSend& message) {
    if (message.code() < Mafia_Server_TalkTurnedPlayer ||
        message.code() > Mafia_Server_ChangeNegotiatorNightEffect)
        return; // the lobby's own news come here too
    Action received;
    TurnObject turn;
    if (!TryDeserializeGameAction(message, received, turn)) return;
    const auto room = Table::room();
    if (room ? room->Id != received.RoomId : !IsOwnRoom(message, received.RoomId)) return;
    action = std::move(received);
    turnObject = turn;
    VelkLog::Log(u"Get Time : %1\n Start Time : %2\n In Todo %3"_s.arg(
        QString::number(turn.LengthTurnMiliSeconds), QString::fromStdString(turn.StartTurnDateTime.toText()),
        QString::fromLatin1(QMetaEnum::fromType<TodoEnum>().valueToKey(message.todo))));

    switch (message.code()) {
    case Mafia_Server_SendRoles:
        return roles();
    case Mafia_Server_TalkTurnedPlayer:
        return talkTurn();
    case Mafia_Server_SetTurnToVotting:
    case Mafia_Server_TalkAccussedPlayer:
    case Mafia_Server_TalkDeadPlayer:
        return voteOrSpeechTurn();
    case Mafia_Server_StartNight:
        return night();
    case Mafia_Server_StartInquiring:
        return inquiry();
    case Mafia_Server_MicrophoneActivity:
    case Mafia_Server_PlayerSelectTarget:
    case Mafia_Server_ChallengeRequest:
    case Mafia_Server_SendVote:
    case Mafia_Server_CancelVote:
        return update();
    case Mafia_Server_AcceptChallenge:
        return challengeAccepted();
    case Mafia_Server_LikeActivity:
        takeDay();
        if (action.PlayerStickerSenderIndex && action.StickerId)
            if (MafiaUIPlayer* sender = manager().Seat(*action.PlayerStickerSenderIndex))
                sender->ShowHandSticker(*action.StickerId);
        return showDay();
    case Mafia_Server_SendNightActResult:
        return nightAct();
    case Mafia_Server_CancelNightActResult:
        return nightActTakenBack();
    case Mafia_Server_ChangeNegotiatorNightEffect:
        return negotiatorEffect();
    case Mafia_Server_GetInquiryVoteCount:
        return inquiryVotes();
    case Mafia_Server_InquiryResult:
        return inquiryResult();
    case Mafia_Server_FinishGame:
        return end(message);
    default:
        return; // requests
    }
}

// Parts of the steps

void Mafia_Network::takeTurn() { Turn = action.Turn ? int(*action.Turn) : Turn; }
void Mafia_Network::takeDay() { dayCount = action.DayCount.value_or(dayCount); }
void Mafia_Network::takePhase() {
    if (action.GameState) gameState = GameState(*action.GameState == 255 ? -1 : int(*action.GameState));
    manager().gameState = gameState;
}
void Mafia_Network::showDay() { manager().panelMafiaUIPlayerInputPanelManager->SetDayNumber(dayCount); }
void Mafia_Network::refresh() { manager().RefreshPlayersUI(); }
void Mafia_Network::showBoard() {
    if (!m_opening.Turn) return;
    manager().panelDialogManager->Fillboardlogs(m_opening.Turn, m_opening.NextTurn, gameState);
}
void Mafia_Network::startCountdown(const TurnObject& turn, std::function<void()> end) {
    manager().timerManager->StartTimer(turn.LengthTurnMiliSeconds, turn.StartTurnDateTime, std::move(end));
}

void Mafia_Network::openPhase() {
    ++m_phases;
    m_earlyActs.clear();
    m_isAnnounced = m_hasInquiryResult = false;
    m_opening = action;
    m_openingTurn = turnObject;
    // Who comes back after the Godfather's death is not told again who followed him
    const auto isDeadGunman = [this](const auto& seat) {
        return seat.Index == MafiaGunman && seat.Health == HealthState::Dead;
    };
    if (std::exchange(m_assumesGunman, false) && std::ranges::any_of(snapshots, isDeadGunman))
        MafiaGunman = 255;
    manager().panelTargetResult->cancelShowYourTurnPanel();
    emit manager().changed(); // who may write
}

std::function<void()> Mafia_Network::unlessOvertaken(Step step) {
    return [this, step, phase = m_phases] {
        if (phase == m_phases) (this->*step)();
    };
}

QList<quint8> Mafia_Network::justDead() const {
    QList<quint8> seats;
    for (const auto& snapshot : snapshots) {
        const MafiaUIPlayer* player = manager().Seat(snapshot.Index);
        if (player && player->isAlive() && snapshot.Health == HealthState::Dead) seats.append(player->index);
    }
    return seats;
}

// Before the first day

void Mafia_Network::roles() {
    playersRole = action.playersRole;
    playersTeam = action.playersTeam;
    manager().SetplayersRole(playersRole);
    m_assumesGunman = true;
    manager().panelLoading->GetIsPlayerFirstDataReceived(true);
    // Later it would cost the turn its countdown
    if (!HasPhase()) startCountdown(turnObject, [this] { PostToServer_GetPlayersReadyForStartGame(); });
}

// By day

void Mafia_Network::talkTurn() {
    const bool wasSeen = !snapshots.isEmpty();
    takeTurn();
    takeDay();
    takePhase();
    showDay();
    takeSnapshot();
    openPhase();
    manager().panelMafiaUIPlayerInputPanelManager->SetPanel_NoneAction(); // the night's buttons are over
    manager().panelMafiaUIPlayerInputPanelManager->ChangeChallengeState(false, false, {});
    // Later turns of a day carry the same flags
    const bool isFirst = std::exchange(m_talkDay, int(dayCount)) != dayCount && wasSeen;
    const QList<quint8> dead = action.DeadPlayersAtNight.isEmpty() ? justDead() : action.DeadPlayersAtNight;
    ShowLastNightEvents(action, dead, isFirst && action.showInquiryAccess,
                        unlessOvertaken(&Mafia_Network::startTalk));
}

void Mafia_Network::startTalk() {
    manager().panelSetplayersRole->EndFirstShowRole();
    showBoard();
    manager().DecidedForStates(gameState);
    manager().narrator->TalkNarrator(gameState, unlessOvertaken(&Mafia_Network::beginTalk));
}

void Mafia_Network::beginTalk() {
    refresh();
    startCountdown(m_openingTurn);
    if (m_opening.NextTurn)
        manager().panelTargetResult->ShowYourTurn(*m_opening.NextTurn, manager().timerManager->remaining());
}

void Mafia_Network::voteOrSpeechTurn() {
    takeTurn();
    takePhase();
    takeDay();
    takeSnapshot();
    openPhase();
    manager().narrator->TalkNarrator(gameState, unlessOvertaken(&Mafia_Network::beginTurn));
}

void Mafia_Network::beginTurn() {
    manager().panelSetplayersRole->EndFirstShowRole();
    showBoard();
    manager().DecidedForStates(gameState);
    refresh();
    startCountdown(m_openingTurn);
    showDay();
}

void Mafia_Network::update() {
    takeDay();
    takeSnapshot();
    showDay();
    if (gameState != GameState::Night || manager().OwnerTeam() == MafiaUIGameManager::GameTeams::Bad)
        refresh();
}

void Mafia_Network::challengeAccepted() {
    takeDay();
    takeSnapshot();
    refresh();
    showDay();
    if (!action.Turn) return;
    m_opening.NextTurn = action.NextTurn;
    showBoard();
    // The challenger speaks before whoever was told to get ready
    if (action.NextTurn)
        manager().panelTargetResult->ShowYourTurn(*action.NextTurn, manager().timerManager->remaining());
}

// By night

void Mafia_Network::night() {
    takePhase();
    takeDay();
    takeSnapshot();
    openPhase();
    manager().mafiaTeamAct = MafiaUIGameManager::MafiaNightAct::none;
    const auto begin = unlessOvertaken(&Mafia_Network::beginNight);
    MafiaNarratorSoundManager& narrator = *manager().narrator;
    if (action.IsArmoredLostHisSheild) {
        narrator.OnAromreManExecuted(begin);
        manager().panelTargetResult->ShowPopularPanel(
            u"بازیکن زره پوش است"_s, u"بازیکن مورد نظر زره پوش بود و از بازی خارج نشد"_s,
            manager().RoleRecord(MafiaUIGameManager::PlayerRole::Armored)->icon, 5);
    } else if (const QList<quint8> executed = justDead(); !executed.isEmpty()) {
        narrator.OnPlayerExecuted(gameState, begin, executed.first());
    } else {
        narrator.TalkNarrator(gameState, begin);
    }
}

void Mafia_Network::beginNight() {
    manager().panelSetplayersRole->EndFirstShowRole();
    if (m_opening.GunmanMafia) manager().SetGunmanInMafiaTeam(MafiaGunman, *m_opening.GunmanMafia);
    manager().panelDialogManager->CleanBoard();
    manager().panelDialogManager->Fillboardlogs({}, {}, gameState);
    if (manager().OwnerTeam() == MafiaUIGameManager::GameTeams::Good) manager().HideMafiaData();
    refresh();
    manager().DecidedForStates(gameState);
    repeatEarlyActs();
    startCountdown(m_openingTurn);
    showDay();
}

void Mafia_Network::repeatEarlyActs() {
    m_isAnnounced = true;
    for (const auto& [result, isWithdrawal] : std::exchange(m_earlyActs, {})) {
        const bool opensNotice = result.Effect == NightEffect::Investigated ||
                                 result.Effect == NightEffect::Reported ||
                                 result.Effect == NightEffect::Negotiated;
        if (isWithdrawal)
            manager().CnacelNightAct(result);
        else if (!opensNotice)
            manager().RefreshPlayersStatesAtNight(result);
    }
}

void Mafia_Network::nightActTakenBack() {
    if (!action.ActResult) return;
    if (!m_isAnnounced) m_earlyActs.emplace_back(*action.ActResult, true);
    manager().CnacelNightAct(*action.ActResult);
}

void Mafia_Network::nightAct() {
    if (action.ActResult) {
        if (!m_isAnnounced) m_earlyActs.emplace_back(*action.ActResult, false);
        manager().RefreshPlayersStatesAtNight(*action.ActResult);
    }
    manager().panelMafiaUIPlayerInputPanelManager->SetDayNumber(action.DayCount.value_or(0));
}

void Mafia_Network::negotiatorEffect() {
    MafiaUIPlayer* owner = manager().ownerPlayer;
    if (!owner || !owner->hasRole(MafiaUIGameManager::PlayerRole::Negotiator)) return;
    if (action.NegotiatorNightEffect)
        owner->roleData->changeNegotiationNightEffect(NightEffect(*action.NegotiatorNightEffect));
    if (action.NegotiatorNightEffectActivity) owner->CanActAtNight = *action.NegotiatorNightEffectActivity;
    for (const MafiaUIPlayer* player : manager().players) // chosen for the other deed
        if (player->mafiaUIGetPlayerEffect->canConfirm()) player->mafiaUIGetPlayerEffect->Reset();
    manager().panelMafiaUIPlayerInputPanelManager->ChangenegotiationIcon();
}

// At dawn

void Mafia_Network::inquiry() {
    takeSnapshot();
    takePhase();
    takeDay();
    openPhase();
    manager().panelSetplayersRole->EndFirstShowRole();
    manager().DecidedForStates(gameState);
    const bool hasDied = manager().ownerPlayer && justDead().contains(manager().ownerPlayer->index);
    refresh();
    manager().panelMafiaUIPlayerInputPanelManager->SetPanel_NoneAction();
    showDay();
    manager().panelDialogManager->CleanBoard();
    manager().panelDialogManager->Fillboardlogs({}, {}, gameState);
    startCountdown(turnObject);
    startRoutine(ShowInquiryPanelByTurn(action, turnObject, hasDied));
}

//! First what the night has brought, then the vote.
host::Routine Mafia_Network::ShowInquiryPanelByTurn(Action opening, TurnObject turn, bool hasOwnerDied) {
    const int phase = m_phases;
    double closeTime = turn.LengthTurnMiliSeconds / 1000 - 1;
    if (opening.showInquiryAccess) closeTime /= 2;
    co_await host::seconds(1);
    if (phase != m_phases) co_return;
    if (!m_hasInquiryResult)
        ShowLastNightEvents(opening, opening.DeadPlayersAtNight, opening.showInquiryAccess, {});
    if (hasOwnerDied) {
        co_await host::seconds(4);
        if (phase == m_phases) manager().ownerPlayer->TellShot();
        co_return; // the dead have no vote
    }
    VelkLog::Log(u"[ShowInquiryPanelByTurn] Show panel activity was %1"_s.arg(opening.showInquiryAccess));
    if (!opening.showInquiryAccess) co_return;
    VelkLog::Log(u"[ShowInquiryPanelByTurn] Inquiry timer %1"_s.arg(closeTime));
    // Who comes late has only the rest of the time
    co_await host::seconds(manager().timerManager->remaining() - closeTime);
    const double left = manager().timerManager->remaining();
    if (phase != m_phases || gameState != GameState::Inquiry || m_hasInquiryResult || left <= 0) co_return;
    manager().panelTargetResult->ShowInquiryPanel(std::min(closeTime, left));
    refresh();
}

void Mafia_Network::inquiryVotes() {
    takeSnapshot();
    takePhase();
    refresh();
    if (!action.inquiryResult) return;
    VelkLog::Log(u"Vote :=>%1"_s.arg(action.inquiryResult->VottersCount));
    manager().panelTargetResult->UpdateVoteInInquiryPanel(action.inquiryResult->VottersCount);
}

void Mafia_Network::inquiryResult() {
    m_hasInquiryResult = true;
    refresh();
    if (const auto& outcome = action.inquiryResult)
        VelkLog::Log(u"INQUIRY Result : %1\n DeadMafias:%2\n DeadsCitizen:%3"_s.arg(outcome->IsCurrect)
                         .arg(outcome->MafiaDeadsCount)
                         .arg(outcome->CitizenDeadsCount));
    if (const auto& outcome = action.inquiryResult; outcome && outcome->IsCurrect) {
        manager().panelTargetResult->ShowInquiryResultPanel(u"نتیجه استعلام"_s, outcome->MafiaDeadsCount,
                                                            outcome->CitizenDeadsCount, 9);
        manager().narrator->InquiryReport(outcome->MafiaDeadsCount, outcome->CitizenDeadsCount);
    } else if (outcome) {
        manager().panelTargetResult->ShowPopularPanel(
            u"نتیجه استعلام"_s, u"رای‌ها کافی نبود و استعلام گرفته نشد"_s, {},
            4);
    }
    startCountdown(turnObject);
}

void Mafia_Network::ShowLastNightEvents(const Action& report, const QList<quint8>& dead, bool show,
                                        std::function<void()> then) {
    if (report.DayCount.value_or(dayCount) < 2 || !show) {
        if (then) then();
        return;
    }
    QStringList lines;
    for (const quint8 seat : dead)
        lines.append(u"بازیکن %1 کشته شد"_s.arg(seat + 1));
    QString body = dead.isEmpty() ? u"شب گذشته شب آرومی بود و کسی کشته نشد"_s : lines.join(u"، "_s);
    if (report.IsNegotiated) body += u" و در شب گذشته مذاکره صورت گرفت"_s;
    MafiaUITargetResultPanel& notices = *manager().panelTargetResult;
    manager().narrator->NightReport(std::move(then), dead, report.IsNegotiated);
    notices.ShowPopularPanel(u"گزارش شب گذشته"_s, body, dead.isEmpty() ? notices.quietNight : notices.shot,
                             4);
}

// The end

void Mafia_Network::end(const ObjectForSend& message) {
    takeSnapshot();
    openPhase();
    if (action.FinishGame) FinishGame = quint8(*action.FinishGame);
    gameState = manager().gameState = GameState::FinishGame;
    if (const QList<GameResult> results = takeResults(message); !results.isEmpty())
        result = results;
    else
        VelkLog::Error(u"GameResult value was invalid !"_s);

    manager().panelSetplayersRole->EndFirstShowRole();
    manager().HideNight();
    manager().ResetNightLayers();
    refresh();
    manager().narrator->TalkBeforeFinishGame(
        [this] { manager().panelVictory->StartVictory(quint8(FinishGame)); }, action.DeadPlayersAtNight,
        FinishGame, action.IsNegotiated);
}
