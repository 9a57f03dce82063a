#include "MafiaSimplePlayer.h"

#include <algorithm>

namespace gamelogic {

using enum MessageCodes::TodoEnum;
using GameState = MafiaLogic::GameState;
using GameTeams = MafiaLogic::GameTeams;
using PlayerRole = Mafia_Player::PlayerRole;
using PlayerTarget = Mafia_Player::PlayerTarget;

MafiaMessage MafiaSimplePlayer::request(MessageCodes::TodoEnum todo) const {
    MafiaMessage message{todo, MafiaAction()};
    message.action.Turn = m_seat;
    return message;
}

bool MafiaSimplePlayer::isCompanion(const Mafia_Player& player, const MafiaLogic& game) const {
    return game.Seat(m_seat)->Team == GameTeams::Bad && player.Team == GameTeams::Bad;
}

void MafiaSimplePlayer::suspect(int seat, double howMuch) {
    if (seat >= int(m_suspicion.size())) m_suspicion.resize(seat + 1);
    m_suspicion[seat] += howMuch;
}

template <class Fits>
std::optional<quint8> MafiaSimplePlayer::pick(const MafiaLogic& game, Fits fits) {
    QList<quint8> fitting;
    for (const PlayerPtr& player : game.Players())
        if (player->IsAlive() && player->Index != m_seat && fits(*player)) fitting.append(player->Index);
    if (fitting.isEmpty()) return std::nullopt;
    return fitting[m_random.range(0, int(fitting.size()))];
}

std::optional<MafiaMessage> MafiaSimplePlayer::Next(const MafiaLogicInterface& logic) {
    const MafiaLogic& game = logic._logic;
    const Mafia_Player* self = game.Seat(m_seat);
    if (!self) return std::nullopt;
    const Moment now{game.Day, int(game.gameState), game.turn};
    if (now != m_moment) {
        m_moment = now;
        m_done = 0;
        m_marked.clear();
    }
    if (!self->IsAlive()) return std::nullopt;
    switch (game.gameState) {
    case GameState::DayTalking:
    case GameState::Vindication:
    case GameState::Execution:
        return game.turn == m_seat ? talk(game) : std::nullopt;
    case GameState::Vote:
    case GameState::FinalVote:
        return vote(game);
    case GameState::Inquiry:
        return m_done++ == 0 && chance(0.7) ? std::optional(request(Mafia_Client_VoteToInquiry))
                                            : std::nullopt;
    case GameState::Night:
        return actAtNight(logic);
    default:
        return std::nullopt;
    }
}

//! Points at whom it trusts least and gives the word to the next.
std::optional<MafiaMessage> MafiaSimplePlayer::talk(const MafiaLogic& game) {
    if (m_done++ > 0) return request(Mafia_Client_EndTalkTurnedPlayer);
    std::optional<quint8> target;
    if (game.Seat(m_seat)->Team == GameTeams::Bad) {
        // Accusing somebody else every time would only draw attention
        if (chance(0.35))
            target = pick(game, [&](const Mafia_Player& player) { return !isCompanion(player, game); });
    } else {
        double most = 4; // only what it knows itself
        for (const PlayerPtr& player : game.Players())
            if (player->IsAlive() && player->Index != m_seat && suspicionOf(player->Index) > most) {
                most = suspicionOf(player->Index);
                target = player->Index;
            }
        if (!target && chance(0.02)) target = pick(game, [](const Mafia_Player&) { return true; });
    }
    const bool accuses = target.has_value();
    if (!accuses && !m_examined.isEmpty()) target = m_examined.last(); // and found innocent
    if (!target) return request(Mafia_Client_EndTalkTurnedPlayer);
    MafiaMessage mark = request(Mafia_Client_PlayerSelectTarget);
    mark.action.SelectedPlayerIndexForTarget = target;
    mark.action.PlayerTargetMode = quint8(accuses ? PlayerTarget::Red : PlayerTarget::Green);
    return mark;
}

std::optional<MafiaMessage> MafiaSimplePlayer::vote(const MafiaLogic& game) {
    const Mafia_Player* candidate = game.Seat(game.turn);
    if (m_done++ > 0 || !candidate || candidate->Index == m_seat) return std::nullopt;
    if (game.gameState == GameState::FinalVote && game.Seat(m_seat)->IsPlayerAccused) return std::nullopt;
    // Tuned so that the city wins about every fourth game among themselves
    double will = 0.25 + 0.35 * suspicionOf(candidate->Index);
    if (game.Seat(m_seat)->Team == GameTeams::Bad) will = isCompanion(*candidate, game) ? 0.05 : 0.07;
    if (game.gameState == GameState::FinalVote) will += 0.55;
    return chance(will) ? std::optional(request(Mafia_Client_SendVote)) : std::nullopt;
}

std::optional<quint8> MafiaSimplePlayer::nightTarget(const MafiaLogic& game) {
    const auto anybody = [](const Mafia_Player&) { return true; };
    switch (game.Seat(m_seat)->Role) {
    case PlayerRole::Detective:
        return pick(game, [&](const Mafia_Player& player) { return !m_examined.contains(player.Index); });
    case PlayerRole::Sniper: // his life is the price of a mistake
        return pick(game, [&](const Mafia_Player& player) { return suspicionOf(player.Index) >= 2; });
    case PlayerRole::Doctor:
        if (chance(0.3)) return m_seat;
        return pick(game, anybody);
    case PlayerRole::Reporter:
        return pick(game, anybody);
    default:
        return pick(game, [&](const Mafia_Player& player) { return !isCompanion(player, game); });
    }
}

std::optional<MafiaMessage> MafiaSimplePlayer::actAtNight(const MafiaLogicInterface& logic) {
    const MafiaLogic& game = logic._logic;
    const PlayerRole role = game.Seat(m_seat)->Role;
    const bool holdsGun = logic.GetGunmanMafia() == m_seat;
    if (role == PlayerRole::Negotiator && game.Day >= MafiaLogic::dayAccessToTarget && m_done == 0 &&
        holdsGun && !logic.GetNightActActivity(m_seat)) {
        ++m_done;
        MafiaMessage change = request(Mafia_Client_ChangeNegotiatorNightEffect);
        change.action.NegotiatorNightEffect = quint8(NightEffect::Killed);
        return change;
    }
    const int limit = role == PlayerRole::Doctor || role == PlayerRole::Negotiator ? 2 : 1;
    if (m_done >= limit || !logic.GetNightActActivity(m_seat)) return std::nullopt;
    if (role == PlayerRole::Godfather && !holdsGun) return std::nullopt;
    m_done += role == PlayerRole::Doctor ? 1 : limit;
    const auto target = nightTarget(game);
    if (!target) return std::nullopt;
    MafiaMessage act = request(Mafia_Client_SendNightAct);
    act.action.NightActor = m_seat;
    act.action.NightTarget = target;
    return act;
}

void MafiaSimplePlayer::hearOpinion(const QList<MafiaPlayerSnapshot>& seats,
                                    const MafiaPlayerSnapshot& marked) {
    if (m_marked.contains(marked.Index)) return;
    m_marked.append(marked.Index);
    for (const MafiaPlayerSnapshot& speaker : seats) {
        if (!speaker.IsCurrentTurn || speaker.Index == m_seat || marked.Index == m_seat) continue;
        if (marked.Target == PlayerTarget::Green) {
            suspect(marked.Index, -1);
        } else {
            suspect(marked.Index, 0.2);
            m_accusers[marked.Index].append(speaker.Index);
        }
    }
}

void MafiaSimplePlayer::Hear(const MafiaMessage& message) {
    const MafiaAction& action = message.action;
    for (const MafiaPlayerSnapshot& seat : action.PlayersSnapshot) {
        if (message.todo == Mafia_Server_PlayerSelectTarget && seat.Target != PlayerTarget::none)
            hearOpinion(action.PlayersSnapshot, seat);
        if (seat.State == Mafia_Player::PlayerGameState::KilledByShot) {
            // Who is shot at night was most likely no Mafia: what of those who pointed at him?
            for (const quint8 accuser : m_accusers.take(seat.Index))
                suspect(accuser, 2);
        }
    }
    if (!action.ActResult || action.ActResult->actorIndex != m_seat || !action.ActResult->IsActDone) return;
    const NightActionResult& result = *action.ActResult;
    if (result.Effect == NightEffect::Investigated) {
        m_examined.append(result.TargetsIndex);
        suspect(result.TargetsIndex.value(0), result.ActResult ? 5 : -0.5);
    } else if (result.Effect == NightEffect::Reported && result.ActResult) {
        suspect(result.TargetsIndex.value(0), 5);
    }
}

} // namespace gamelogic
