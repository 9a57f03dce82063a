#include "Games/Mafia/Narrator/MafiaNarratorSoundManager.h"

#include "Games/InGame/GamesTimer.h"
#include "Games/Mafia/MafiaUIGameManager.h"
#include "Games/Mafia/Mafia_Network.h"
#include "Games/Mafia/Narrator/MafiaUISoundManager.h"
#include "Games/Mafia/Seats/MafiaUIPlayer.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

const QString audioWellComeToGame = u"به شهر مافیا خوش آمدید"_s;
const QString audioStartTalking = u"صحبت شروع می‌شود، از بازیکن شماره"_s;
const QString audioStartVoting = u"رای‌گیری شروع می‌شود، از بازیکن شماره"_s;
const QString audioStartNight = u"شب می‌شود"_s;
const QString audioPlayerNumber = u"بازیکن شماره"_s;
const QString audioWereLeaveTheGame = u"از بازی خارج شد"_s;
const QString audioArmoredDoesntLeaveTheGame = u"زره‌پوش است و در بازی می‌ماند"_s;
const QString audioLastTalkingPlayerNumber = u"حرف آخر بازیکن شماره"_s;
const QString audioLastNight = u"شب گذشته"_s;
const QString audioLastNightNoOneDead = u"شب گذشته کسی کشته نشد"_s;
const QString andLastNightNegotiateHappened = u"و شب گذشته مذاکره صورت گرفت"_s;
const QString audioVoteForInquiry = u"برای استعلام رای بدهید"_s;
const QString audioUntillToday = u"تا امروز"_s;
const QString audioCitiaen = u"شهروند"_s;
const QString audioAnd = u"و"_s;
const QString audioMafia = u"مافیا"_s;
const QString audioCitizenWin = u"شهر برنده شد"_s;
const QString audioMafiaWin = u"مافیا برنده شد"_s;

//! The spoken numbers; nothing for what none of them says.
QString number(int value) { return value >= 1 && value <= 10 ? QString::number(value) : QString(); }
QString seat(int index) { return number(index + 1); }

QStringList seats(const QList<quint8>& players) {
    QStringList numbers;
    for (const quint8 player : players) {
        if (!numbers.isEmpty()) numbers.append(audioAnd);
        numbers.append(seat(player));
    }
    return numbers;
}

} // namespace

void MafiaNarratorSoundManager::onCreated() { m_sounds = object()->component<MafiaUISoundManager>(); }

void MafiaNarratorSoundManager::announce(const QStringList& clips, Action action) {
    if (action) MafiaUIGameManager::head->timerManager->CancelTimer();
    m_sounds->PlaySound(clips, std::move(action));
}

void MafiaNarratorSoundManager::PlayWellComeToGame() {
    if (MafiaUIGameManager::head->network->dayCount == 0) announce({audioWellComeToGame});
}

void MafiaNarratorSoundManager::TalkNarrator(GameState state, Action action) {
    const bool hasBegun = std::exchange(PreviousState, state) == state;
    const QString speaker = seat(MafiaUIGameManager::head->network->Turn);
    switch (state) {
    case GameState::DayTalking:
    case GameState::Vindication:
        if (!hasBegun) return announce({audioStartTalking, speaker}, action);
        break;
    case GameState::Vote:
    case GameState::FinalVote:
        if (!hasBegun) return announce({audioStartVoting, speaker}, action);
        break;
    case GameState::Execution:
        return announce({audioLastTalkingPlayerNumber, speaker}, action);
    case GameState::Night:
        if (!hasBegun) return announce({audioStartNight}, action);
        break;
    default:
        break;
    }
    action();
}

void MafiaNarratorSoundManager::OnPlayerExecuted(GameState, Action action, int deadPlayer) {
    announce({audioPlayerNumber, seat(deadPlayer), audioWereLeaveTheGame, audioAnd, audioStartNight}, action);
}

void MafiaNarratorSoundManager::OnAromreManExecuted(Action action) {
    const auto& players = MafiaUIGameManager::head->players;
    const auto armored = std::ranges::find_if(players, [](const MafiaUIPlayer* player) {
        return player->hasRole(gamelogic::Mafia_PlayerTypes::PlayerRole::Armored);
    });
    announce({audioPlayerNumber, armored == players.end() ? QString() : seat((*armored)->index),
              audioArmoredDoesntLeaveTheGame, audioAnd, audioStartNight},
             action);
}

void MafiaNarratorSoundManager::NightReport(Action action, const QList<quint8>& deadPlayers,
                                            bool negotiated) {
    QStringList clips{audioLastNightNoOneDead};
    if (!deadPlayers.isEmpty())
        clips = QStringList{audioLastNight, audioPlayerNumber} + seats(deadPlayers) +
                QStringList{audioWereLeaveTheGame};
    if (negotiated) clips.append(andLastNightNegotiateHappened);
    announce(clips, action);
}

void MafiaNarratorSoundManager::InquiryVote() { announce({audioVoteForInquiry}); }

void MafiaNarratorSoundManager::InquiryReport(int mafiaDead, int citizenDead) {
    QStringList clips{audioUntillToday};
    if (citizenDead > 0) clips += {number(citizenDead), audioCitiaen};
    if (citizenDead > 0 && mafiaDead > 0) clips.append(audioAnd);
    if (mafiaDead > 0) clips += {number(mafiaDead), audioMafia};
    announce(clips + QStringList{audioWereLeaveTheGame});
}

void MafiaNarratorSoundManager::TalkBeforeFinishGame(Action action, const QList<quint8>& deadPlayers,
                                                     int winnerTeam, bool negotiated) {
    QStringList clips{audioLastNightNoOneDead};
    if (!deadPlayers.isEmpty())
        clips = QStringList{audioPlayerNumber} + seats(deadPlayers) + QStringList{audioWereLeaveTheGame};
    if (negotiated) clips.append(andLastNightNegotiateHappened);
    clips.append(audioAnd);
    if (winnerTeam == 0) clips.append(audioCitizenWin);
    if (winnerTeam == 1) clips.append(audioMafiaWin);
    announce(clips, action);
}
