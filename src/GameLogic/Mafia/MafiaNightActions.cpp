/*
 * Decides what each role may do at night and what its choice leaves behind. A role with an action
 * checks the target, marks the target's own RoleAction and fills in the reply. Heals and shots
 * wait as marks until the night ends, while investigation, report and negotiation answer at once.
 * The shooters and the Negotiator share head.mafiaNightAct, so that the Bad team either shoots or
 * negotiates in one night. ResetAction has to run between nights, or old targets and used-up turns
 * would carry over.
 */
#include "MafiaNightActions.h"

#include "MafiaLogic.h"

#include <algorithm>
#include <utility>

namespace gamelogic {

using GameTeams = MafiaLogic::GameTeams;
using MafiaNightAct = MafiaLogic::MafiaNightAct;

std::unique_ptr<IMafiaINightAction> makeNightAction(Mafia_Player::PlayerRole role, MafiaLogic& head,
                                                    Mafia_Player& player) {
    switch (role) {
        using enum Mafia_Player::PlayerRole;
    case Citizen:
        return std::make_unique<Mafia_CitizenAction>(head, player);
    case Armored:
        return std::make_unique<Mafia_ArmoredAction>(head, player);
    case Sniper:
        return std::make_unique<Mafia_SniperAction>(head, player);
    case Reporter:
        return std::make_unique<Mafia_ReporterAction>(head, player);
    case Detective:
        return std::make_unique<Mafia_DetectiveAction>(head, player);
    case Doctor:
        return std::make_unique<Mafia_DoctorAction>(head, player);
    case Mafia:
        return std::make_unique<Mafia_MafiaAction>(head, player);
    case Negotiator:
        return std::make_unique<Mafia_NegotiationAction>(head, player);
    case Godfather:
        return std::make_unique<Mafia_GodfatherAction>(head, player);
    case None:
        break;
    }
    // Also reached by a value outside the enum. SubmitNightTarget refuses a seat with a null
    // action, both as actor and as target.
    return nullptr;
}

bool IMafiaINightAction::isNight() const { return head.gameState == MafiaLogic::GameState::Night; }

bool IMafiaINightAction::mayAct() const {
    return head.Day >= MafiaLogic::dayAccessToTarget && Player.IsAlive();
}

bool IMafiaINightAction::reaches(const Mafia_Player& target) const {
    // The day limit isn't tested here; SubmitNightTarget has asked IsRoleActiveForNight, and
    // through it mayAct, before.
    return target.IsAlive() && Player.IsAlive() && isNight();
}

NightActionResult IMafiaINightAction::answer(PlayerRole role, NightEffect effect) const {
    NightActionResult result;
    result.ActorRole = role;
    result.Effect = effect;
    result.actorIndex = Player.Index;
    return result;
}

// Roles without an action answer with their name alone
NightActionResult Mafia_CitizenAction::RoleExecute(Mafia_Player&) {
    NightActionResult result;
    result.ActorRole = PlayerRole::Citizen;
    return result;
}

NightActionResult Mafia_ArmoredAction::RoleExecute(Mafia_Player&) {
    NightActionResult result;
    result.ActorRole = PlayerRole::Armored;
    return result;
}

void Mafia_ArmoredAction::AddEffect(NightEffect effect) {
    const bool shot = effect == NightEffect::Killed || effect == NightEffect::KilledBySniper;
    // The shield drops a shot when it is marked, not when the night ends. The shooter's reply
    // still says done, and a Sniper isn't punished for such a shot, as no KilledBySniper is found
    // on the target.
    if (!shot || !HasSheild) IMafiaINightAction::AddEffect(effect);
}

NightActionResult Mafia_DetectiveAction::RoleExecute(Mafia_Player& target) {
    auto result = answer(PlayerRole::Detective, NightEffect::Investigated);
    if (CanAct(target)) {
        IsActDone = result.IsActDone = true;
        result.TargetsIndex = {target.Index};
        target.RoleAction->AddEffect(NightEffect::Investigated);
        // The Godfather reads as innocent. A player turned earlier in the same night already reads
        // as Bad, since Negotiation changes Team at once.
        result.ActResult = target.Team == GameTeams::Bad && target.Role != PlayerRole::Godfather;
    }
    result.NightActActivity = IsRoleActiveForNight();
    return result;
}

void Mafia_DetectiveAction::ResetAction() {
    IMafiaINightAction::ResetAction();
    IsActDone = false;
}

bool Mafia_ReporterAction::IsRoleActiveForNight() const {
    return mayAct() && head.NegotiateState.happened && !IsActDone;
}

NightActionResult Mafia_ReporterAction::RoleExecute(Mafia_Player& target) {
    auto result = answer(PlayerRole::Reporter, NightEffect::Reported);
    if (CanAct(target)) {
        IsActDone = result.IsActDone = true;
        result.TargetsIndex = {target.Index};
        target.RoleAction->AddEffect(NightEffect::Reported);
        // This reads the lasting flag, not the night's marks, so a negotiation of an earlier night
        // is found too.
        result.ActResult = target.RoleAction->IsNegotiated();
    }
    result.NightActActivity = IsRoleActiveForNight();
    return result;
}

void Mafia_ReporterAction::ResetAction() {
    IMafiaINightAction::ResetAction();
    IsActDone = false;
}

bool Mafia_DoctorAction::CanAct(const Mafia_Player& target) {
    // The limit follows the day: 2 players while Day is below 3, then 1. It has to be current
    // before RoleExecute trims the targets to it.
    SetHealCount(head.Day);
    return reaches(target);
}

QList<quint8> Mafia_DoctorAction::targetSeats() const {
    QList<quint8> seats;
    for (const Mafia_Player* target : _targets)
        seats.append(target->Index);
    return seats;
}

void Mafia_DoctorAction::UndoLastTarget() {
    // With a limit of 2 and targets A and B, a new C makes three, so A loses his mark and B and C
    // stay. CancelNightTarget calls back here until the list fits; each round removes one entry,
    // which ends it.
    if (_targets.size() > HealCount) CancelNightTarget(*_targets.front());
}

NightActionResult Mafia_DoctorAction::RoleExecute(Mafia_Player& target) {
    auto result = answer(PlayerRole::Doctor, NightEffect::Healed);
    if (!CanAct(target)) return result;
    // Choosing the same player twice takes two places and leaves two marks. RemoveEffect takes off
    // one at a time, so marks and list stay in step.
    _targets.push_back(&target);
    UndoLastTarget();
    target.RoleAction->AddEffect(NightEffect::Healed);
    result.IsActDone = true;
    result.TargetsIndex = targetSeats();
    return result;
}

NightActionResult Mafia_DoctorAction::CancelNightTarget(Mafia_Player& target) {
    const auto found = std::ranges::find(_targets, &target);
    if (found == _targets.end()) return {};
    target.RoleAction->RemoveEffect(NightEffect::Healed);
    _targets.erase(found);
    UndoLastTarget();
    auto result = answer(PlayerRole::Doctor, NightEffect::Healed);
    result.IsActDone = true;
    result.TargetsIndex = targetSeats();
    return result;
}

void Mafia_DoctorAction::ResetAction() {
    IMafiaINightAction::ResetAction();
    _targets.clear();
    SetHealCount(head.Day);
}

void Mafia_SniperAction::UndoLastTarget() {
    // _target is left as it is; the caller has to replace or clear it.
    if (_target) _target->RoleAction->RemoveEffect(NightEffect::KilledBySniper);
}

NightActionResult Mafia_SniperAction::RoleExecute(Mafia_Player& target) {
    auto result = answer(PlayerRole::Sniper, NightEffect::KilledBySniper);
    if (!CanAct(target)) return result;
    UndoLastTarget();
    _target = &target;
    IsActDone = result.IsActDone = true;
    // One shot a night: IsActDone blocks another until this one is withdrawn. ShotCount is for the
    // whole game, and ResetAction leaves it alone.
    --ShotCount;
    result.TargetsIndex = {target.Index};
    target.RoleAction->AddEffect(NightEffect::KilledBySniper);
    return result;
}

NightActionResult Mafia_SniperAction::CancelNightTarget(Mafia_Player& target) {
    if (_target != &target) return {};
    UndoLastTarget();
    // Without this a second withdrawal of the same target would pass the test above and give back
    // a shot that was never fired.
    _target = nullptr;
    IsActDone = false;
    ++ShotCount;
    auto result = answer(PlayerRole::Sniper, NightEffect::Killed);
    result.IsActDone = true;
    return result;
}

void Mafia_SniperAction::ResetAction() {
    IMafiaINightAction::ResetAction();
    // A shot of an earlier night can't be taken back
    _target = nullptr;
    IsActDone = false;
}

bool MafiaShooterAction::canShoot(const Mafia_Player& target) const {
    // Shoot is allowed as a mode, so the holder of the gun can aim at somebody else; only a
    // negotiation closes the night for shots.
    return reaches(target) && IsRoleHasGun && head.mafiaNightAct != MafiaNightAct::Negotiation;
}

void MafiaShooterAction::UndoLastTarget() {
    if (!_target) return;
    head.ChangeMafiaNightActMode(MafiaNightAct::none);
    _target->RoleAction->RemoveEffect(NightEffect::Killed);
}

void MafiaShooterAction::shoot(Mafia_Player& target, NightActionResult& result) {
    // Has to come first: it takes the mark off the old target, which the next line forgets, and
    // asks for the mode none, which would otherwise replace Shoot.
    UndoLastTarget();
    _target = &target;
    head.ChangeMafiaNightActMode(MafiaNightAct::Shoot);
    result.MafiaNightAct = MafiaNightAct::Shoot;
    result.IsActDone = true;
    result.TargetsIndex = {target.Index};
    target.RoleAction->AddEffect(NightEffect::Killed);
}

NightActionResult MafiaShooterAction::CancelNightTarget(Mafia_Player& target) {
    if (_target != &target) return {};
    UndoLastTarget();
    _target = nullptr;
    auto result = answer(Player.Role, NightEffect::Killed);
    result.IsActDone = true;
    return result;
}

void MafiaShooterAction::ResetAction() {
    IMafiaINightAction::ResetAction();
    // Withdrawing an earlier night's target would undo what the team does tonight
    _target = nullptr;
}

NightActionResult Mafia_GodfatherAction::RoleExecute(Mafia_Player& target) {
    auto result = answer(PlayerRole::Godfather, NightEffect::Killed);
    if (CanAct(target)) shoot(target, result);
    return result;
}

NightActionResult Mafia_MafiaAction::RoleExecute(Mafia_Player& target) {
    auto result = answer(PlayerRole::Mafia, NightEffect::Killed);
    if (!CanAct(target)) return result;
    shoot(target, result);
    // Unlike the Godfather, who may aim anew at will, he has to withdraw before he can choose
    // again.
    IsActDone = true;
    result.ActResult = true;
    return result;
}

NightActionResult Mafia_MafiaAction::CancelNightTarget(Mafia_Player& target) {
    const auto result = MafiaShooterAction::CancelNightTarget(target);
    if (result.IsActDone) IsActDone = false;
    return result;
}

void Mafia_MafiaAction::ResetAction() {
    MafiaShooterAction::ResetAction();
    IsActDone = false;
}

bool Mafia_NegotiationAction::IsRoleActiveForNight() const {
    if (!mayAct()) return false;
    if (currentEffect == NightEffect::Killed) return IsRoleHasGun;
    const bool lostOne = std::ranges::any_of(head.Players(), [](const auto& player) {
        return player->Team == GameTeams::Bad && !player->IsAlive();
    });
    return lostOne && !head.NegotiateState.happened && head.mafiaNightAct == MafiaNightAct::none;
}

bool Mafia_NegotiationAction::CanNegotiationAct(const Mafia_Player& target) const {
    // IsRoleActiveForNight asks for one dead Bad player, this for fewer than three living, so an
    // active Negotiator can still be refused.
    return reaches(target) && head.mafiaNightAct == MafiaNightAct::none && !IsActDone &&
           head.LivingCount(GameTeams::Bad) < 3;
}

NightEffect Mafia_NegotiationAction::ChangeActMode(NightEffect newEffect) {
    // A request that isn't allowed keeps the mode, and the return value tells so. ResetAction
    // doesn't touch the mode, so it lasts into the next night.
    if ((newEffect == NightEffect::Negotiated && !Negotiated) ||
        (newEffect == NightEffect::Killed && IsRoleHasGun))
        currentEffect = newEffect;
    return currentEffect;
}

NightActionResult Mafia_NegotiationAction::RoleExecute(Mafia_Player& target) {
    return currentEffect == NightEffect::Killed ? KillWithGun(target) : Negotiation(target);
}

NightActionResult Mafia_NegotiationAction::Negotiation(Mafia_Player& target) {
    auto result = answer(PlayerRole::Negotiator, NightEffect::Negotiated);
    if (CanNegotiationAct(target)) {
        IsActDone = result.IsActDone = true;
        // Comes before the outcome is known, so a failed try also uses up the game's one
        // negotiation and the night's shot.
        head.StartNegotiation();
        result.TargetsIndex = {target.Index};
        target.RoleAction->AddEffect(NightEffect::Negotiated);
        if (target.RoleAction->CanNegotioate()) {
            result.ActResult = true;
            result.MafiaNightAct = MafiaNightAct::Negotiation;
            target.Team = GameTeams::Bad;
            target.Role = PlayerRole::Mafia;
            // Destroys the old action with its marks, so Negotiated is set on the new one. It
            // can't be the Negotiator's own action, whose CanNegotioate is false. When the gun is
            // passed on, priority 15 puts the turned player behind an ordinary Mafia member with
            // 20 and before the Negotiator with 10.
            target.RoleAction = std::make_unique<Mafia_MafiaAction>(head, target, 15);
            target.RoleAction->Negotiated = true;
            target
                .OpenSpeaker(); // he hears the others at once, and wakes up with them from the next night on
        }
    }
    result.NightActActivity = IsRoleActiveForNight();
    return result;
}

NightActionResult Mafia_NegotiationAction::KillWithGun(Mafia_Player& target) {
    auto result = answer(PlayerRole::Godfather, NightEffect::Killed);
    if (CanKillAct(target)) shoot(target, result);
    return result;
}

NightActionResult Mafia_NegotiationAction::CancelNightTarget(Mafia_Player& target) {
    // A negotiation takes effect at once and can't be withdrawn.
    if (currentEffect != NightEffect::Killed) return {};
    auto result = MafiaShooterAction::CancelNightTarget(target);
    if (result.IsActDone) result.ActorRole = PlayerRole::Mafia;
    return result;
}

void Mafia_NegotiationAction::ResetAction() {
    MafiaShooterAction::ResetAction();
    IsActDone = false;
}

} // namespace gamelogic
