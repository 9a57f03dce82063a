#pragma once

#include "Mafia_Player.h"

namespace gamelogic {

//! What a seat can do at night, and what has been done to it. Most choices only mark their target; the marks
//! take effect when the night ends. A refused choice comes back with IsActDone false.
class IMafiaINightAction {
public:
    using PlayerRole = Mafia_Player::PlayerRole;

    IMafiaINightAction(MafiaLogic& head, Mafia_Player& Player, EffectMode mode)
        : head(head), Player(Player), ActionExecuteMode(mode) {}
    virtual ~IMafiaINightAction() = default;
    IMafiaINightAction(const IMafiaINightAction&) = delete;
    IMafiaINightAction& operator=(const IMafiaINightAction&) = delete;

    MafiaLogic& head;
    Mafia_Player& Player; //!< the owner
    const EffectMode ActionExecuteMode;
    bool Negotiated = false; //!< the owner was turned into a Mafia member

    const QList<NightEffect>& Effects() const { return MarkedEffects; }
    virtual bool IsRoleActiveForNight() const = 0;
    //! Whether a negotiation with the owner succeeds.
    virtual bool CanNegotioate() const { return false; }
    bool IsNegotiated() const { return Negotiated; }
    virtual NightActionResult RoleExecute(Mafia_Player& target) = 0;
    virtual NightActionResult CancelNightTarget(Mafia_Player&) { return {}; }
    virtual void AddEffect(NightEffect effect) { MarkedEffects.append(effect); }
    void RemoveEffect(NightEffect effect) { MarkedEffects.removeOne(effect); }
    //! Forgets the night.
    virtual void ResetAction() { MarkedEffects.clear(); }

protected:
    bool isNight() const;
    //! Alive, and the nights of action have begun.
    bool mayAct() const;
    //! Both live, and it is night.
    bool reaches(const Mafia_Player& target) const;
    NightActionResult answer(PlayerRole role, NightEffect effect) const;

private:
    QList<NightEffect> MarkedEffects;
};

//! The action of a role; null for a value that is none.
std::unique_ptr<IMafiaINightAction> makeNightAction(Mafia_Player::PlayerRole role, MafiaLogic& head,
                                                    Mafia_Player& player);

class Mafia_CitizenAction final : public IMafiaINightAction {
public:
    Mafia_CitizenAction(MafiaLogic& head, Mafia_Player& player)
        : IMafiaINightAction(head, player, EffectMode::WithoutEffect) {}
    bool IsRoleActiveForNight() const override { return false; }
    bool CanNegotioate() const override { return true; }
    NightActionResult RoleExecute(Mafia_Player& target) override;
};

class Mafia_ArmoredAction final : public IMafiaINightAction {
public:
    Mafia_ArmoredAction(MafiaLogic& head, Mafia_Player& player)
        : IMafiaINightAction(head, player, EffectMode::WithoutEffect) {}
    bool HasSheild = true; //!< against any shot, and one execution, which breaks it
    bool IsRoleActiveForNight() const override { return false; }
    bool CanNegotioate() const override { return HasSheild; }
    NightActionResult RoleExecute(Mafia_Player& target) override;
    void AddEffect(NightEffect effect) override;
};

class Mafia_DetectiveAction final : public IMafiaINightAction {
public:
    Mafia_DetectiveAction(MafiaLogic& head, Mafia_Player& player)
        : IMafiaINightAction(head, player, EffectMode::RealTime) {}
    bool IsRoleActiveForNight() const override { return mayAct() && !IsActDone; }
    bool CanAct(const Mafia_Player& target) const { return reaches(target) && !IsActDone; }
    NightActionResult RoleExecute(Mafia_Player& target) override;
    void ResetAction() override;

private:
    bool IsActDone = false;
};

class Mafia_ReporterAction final : public IMafiaINightAction {
public:
    Mafia_ReporterAction(MafiaLogic& head, Mafia_Player& player)
        : IMafiaINightAction(head, player, EffectMode::RealTime) {}
    bool CanReportAct = false; //!< from the night after the negotiation on
    bool IsRoleActiveForNight() const override;
    bool CanAct(const Mafia_Player& target) const { return reaches(target) && !IsActDone && CanReportAct; }
    NightActionResult RoleExecute(Mafia_Player& target) override;
    void ResetAction() override;

private:
    bool IsActDone = false;
};

class Mafia_DoctorAction final : public IMafiaINightAction {
public:
    Mafia_DoctorAction(MafiaLogic& head, Mafia_Player& player)
        : IMafiaINightAction(head, player, EffectMode::AtTheEndOfTheNight) {}
    bool IsRoleActiveForNight() const override { return mayAct(); }
    bool CanAct(const Mafia_Player& target);
    void SetHealCount(int DayCounter) { HealCount = DayCounter < 3 ? 2 : 1; }
    //! Withdraws the oldest target when there are too many.
    void UndoLastTarget();
    NightActionResult RoleExecute(Mafia_Player& target) override;
    NightActionResult CancelNightTarget(Mafia_Player& target) override;
    void ResetAction() override;

private:
    QList<quint8> targetSeats() const;

