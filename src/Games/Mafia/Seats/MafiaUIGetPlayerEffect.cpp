#include "Games/Mafia/Seats/MafiaUIGetPlayerEffect.h"

#include "Games/Mafia/MafiaUIGameManager.h"
#include "Games/Mafia/Mafia_Network.h"
#include "Games/Mafia/Panels/MafiaUIPlayerInputPanelManager.h"
#include "Games/Mafia/Seats/MafiaUIPlayer.h"

using GameState = gamelogic::MafiaLogicTypes::GameState;
using GameTeams = gamelogic::MafiaLogicTypes::GameTeams;

using mafia::manager;

void MafiaUIGetPlayerEffect::onCreated() {
    MyPlayer = object()->component<MafiaUIPlayer>();
    StopNightEffect();
}

void MafiaUIGetPlayerEffect::PlayAnimation(int value) {
    set(_nightEffectValue, MyPlayer->isAlive() ? value : Stopped);
}

void MafiaUIGetPlayerEffect::SetUIEffect(NightEffect effect) {
    const bool isBad = MyPlayer->isInTeam(GameTeams::Bad);
    if (effect != NightEffect::None && !(effect == NightEffect::Negotiated && isBad))
        PlayAnimation(int(effect));
    else if (effect == NightEffect::None && manager().gameState == GameState::Night &&
             MyPlayer->isInTeam(GameTeams::Good))
        SetUIEffectSleep();
    else
        StopNightEffect();
}

void MafiaUIGetPlayerEffect::RefreshState(GetPlayerEffectModes mode, NightEffect effect, bool isOwnerRole) {
    using enum GetPlayerEffectModes;
    Mode = mode;
    switch (mode) {
    case ReadyForSelect: {
        IsSelected = Done = Cancel = false;
        const bool sleeps = manager().OwnerTeam() == GameTeams::Good || MyPlayer->isInTeam(GameTeams::Good);
        if (manager().gameState == GameState::Night && sleeps)
            SetUIEffectSleep();
        else
            StopNightEffect();
        break;
    }
    case SelectedWithDone:
        if (!manager().ownerPlayer || !manager().ownerPlayer->CanActAtNight) return;
        for (MafiaUIPlayer* player : manager().players)
            if (player != MyPlayer && player->mafiaUIGetPlayerEffect->Mode == SelectedWithDone)
                player->mafiaUIGetPlayerEffect->Reset();
        SetUIEffect(effect);
        Done = isOwnerRole;
        Cancel = false;
        break;
    case SelectedWithCancel:
        IsSelected = true;
        SetUIEffect(effect);
        Done = false;
        Cancel = isOwnerRole;
        break;
    }
    emit changed();
    // It says what is to be done next
    if (manager().gameState == GameState::Night)
        manager().panelMafiaUIPlayerInputPanelManager->ActUIActivity();
}

void MafiaUIGetPlayerEffect::ClickProfile() {
    const MafiaUIPlayer* owner = manager().ownerPlayer;
    if (manager().gameState != GameState::Night ||
        manager().network->dayCount < MafiaUIGameManager::dayAccessToTarget || !owner || !owner->isAlive() ||
        !MyPlayer->isAlive() || !owner->CanActAtNight || !owner->roleData)
        return;
    switch (owner->roleData->ActionExecuteMode) {
    case gamelogic::EffectMode::AtTheEndOfTheNight:
        return SendTarget();
    case gamelogic::EffectMode::RealTime:
        return RefreshState(GetPlayerEffectModes::SelectedWithDone, owner->roleData->nightEffect, true);
    case gamelogic::EffectMode::WithoutEffect:
        return;
    }
}

void MafiaUIGetPlayerEffect::SendTarget() {
    if (!IsSelected) manager().panelMafiaUIPlayerInputPanelManager->TargetPlayers(MyPlayer->index);
}

void MafiaUIGetPlayerEffect::CancelTarget() {
    if (IsSelected) manager().panelMafiaUIPlayerInputPanelManager->CancelTarget(MyPlayer->index);
}

void MafiaUIProfilesNightStateManageMent::ResetNightState() {
    for (MafiaUIPlayer* player : manager().players) {
        player->HideRoleBoard();
        if (player->isAlive()) player->ShowProfileIcon(false);
    }
}
