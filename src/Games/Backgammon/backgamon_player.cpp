/*
 * Keeps one side's derived numbers and clock up to date. The pip sum and the state are recomputed
 * from where the checkers lie now, so both calls belong after a move and not before it. The clock
 * is started with a turn, moved on by TimeToMove and stopped at the end. QML hears of clock
 * changes through the changed signal.
 */
#include "Games/Backgammon/backgamon_player.h"

#include "Games/Backgammon/Board/backgamon_line.h"
#include "Games/Backgammon/Board/backgamon_nut.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "Games/Backgammon/backgamon_network.h"
#include "Logging/VelkLog.h"

void backgamon_player::SetSpaceValue() {
    int sum = 0;
    for (const backgamon_nut* nut : nuts)
        sum += nut->ScpaceToWin;
    set(SpaceToWin, sum);
}

// Win here means that no checker is left outside home: those borne off and those on the home lines
// are counted together. With 15 checkers, 4 borne off and 11 at home give Win, while 4 and 10
// leave InBoard or Dead. Only checkers of this side's colour count on the home lines, as the other
// side's may stand there too.
void backgamon_player::SetPlayerState() {
    state = DeadLine->nuts.empty() ? Backgamon::InBoard : Backgamon::Dead;
    size_t home = Vectory_line->nuts.size();
    for (const backgamon_line* line : WinLine)
        for (const backgamon_nut* nut : line->nuts)
            if (nut->Mode == index) ++home;
    if (home == nuts.size()) state = Backgamon::Win;
}

void backgamon_player::StartTimer(int milliseconds, DateTime start_time) {
    m_clock.start(start_time, milliseconds, backgamon_manager::head->network->ExtraTime);
    const auto text = [](DateTime time) { return QString::fromStdString(time.toText()); };
    VelkLog::Log(QStringLiteral("ResetTimer :  Time = %1 , \n start_time = %2\n UTC.Now = %3")
                     .arg(QString::number(milliseconds), text(start_time), text(DateTime::utcNow())));
    VelkLog::Log(QStringLiteral("ResetTimer :  MovementTime = %1 , \n StartMove = %2\n UTC.Now = %3\n "
                                "Server UTCNow = %4")
                     .arg(QString::number(qint64(milliseconds) + backgamon_manager::head->network->ExtraTime),
                          text(m_clock.end()), text(DateTime::utcNow()), text(Utility::GetUtcNow())));
    emit changed();
}

void backgamon_player::StopTimer() {
    m_clock.stop();
    emit changed();
}

// Signals only when the clock reports a step, so it can be called often.
void backgamon_player::TimeToMove() {
    if (m_clock.tick()) emit changed();
}