    std::vector<Mafia_Player*> _targets;
    quint8 HealCount = 2;
};

class Mafia_SniperAction final : public IMafiaINightAction {
public:
    Mafia_SniperAction(MafiaLogic& head, Mafia_Player& player)
        : IMafiaINightAction(head, player, EffectMode::AtTheEndOfTheNight) {}
    bool IsRoleActiveForNight() const override { return mayAct() && ShotCount > 0; }
    bool CanAct(const Mafia_Player& target) const { return reaches(target) && ShotCount > 0 && !IsActDone; }
    void UndoLastTarget();
    NightActionResult RoleExecute(Mafia_Player& target) override;
    //! Gives the shot back. The answer says Killed, not KilledBySniper: clients know it by ActorRole.
    NightActionResult CancelNightTarget(Mafia_Player& target) override;
    void ResetAction() override;

private:
    Mafia_Player* _target = nullptr;
    quint8 ShotCount = 2; //!< left in this game
    bool IsActDone = false;
};

//! Those of the Bad team who can hold its gun.
class MafiaShooterAction : public IMafiaINightAction {
public:
    bool IsRoleHasGun = false;
    const int GetGunPiority; //!< the highest living one holds the gun

    void UndoLastTarget();
    NightActionResult CancelNightTarget(Mafia_Player& target) override;
    void ResetAction() override;

protected:
    MafiaShooterAction(MafiaLogic& head, Mafia_Player& player, EffectMode mode, int priority)
        : IMafiaINightAction(head, player, mode), GetGunPiority(priority) {}

    bool canShoot(const Mafia_Player& target) const;
    void shoot(Mafia_Player& target, NightActionResult& result);

private:
    Mafia_Player* _target = nullptr;
};

class Mafia_GodfatherAction final : public MafiaShooterAction {
public:
    Mafia_GodfatherAction(MafiaLogic& head, Mafia_Player& player)
        : MafiaShooterAction(head, player, EffectMode::AtTheEndOfTheNight, 100) {
        IsRoleHasGun = true;
    }
    bool IsRoleActiveForNight() const override { return mayAct(); }
    bool CanAct(const Mafia_Player& target) const { return canShoot(target); }
    NightActionResult RoleExecute(Mafia_Player& target) override;
};

class Mafia_MafiaAction final : public MafiaShooterAction {
public:
    Mafia_MafiaAction(MafiaLogic& head, Mafia_Player& player, int priority = 20)
        : MafiaShooterAction(head, player, EffectMode::AtTheEndOfTheNight, priority) {}
    bool IsRoleActiveForNight() const override { return mayAct() && IsRoleHasGun; }
    bool CanAct(const Mafia_Player& target) const { return canShoot(target) && !IsActDone; }
    NightActionResult RoleExecute(Mafia_Player& target) override;
    NightActionResult CancelNightTarget(Mafia_Player& target) override;
    void ResetAction() override;

private:
    bool IsActDone = false;
};

//! Once a game, after a loss of the Bad team, turns a player into a Mafia member instead of the night's shot.
//! With the gun in his hands he can shoot as well.
class Mafia_NegotiationAction final : public MafiaShooterAction {
public:
    Mafia_NegotiationAction(MafiaLogic& head, Mafia_Player& player)
        : MafiaShooterAction(head, player, EffectMode::RealTime, 10) {}
    bool IsRoleActiveForNight() const override;
    bool CanNegotiationAct(const Mafia_Player& target) const;
    bool CanKillAct(const Mafia_Player& target) const { return canShoot(target) && !IsActDone; }
    //! Between negotiating and shooting; returns what is in force.
    NightEffect ChangeActMode(NightEffect newEffect);
    NightActionResult Negotiation(Mafia_Player& target);
    NightActionResult KillWithGun(Mafia_Player& target);
    NightActionResult RoleExecute(Mafia_Player& target) override;
    NightActionResult CancelNightTarget(Mafia_Player& target) override;
    void ResetAction() override;

private:
    NightEffect currentEffect = NightEffect::Negotiated;
    bool IsActDone = false;
};

} // namespace gamelogic
