#include "Games/Mafia/Panels/MafiaUITargetResultPanel.h"

#include "Games/Mafia/MafiaUIGameManager.h"
#include "Games/Mafia/Mafia_Network.h"
#include "Games/Mafia/Narrator/MafiaNarratorSoundManager.h"
#include "Games/Mafia/Seats/MafiaUIPlayer.h"
#include "Host/Motion/Tween.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static constexpr double ScaleTime = 0.5;
static constexpr double ReadyTime = 5;

void MafiaUITargetResultPanel::onCreated() {
    readyToTalkPanel = object()->component<MafiaUIReadyToTalkPanel>();
    if (panelRectTransform) panelRectTransform->setScale(0);
}

void MafiaUITargetResultPanel::open(Board board, const QString& title, double seconds) {
    m_board = board;
    titleText = title;
    emit changed();
    BeginShow(seconds);
}

void MafiaUITargetResultPanel::BeginShow(double seconds) {
    showRoutine.stop();
    showRoutine = startRoutine(show(seconds));
}

host::Routine MafiaUITargetResultPanel::show(double seconds) {
    VelkLog::Log(u"The notice is shown for %1 s"_s.arg(seconds));
    host::tween::scale(panelRectTransform, 1, ScaleTime).ease(host::Ease::Linear);
    co_await host::seconds(seconds);
    ClosePanel();
}

void MafiaUITargetResultPanel::ClosePanel() {
    VelkLog::Log(u"The notice closes"_s);
    showRoutine.stop();
    host::tween::scale(panelRectTransform, 0, ScaleTime)
        .ease(host::Ease::Linear)
        .owner(this)
        .onComplete([this] { set(m_board, Nothing); });
}

void MafiaUITargetResultPanel::ShowPopularPanel(const QString& title, const QString& body,
                                                const QString& picture, double seconds) {
    bodyText = body;
    m_icon = picture;
    open(Popular, title, seconds);
}

void MafiaUITargetResultPanel::UpdatePopularPanel(const QString& title, const QString& body,
                                                  const QString& picture) {
    if (!title.isNull()) titleText = title;
    if (!body.isNull()) bodyText = body;
    if (!picture.isNull()) m_icon = picture;
    emit changed();
}

void MafiaUITargetResultPanel::ShowInquiryPanel(double seconds) {
    // People vote while the night's report is still on the screen
    const auto& seats = MafiaUIGameManager::head->network->snapshots;
    UpdateVoteInInquiryPanel(
        int(std::ranges::count_if(seats, &gamelogic::MafiaPlayerSnapshot::IsPlayerVoted)));
    bodyText = u"حداقل رای برای استعلام: "_s + QString::number(GetVottersAverage());
    open(InquiryVote, u"رای گیری برای استعلام"_s, seconds);
    MafiaUIGameManager::head->narrator->InquiryVote();
}

void MafiaUITargetResultPanel::ShowInquiryResultPanel(const QString& title, int mafiaDead, int citizenDead,
                                                      double seconds) {
    mafiaDeadCount = mafiaDead;
    citizanDeadCount = citizenDead;
    open(InquiryResult, title, seconds);
}

int MafiaUITargetResultPanel::GetVottersAverage() const {
    const auto& players = MafiaUIGameManager::head->players;
    return int(std::ranges::count_if(players, &MafiaUIPlayer::isAlive)) / 2 + 1;
}

void MafiaUITargetResultPanel::ShowYourTurn(int nextSpeaker, double seconds) {
    const MafiaUIGameManager& table = *MafiaUIGameManager::head;
    using enum gamelogic::MafiaLogicTypes::GameState;
    const bool isTalk =
        table.gameState == DayTalking || table.gameState == Vindication || table.gameState == Execution;
    m_turnRoutine.stop();
    if (!table.ownerPlayer || nextSpeaker != table.ownerPlayer->index || !isTalk) return;
    m_turnRoutine = startRoutine(waitForTurn(seconds, table.network->Turn));
}

host::Routine MafiaUITargetResultPanel::waitForTurn(double seconds, int previousPlayer) {
    co_await host::seconds(seconds - ReadyTime);
    if (MafiaUIGameManager::head->network->Turn != previousPlayer) co_return; // somebody has skipped
    open(ReadyToTalk, u"نوبت صحبت شماست"_s, seconds);
    readyToTalkPanel->StartPanel([this] {
        if (m_board == ReadyToTalk) ClosePanel(); // not what has taken its place
    });
}

void MafiaUITargetResultPanel::cancelShowYourTurnPanel() {
    m_turnRoutine.stop();
    if (m_board == ReadyToTalk) ClosePanel();
}

void MafiaUIReadyToTalkPanel::StartPanel(std::function<void()> close) {
    closePanel = std::move(close);
    m_countdown.stop();
    m_countdown = startRoutine(countDown());
}

host::Routine MafiaUIReadyToTalkPanel::countDown() {
    for (int left = int(ReadyTime); left > 0; --left) {
        set(timerText, u"00:%1"_s.arg(left, 2, 10, QChar(u'0')));
        co_await host::seconds(1);
    }
    set(timerText, u"00:00"_s);
    StopPanel();
}

void MafiaUIReadyToTalkPanel::StopPanel() {
    VelkLog::Log(u"__Close Ready Panel"_s);
    if (const auto close = std::exchange(closePanel, {})) close();
}

void MafiaUIReadyToTalkPanel::answer(bool withMicrophone) {
    const MafiaUIGameManager& table = *MafiaUIGameManager::head;
    if (table.ownerPlayer)
        table.network->PostToServer_MicrophoneActivity(table.ownerPlayer->index, withMicrophone);
    StopPanel();
}
