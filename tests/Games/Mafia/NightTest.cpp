#include "Games/Mafia/MafiaTableTest.h"

class NightTest : public MafiaTableTest {
protected:
    void night(int owner, int day = 1) {
        begin(owner);
        skipTo(day, GameState::Night);
        tellPhase();
        pass(4);
    }
    QList<int> shownRoles() {
        QList<int> seats;
        for (const MafiaUIPlayer* player : table().players)
            if (!player->property("role").toString().isEmpty()) seats.append(player->index);
        return seats;
    }
    QList<int> asleep() {
        QList<int> seats;
        for (int i = 0; i < 10; ++i)
            if (effectOn(i) == MafiaUIGetPlayerEffect::Asleep) seats.append(i);
        return seats;
    }
};

TEST_F(NightTest, TheMafiaSeeEachOther) {
    night(Mafia);
    EXPECT_THAT(shownRoles(), ElementsAre(Mafia, Negotiator, Godfather));
    EXPECT_THAT(asleep(), ElementsAre(0, 1, 2, 3, 4, 5, 6));
    actAtNight(Mafia_Client_SendNightAct, Godfather, Doctor);
    EXPECT_EQ(effectOn(Doctor), int(NightEffect::Killed));
    pass(0.2);
    shoot("mafia-night-mafia");
    // Whatever the Good do is not for them: their marks stay
    actAtNight(Mafia_Client_SendNightAct, Sniper, Mafia);
    actAtNight(Mafia_Client_CancelNightAct, Sniper, Mafia);
    EXPECT_EQ(effectOn(Doctor), int(NightEffect::Killed));
    actAtNight(Mafia_Client_CancelNightAct, Godfather, Doctor);
    EXPECT_EQ(effectOn(Doctor), MafiaUIGetPlayerEffect::Asleep);

    logic.EndNight();
    tellPhase();
    EXPECT_THAT(shownRoles(), IsEmpty());
    EXPECT_THAT(asleep(), IsEmpty());
}

TEST_F(NightTest, CitizensSeeNothingButTheirOwnDeeds) {
    night(Sniper);
    EXPECT_THAT(shownRoles(), IsEmpty());
    EXPECT_EQ(asleep().size(), 10);
    actAtNight(Mafia_Client_SendNightAct, Godfather, Doctor);
    actAtNight(Mafia_Client_SendNightAct, Detective, Mafia);
    EXPECT_EQ(asleep().size(), 10);
    EXPECT_EQ(notice(), QString());

    // A tap chooses, the answer shows it
    user.click("seat8/touch");
    EXPECT_EQ(sent.back().code(), Mafia_Client_SendNightAct);
    EXPECT_EQ(lastRequest().NightTarget, Negotiator);
    EXPECT_EQ(asleep().size(), 10);
    actAtNight(Mafia_Client_SendNightAct, Sniper, Negotiator);
    EXPECT_EQ(effectOn(Negotiator), int(NightEffect::KilledBySniper));
    pass(0.1);
    EXPECT_TRUE(user.click("seat8/cancelTarget"));
    EXPECT_EQ(sent.back().code(), Mafia_Client_CancelNightAct);
    actAtNight(Mafia_Client_CancelNightAct, Sniper, Negotiator);
    EXPECT_EQ(asleep().size(), 10) << "known by its actor, though it travels as the Mafia's shot";
}

TEST_F(NightTest, QuestionsAreConfirmedAndAnswered) {
    night(Detective);
    const auto before = sent.size();
    EXPECT_TRUE(user.click("seat0/touch"));
    EXPECT_TRUE(user.click("seat7/touch"));
    pass(0.1);
    EXPECT_FALSE(user.find("seat0/confirmTarget")) << "one at a time";
    EXPECT_EQ(sent.size(), before);
    shoot("mafia-night-detective");
    EXPECT_TRUE(user.click("seat7/confirmTarget"));
    EXPECT_EQ(lastRequest().NightTarget, Mafia);
    actAtNight(Mafia_Client_SendNightAct, Detective, Mafia);
    EXPECT_EQ(notice("body"), "شخص مورد نظر از اعضای مافیا است");
    pass(1);
    EXPECT_FALSE(user.find("seat7/confirmTarget"));
}

TEST_F(NightTest, NobodyChoosesInTheFirstNight) {
    night(Godfather, 0);
    const auto before = sent.size();
    user.click("seat2/touch");
    EXPECT_EQ(sent.size(), before);
}

TEST_F(NightTest, ANegotiationTurnsACitizen) {
    logic._logic.Seat(Godfather)->Die(PlayerGameState::Killed);
    night(Citizen);
    EXPECT_EQ(table().OwnerTeam(), GameTeams::Good);
    actAtNight(Mafia_Client_SendNightAct, Negotiator, Citizen);
    EXPECT_EQ(notice(), " شب گذشته با شما مذاکره صورت گرفت");
    EXPECT_EQ(table().OwnerTeam(), GameTeams::Bad);
}

TEST_F(NightTest, TheNegotiatorChangesHisDeed) {
    logic._logic.Seat(Godfather)->Die(PlayerGameState::Killed);
    logic._logic.Seat(Mafia)->Die(PlayerGameState::Killed);
    night(Negotiator);
    pass(0.2);
    app.window().grabWindow(); // the buttons are laid out when they are drawn
    shoot("mafia-night-negotiator");
    EXPECT_TRUE(user.click("shoot"));
    EXPECT_EQ(lastRequest().NegotiatorNightEffect, int(NightEffect::Killed));
    MafiaAction change;
    change.Turn = Negotiator;
    change.NegotiatorNightEffect = 1;
    act(Mafia_Client_ChangeNegotiatorNightEffect, change);
    EXPECT_TRUE(table().panelMafiaUIPlayerInputPanelManager->property("shoots").toBool());
    EXPECT_TRUE(user.click("seat0/touch"));
    EXPECT_EQ(lastRequest().NightTarget, Citizen) << "sent at once";
    // The next game begins with the usual deed
    EXPECT_EQ(MafiaRolesData::all()[7].nightEffect, NightEffect::Negotiated);
}
