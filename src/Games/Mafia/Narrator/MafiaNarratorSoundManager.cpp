#include "Games/Mafia/Narrator/MafiaNarratorSoundManager.h"

#include "Games/InGame/GamesTimer.h"
#include "Games/Mafia/MafiaUIGameManager.h"
#include "Games/Mafia/Mafia_Network.h"
#include "Games/Mafia/Narrator/MafiaUISoundManager.h"
#include "Games/Mafia/Seats/MafiaUIPlayer.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

using Phrase = MafiaNarratorSoundManager::Phrase;
using Phrases = QList<Phrase>;

const Phrase audioWellComeToGame{u"WellComeToGame"_s, u"به شهر مافیا خوش آمدید"_s};
const Phrase audioStartTalking{u"StartTalking"_s,
                               u"صحبت شروع می‌شود، از بازیکن شماره"_s};
const Phrase audioStartVoting{u"StartVoting"_s,
                              u"رای‌گیری شروع می‌شود، از بازیکن شماره"_s};
const Phrase audioStartNight{u"StartNight"_s, u"شب می‌شود"_s};
const Phrase audioPlayerNumber{u"PlayerNumber"_s, u"بازیکن شماره"_s};
const Phrase audioWereLeaveTheGame{u"WereLeaveTheGame"_s, u"از بازی خارج شد"_s};
const Phrase audioArmoredDoesntLeaveTheGame{u"ArmoredDoesntLeaveTheGame"_s,
                                            u"زره‌پوش است و در بازی می‌ماند"_s};
const Phrase audioLastTalkingPlayerNumber{u"LastTalkingPlayerNumber"_s, u"حرف آخر بازیکن شماره"_s};
const Phrase audioLastNight{u"LastNight"_s, u"شب گذشته"_s};
const Phrase audioLastNightNoOneDead{u"LastNightNoOneDead"_s, u"شب گذشته کسی کشته نشد"_s};
const Phrase andLastNightNegotiateHappened{u"LastNightNegotiateHappened"_s, u"و شب گذشته مذاکره صورت گرفت"_s};
const Phrase audioVoteForInquiry{u"VoteForInquiry"_s, u"برای استعلام رای بدهید"_s};
const Phrase audioUntillToday{u"UntillToday"_s, u"تا امروز"_s};
const Phrase audioCitiaen{u"Citiaen"_s, u"شهروند"_s};
const Phrase audioAnd{u"And"_s, u"و"_s};
const Phrase audioMafia{u"Mafia"_s, u"مافیا"_s};
const Phrase audioCitizenWin{u"CitizenWin"_s, u"شهر برنده شد"_s};
const Phrase audioMafiaWin{u"MafiaWin"_s, u"مافیا برنده شد"_s};
const Phrase audioNobodyLeft{u"NobodyLeft"_s, u"کسی از بازی خارج نشد"_s};
//! A line has no pauses to keep things apart.
const Phrase writtenAnd{{}, audioAnd.words};
const Phrase writtenNobodyLeft{{}, audioNobodyLeft.words};

//! The spoken numbers; nothing for what none of them says.
Phrase number(int value) {
    if (value < 1 || value > 10) return {};
    return {u"Number%1"_s.arg(value), QString::number(value)};
}
Phrase seat(int index) { return number(index + 1); }

Phrases seats(const QList<quint8>& players) {
    Phrases numbers;
    for (const quint8 player : players) {
        if (!numbers.isEmpty()) numbers.append(writtenAnd);
        numbers.append(seat(player));
    }
    return numbers;
}

} // namespace

void MafiaNarratorSoundManager::onCreated() { m_sounds = object()->component<MafiaUISoundManager>(); }

void MafiaNarratorSoundManager::announce(const Phrases& phrases, Action action) {
    MafiaUISoundManager::Clips clips;
    QStringList words;
    double length = 0;
    for (const Phrase& phrase : phrases) {
        if (!phrase.words.isEmpty()) words.append(phrase.words);
        if (phrase.clip.isEmpty()) continue;
        clips.push_back(TableSounds::clip(u"narrator/"_s + phrase.clip));
        if (clips.back()) length += clips.back()->length();
    }
    if (action) MafiaUIGameManager::head->timerManager->CancelTimer();
    m_sounds->ShowCaption(words.join(u' '), length);
    m_sounds->PlaySound(std::move(clips), std::move(action));
}

