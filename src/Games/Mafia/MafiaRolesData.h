#pragma once

#include "GameLogic/Mafia/MafiaTypes.h"

#include <QString>

#include <vector>

//! What the table knows of a role: its words, pictures, and how its night action is used.
struct MafiaRolesData {
    using PlayerRole = gamelogic::Mafia_PlayerTypes::PlayerRole;
    using GameTeams = gamelogic::MafiaLogicTypes::GameTeams;
    using EffectMode = gamelogic::EffectMode;
    using NightEffect = gamelogic::NightEffect;

    PlayerRole role;
    GameTeams team;
    EffectMode ActionExecuteMode;
    NightEffect nightEffect;
    QString displayName, description;
    QString cardPicture, icon, NightIcon;
    QString nightAct; //!< name of the night's deed

    //! The Negotiator's other deed. Only for him, and only shooting or negotiating.
    void changeNegotiationNightEffect(NightEffect effect);

    //! One record a role, as a game begins with them. Each table changes a copy of its own.
    static std::vector<MafiaRolesData> all();
};
