#include "Games/Mafia/Panels/MafiaUIDialogManager.h"

#include "GameLogic/Mafia/MafiaLogic.h"
#include "Games/Mafia/MafiaUIGameManager.h"
#include "Games/Mafia/Mafia_Network.h"
#include "Games/Mafia/Seats/MafiaUIPlayer.h"
#include "Logging/VelkLog.h"

using namespace Qt::StringLiterals;

namespace {

struct Words {
    QString player, owner;
};

Words wordsOf(MafiaUIDialogManager::GameState state) {
    using enum MafiaUIDialogManager::GameState;
    switch (state) {
    case Vote:
        return {u"رای گیری برای بازیکن شماره"_s, u"رای گیری برای شما"_s};
    case Vindication:
        return {u"دفاعیه بازیکن شماره"_s, u"نوبت دفاعیه شماست"_s};
    case FinalVote:
        return {u"رای گیری مجدد برای بازیکن شماره"_s, u"رای گیری مجدد برای شما"_s};
    case Execution:
        return {u"حرف آخر بازیکن شماره"_s, u"نوبت حرف آخر شماست"_s};
    default:
        return {u"صحبت بازیکن شماره"_s, u"نوبت صحبت شماست"_s};
    }
}

//! False for who comes back while a later one speaks, or one who was challenged.
bool opensDay(int speaker) {
    QList<int> living;
    const Mafia_Network& network = *MafiaUIGameManager::head->network;
    for (const auto& seat : network.snapshots) {
        if (seat.IsChallengeAccepted) return false;
        if (seat.Health == gamelogic::Mafia_PlayerTypes::PlayerHealthState::Alive) living.append(seat.Index);
    }
    return speaker == gamelogic::MafiaLogic::FirstSpeaker(living, int(network.dayCount));
}

} // namespace

static const QString startTalkFrom = u"شروع صحبت از بازیکن شماره "_s;

QString MafiaUIDialogManager::lineOf(int seat, GameState state) {
    const Words words = wordsOf(state);
    const MafiaUIPlayer* owner = MafiaUIGameManager::head->ownerPlayer;
    return owner && owner->index == seat ? words.owner : words.player + u' ' + QString::number(seat + 1);
}

void MafiaUIDialogManager::Fillboardlogs(std::optional<int> current, std::optional<int> next,
                                         GameState state) {
    const MafiaUIGameManager& table = *MafiaUIGameManager::head;
    const int day = table.network->dayCount;
    if (state == GameState::Night) return set(FirstBoardText, u"شب "_s + QString::number(day + 1));
    if (state == GameState::none || state >= GameState::Inquiry) return;

    const auto line = [&](std::optional<int> seat) { return seat ? lineOf(*seat, state) : QString(); };
    const QString before = std::exchange(FirstBoardText, line(current));
    if (current && state == GameState::DayTalking) {
        const QString opening = startTalkFrom + QString::number(*current + 1);
        // Who comes back may be told of the same turn twice
        const bool isFirst = std::exchange(dayNumber, day) < day || before == opening;
        if (isFirst && opensDay(*current)) FirstBoardText = opening;
    }
    SecondBoardText = line(next);
    emit changed();
}

void MafiaUIDialogManager::Fillboardlogs(const QList<int>& seats, GameState state) {
    boardlogs.clear();
    if (state == GameState::Inquiry) boardlogs.append(u"روز"_s);
    for (const int seat : seats) {
        const bool isOpening = state == GameState::DayTalking && boardlogs.isEmpty();
        boardlogs.append(isOpening ? startTalkFrom + QString::number(seat + 1) : lineOf(seat, state));
    }
    UpdateBoardText();
}

void MafiaUIDialogManager::UpdateBoardText() {
    VelkLog::Log(boardlogs.join(u'\n'));
    FirstBoardText = boardlogs.value(0);
    SecondBoardText = boardlogs.value(1);
    emit changed();
}

void MafiaUIDialogManager::removelog() {
    if (boardlogs.isEmpty()) return;
    boardlogs.removeFirst();
    UpdateBoardText();
}

void MafiaUIDialogManager::CleanBoard() {
    FirstBoardText.clear();
    SecondBoardText.clear();
    emit changed();
}
