/*
 * Collects the choices seats make at night and turns them into deaths when it ends.
 * SubmitNightTarget hands a choice to the actor's RoleAction, which may leave a mark on the
 * target's RoleAction; EndNight has RunActsByOrder read those marks seat by seat and then wipe
 * them. Deaths by shot go through KillPlayerByShot, which also moves the gun on.
 */
#include "MafiaLogic.h"
#include "MafiaNightActions.h"

#include <limits>
#include <utility>

namespace gamelogic {

std::optional<NightActionResult> MafiaLogic::SubmitNightTarget(int actorIndex, int targetIndex) {
    Mafia_Player* target = Seat(targetIndex);
    // GetNightActActivity also proves that the actor's seat and action exist, so the call below
    // needs no test of its own. An empty answer means the request never reached the role; a
    // refusal by the role itself is a result.
    if (!target || !target->RoleAction || gameState != GameState::Night || !GetNightActActivity(actorIndex))
        return std::nullopt;
    return Seat(actorIndex)->RoleAction->RoleExecute(*target);
}

NightActionResult MafiaLogic::CancelNightTarget(int actorIndex, int targetIndex) {
    const Mafia_Player* actor = Seat(actorIndex);
    Mafia_Player* target = Seat(targetIndex);
    // Activity is not asked here: a Sniper who has fired his last shot is no longer active, yet
    // may still take it back.
    if (!actor || !actor->RoleAction || !target || gameState != GameState::Night) return {};
    return actor->RoleAction->CancelNightTarget(*target);
}

NightEffect MafiaLogic::ChangeNegotiatorAct(int index, NightEffect newEffect) {
    const Mafia_Player* player = Seat(index);
    auto* negotiator = player ? dynamic_cast<Mafia_NegotiationAction*>(player->RoleAction.get()) : nullptr;
    return negotiator ? negotiator->ChangeActMode(newEffect) : NightEffect::None;
}

bool MafiaLogic::GetNightActActivity(int index) const {
    const Mafia_Player* player = Seat(index);
    return player && player->RoleAction && player->RoleAction->IsRoleActiveForNight();
}

bool MafiaLogic::EndNight() {
    if (gameState != GameState::Night) return false;
    for (const auto& player : players)
        player->ReadyForDay();
    if (Day < std::numeric_limits<quint8>::max()) ++Day;
    CheckFinishGame(); // a negotiation may have decided the game
    RunActsByOrder();
    turnOrder.clear();
    GameStateManager();
    ResetPlayersAction();
    ResetPlayersNightActions();
    // Left at Negotiation it would refuse every shot of the next night, left at Shoot every
    // negotiation.
    mafiaNightAct = MafiaNightAct::none;
    IsArmoredLostHisSheild = false;
    return true;
}

void MafiaLogic::RunActsByOrder() {
    for (const auto& player : players) {
        if (!player->RoleAction || player->RoleAction->Effects().isEmpty()) continue;
        const auto& effects = player->RoleAction->Effects();
        HandlePlayersEfffects(*player, effects.contains(NightEffect::Healed),
                              effects.contains(NightEffect::Killed),
                              effects.contains(NightEffect::KilledBySniper));
    }
    ResetPlayersNightActions();
}

void MafiaLogic::HandlePlayersEfffects(Mafia_Player& target, bool healed, bool killedByMafia,
                                       bool killedBySniper) {
    const bool sniperHits =
        killedBySniper && target.Team == GameTeams::Bad && target.Role != PlayerRole::Godfather;
    if (!healed && (killedByMafia || sniperHits)) KillPlayerByShot(target);
    // A sniper pays for shooting at his own side with his life, and no doctor can help
    if (killedBySniper && target.Team == GameTeams::Good)
        if (Mafia_Player* sniper = firstWith(PlayerRole::Sniper)) KillPlayerByShot(*sniper);
}

void MafiaLogic::KillPlayerByShot(Mafia_Player& player) {
    // A Sniper can come here twice in one night, as a victim of the Mafia and for shooting his own
    // side; he is listed once.
    if (!player.IsAlive()) return;
    player.Die(PlayerGameState::KilledByShot);
    auto* shooter = dynamic_cast<MafiaShooterAction*>(player.RoleAction.get());
    // The gun passes on only after Die, so that the search for a living holder leaves the victim
    // out.
    if (shooter && std::exchange(shooter->IsRoleHasGun, false)) SetGunToCurrectPlayer();
    DeadPlayersAtAnyState.append(player.Index);
}

void MafiaLogic::SetGunToCurrectPlayer() {
    MafiaShooterAction* first = nullptr;
    for (const auto& player : players) {
        auto* shooter = dynamic_cast<MafiaShooterAction*>(player->RoleAction.get());
        if (!shooter || !player->IsAliveIn(GameTeams::Bad)) continue;
        shooter->IsRoleHasGun = false;
        // Strictly greater, so the earlier player wins a tie: of 20, 20 and 10 the first 20 gets
        // the gun.
        if (!first || shooter->GetGunPiority > first->GetGunPiority) first = shooter;
    }
    if (first) first->IsRoleHasGun = true;
}

quint8 MafiaLogic::GetGunmanMafia() const {
    for (const auto& player : players) {
        const auto* shooter = dynamic_cast<const MafiaShooterAction*>(player->RoleAction.get());
        if (shooter && shooter->IsRoleHasGun && player->IsAliveIn(GameTeams::Bad)) return player->Index;
    }
    return 255;
}

void MafiaLogic::StartNegotiation() {
    if (gameState != GameState::Night) return;
    mafiaNightAct = MafiaNightAct::Negotiation;
    NegotiateState.happened = true;
}

bool MafiaLogic::IsNegotiateHappened() {
    // True once: the first call after a negotiation sets told, and later ones return false. Before
    // a negotiation told stays untouched.
    return NegotiateState.happened && !std::exchange(NegotiateState.told, true);
}

void MafiaLogic::ResetPlayersNightActions() {
    for (const auto& player : players)
        if (player->RoleAction) player->RoleAction->ResetAction();
}

} // namespace gamelogic
