#include "Referees/GameReferee.h"

#include <algorithm>

namespace referees {

// In seconds. A turn has a little more than its time, since requests need theirs to arrive.
static constexpr double Grace = 1.5, ThinkingTime = 1.1;

GameReferee::GameReferee(Table table) : m_table(std::move(table)) {
    for (const auto& present : m_table.room->Presents) {
        if (!present || !present->ChairNumber || present->IsSeat == false) continue;
        const bool isBot = present->user && present->user->typeUser == TypeUser::Bot;
        m_seats[*present->ChairNumber] = {present, isBot, isBot};
    }
}

void GameReferee::take(const Sender& from, const ObjectForSend& message) {
    if (message.code() == readyCode()) {
        if (const auto seat = m_seats.find(from.chair); seat != m_seats.end()) seat->second.isReady = true;
        tellHowItStands(from.user);
    } else if (m_isOver) {
        if (message.code() == questionCode()) tellHowItStands(from.user);
    } else if (m_isStarted) {
        request(from, message);
    } else {
        early(from, message);
    }
}

void GameReferee::tellHowItStands(int user) {
    if (m_isOver)
        m_table.tell(user, m_last);
    else if (m_isStarted)
        welcome(user);
}

void GameReferee::advance(const Now& now) {
    m_now = now;
    if (m_isOver) return;
    if (!m_isStarted) {
        if (m_deadline < 0) m_deadline = now.seconds + patience();
        const bool areReady =
            std::all_of(m_seats.begin(), m_seats.end(), [](const auto& seat) { return seat.second.isReady; });
        if (!areReady && now.seconds < m_deadline) return;
        m_isStarted = true;
        return start();
    }
    onAdvance();
    if (m_isOver || !m_hasTurn) return;
    if (!m_playsForPlayer && now.seconds >= m_deadline) {
        m_playsForPlayer = true;
        m_actsAt = std::min(m_actsAt, now.seconds);
    }
    const int chair = m_turn.chairNumber;
    if ((isBot(chair) || m_playsForPlayer) && now.seconds >= m_actsAt) playFor(chair);
}

void GameReferee::beginTurn(int chair, int delay, std::optional<int> length) {
    const int time = length.value_or(m_table.turnLength);
    m_turn = {.chairNumber = quint8(chair),
              .StartTurnDateTime = m_now.date,
              .LengthTurnMiliSeconds = time,
              .DelayStartTurn = delay};
    m_hasTurn = true;
    m_playsForPlayer = false;
    m_deadline = m_now.seconds + (double(time) + delay) / 1000 + Grace;
    pause(delay / 1000. + ThinkingTime);
}

bool GameReferee::isBot(int chair) const {
    const auto seat = m_seats.find(chair);
    return seat != m_seats.end() && seat->second.isBot;
}

QList<GameResult> GameReferee::finish(const QList<GameResult::State>& states) {
    m_isOver = true;
    return m_table.settle ? m_table.settle(states) : QList<GameResult>();
}

void GameReferee::tellLast(const ObjectForSend& message) {
    m_last = message;
    m_table.tellAll(message);
}

void GameReferee::leaveToBot(int chair) {
    const auto seat = m_seats.find(chair);
    if (seat == m_seats.end()) return;
    seat->second.isBot = seat->second.isReady = seat->second.hasLeft = true;
    if (isTurnOf(chair)) pause(ThinkingTime);
}

QList<int> GameReferee::remainingSeats() const {
    QList<int> chairs;
    for (const auto& [chair, seat] : m_seats)
        if (!seat.hasLeft) chairs.append(chair);
    return chairs;
}

QList<GameResult> GameReferee::finishRanked(QList<int> ranking) {
    for (const auto& [chair, seat] : m_seats)
        if (!ranking.contains(chair)) ranking.append(chair);
    std::stable_partition(ranking.begin(), ranking.end(),
                          [remaining = remainingSeats()](int chair) { return remaining.contains(chair); });
    QList<GameResult::State> states(ranking.size(), GameResult::State::Lose);
    states[ranking.first()] = GameResult::State::Win;
    QList<GameResult> results = finish(states);
    for (GameResult& result : results) {
        const int place = int(ranking.indexOf(result.ChairNumber.value_or(255)));
        if (place < 0) continue;
        result.StandingPriority = result.Rank = place + 1;
    }
    return results;
}

int GameReferee::starterChair() const {
    const int chair = m_table.room->StarterChairNum.value_or(0);
    return m_seats.contains(chair) ? chair : 0;
}

std::shared_ptr<::Present> GameReferee::presentOn(int chair) const {
    const auto seat = m_seats.find(chair);
    return seat == m_seats.end() ? nullptr : seat->second.present;
}

} // namespace referees