void MafiaNarratorSoundManager::PlayWellComeToGame() {
    if (MafiaUIGameManager::head->network->dayCount == 0) announce({audioWellComeToGame});
}

void MafiaNarratorSoundManager::TalkNarrator(GameState state, Action action) {
    const GameState before = std::exchange(PreviousState, state);
    const bool hasBegun = before == state;
    const Phrase speaker = seat(MafiaUIGameManager::head->network->Turn);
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
        if (before == GameState::Vote || before == GameState::FinalVote)
            return announce({writtenNobodyLeft, writtenAnd, audioStartNight}, action);
        if (!hasBegun) return announce({audioStartNight}, action);
        break;
    default:
        break;
    }
    action();
}

void MafiaNarratorSoundManager::OnPlayerExecuted(GameState, Action action, int deadPlayer) {
    announce({audioPlayerNumber, seat(deadPlayer), audioWereLeaveTheGame, writtenAnd, audioStartNight},
             action);
}

void MafiaNarratorSoundManager::OnAromreManExecuted(Action action) {
    const auto& players = MafiaUIGameManager::head->players;
    const auto armored = std::ranges::find_if(players, [](const MafiaUIPlayer* player) {
        return player->hasRole(gamelogic::Mafia_PlayerTypes::PlayerRole::Armored);
    });
    announce({audioPlayerNumber, armored == players.end() ? Phrase() : seat((*armored)->index),
              audioArmoredDoesntLeaveTheGame, writtenAnd, audioStartNight},
             action);
}

void MafiaNarratorSoundManager::NightReport(Action action, const QList<quint8>& deadPlayers,
                                            bool negotiated) {
    Phrases clips{audioLastNightNoOneDead};
    if (!deadPlayers.isEmpty())
        clips =
            Phrases{audioLastNight, audioPlayerNumber} + seats(deadPlayers) + Phrases{audioWereLeaveTheGame};
    if (negotiated) clips.append(andLastNightNegotiateHappened);
    announce(clips, action);
}

void MafiaNarratorSoundManager::InquiryVote() { announce({audioVoteForInquiry}); }

void MafiaNarratorSoundManager::InquiryReport(int mafiaDead, int citizenDead) {
    if (!mafiaDead && !citizenDead) return announce({audioUntillToday, audioNobodyLeft});
    Phrases clips{audioUntillToday};
    if (citizenDead > 0) clips += {number(citizenDead), audioCitiaen};
    if (citizenDead > 0 && mafiaDead > 0) clips.append(audioAnd);
    if (mafiaDead > 0) clips += {number(mafiaDead), audioMafia};
    announce(clips + Phrases{audioWereLeaveTheGame});
}

void MafiaNarratorSoundManager::TalkBeforeFinishGame(Action action, const QList<quint8>& deadPlayers,
                                                     int winnerTeam, bool negotiated) {
    Phrases clips{audioLastNightNoOneDead};
    if (!deadPlayers.isEmpty())
        clips = Phrases{audioPlayerNumber} + seats(deadPlayers) + Phrases{audioWereLeaveTheGame};
    if (negotiated) clips.append(andLastNightNegotiateHappened);
    clips.append(audioAnd);
    if (winnerTeam == 0) clips.append(audioCitizenWin);
    if (winnerTeam == 1) clips.append(audioMafiaWin);
    announce(clips, action);
}

host::AudioClipPtr MafiaNarratorSoundManager::MergeAudioClips(const std::vector<host::AudioClipPtr>& clips) {
    if (clips.empty() || std::ranges::count(clips, nullptr) > 0) return nullptr;
    const int rate = clips.front()->sampleRate(), channels = clips.front()->channels();
    std::vector<float> all;
    for (const host::AudioClipPtr& clip : clips) {
        if (clip->sampleRate() != rate || clip->channels() != channels) {
            VelkLog::Error(u"All clips must have the same sample rate and channel count!"_s);
            return nullptr;
        }
        const std::vector<float> samples = clip->samples();
        all.insert(all.end(), samples.begin(), samples.end());
    }
    return host::AudioClip::fromSamples(u"MergedAudio"_s, rate, channels, std::move(all));
}
