/*
 * Plays nights through the logic and checks who dies, what the questions reveal and how often a
 * role may act. The usual path is to pass to a night, let seats act, call EndNight, which carries
 * out the shots and heals gathered so far, and then read who is alive. Losses are arranged by day,
 * before the night begins, because both the gun and the negotiation depend on who is gone by then.
 * Tables are never shared between cases, since spent shots and questions last beyond a night.
 */
#include "MafiaGame.h"

namespace {

//! Every role, in the order of the columns below.
constexpr MafiaGame::Seat roles[] = {MafiaGame::Citizen,  MafiaGame::Armored,    MafiaGame::Sniper,
                                     MafiaGame::Reporter, MafiaGame::Detective,  MafiaGame::Doctor,
                                     MafiaGame::Mafia,    MafiaGame::Negotiator, MafiaGame::Godfather};

// One row of the shot table. The character at outcome[column] belongs to roles[column], so a role
// that is added or moved there needs the same change in all the strings.
struct ShotCase {
    const char* name;
    bool byMafia;
    bool bySniper;
    bool healed;
    const char* outcome; //!< x: the target dies, s: the sniper dies, b: both, .: nobody
};

// One row of the question table, with the same columns as the shots: the actor asks the nine roles
// in turn, at a new table for each.
struct AnswerCase {
    MafiaGame::Seat actor;
    const char* answers; //!< +: ActResult is true
};

} // namespace

TEST(MafiaNight, ShotsAgainstEveryRole) {
    //                                   CASRDoMNG
    const ShotCase cases[] = {
        {"mafia", true, false, false, "x.xxxxxxx"},  {"mafia, healed", true, false, true, "........."},
        {"sniper", false, true, false, "s.xsssxx."}, {"sniper, healed", false, true, true, "s.xsss..."},
        {"both", true, true, false, "b.xbbbxxx"},    {"both, healed", true, true, true, "s.xsss..."},
    };
    // Example: "sniper" against column 0 gives 's', so the citizen lives, the sniper dies and nine
    // remain. With a heal it is still 's', as the doctor protects the target and not the one who
    // shot wrongly. A sniper who aims at himself dies even when healed.
    for (const ShotCase& shot : cases)
        for (int column = 0; column < 9; ++column) {
            SCOPED_TRACE(testing::Message() << shot.name << " against column " << column);
            MafiaGame table;
            table.pass(1, GameState::Night);
            const int target = roles[column];
            if (shot.healed) {
                EXPECT_TRUE(table.act(MafiaGame::Doctor, target).IsActDone);
            }
            if (shot.byMafia) {
                EXPECT_TRUE(table.act(MafiaGame::Godfather, target).IsActDone);
            }
            if (shot.bySniper) {
                EXPECT_TRUE(table.act(MafiaGame::Sniper, target).IsActDone);
            }
            EXPECT_EQ(table.game.LivingCount(), 10) << "nobody dies before the night ends";
            EXPECT_TRUE(table.logic.EndNight());

            const char outcome = shot.outcome[column];
            // 'b' sets both flags, and they count as 0 or 1 in the sums below: "both" against a
            // citizen leaves 10 - 1 - 1 = 8 living and two names in the list of the dead.
            const bool sniperDies = outcome == 's' || outcome == 'b';
            const bool targetDies = outcome == 'x' || outcome == 'b';
            EXPECT_EQ(table.alive(target), !targetDies);
            // When the sniper is the target, his fate was checked one line above. His column says
            // 'x', which leaves sniperDies false, so this check would wrongly expect him alive.
            if (target != MafiaGame::Sniper) {
                EXPECT_EQ(table.alive(MafiaGame::Sniper), !sniperDies);
            }
            EXPECT_EQ(table.game.LivingCount(), 10 - sniperDies - targetDies);
            EXPECT_EQ(table.logic.GetDeadPlayersAtNight().size(), sniperDies + targetDies);
        }
}

TEST(MafiaNight, QuestionsToEveryRole) {
    //                                                     CASRDoMNG
    const AnswerCase cases[] = {{MafiaGame::Detective, "......++."}, {MafiaGame::Negotiator, "++......."}};
    for (const auto& [actor, answers] : cases)
        for (int column = 0; column < 9; ++column) {
            SCOPED_TRACE(testing::Message() << int(actor) << " asks column " << column);
            MafiaGame table;
            table.pass(1, GameState::DayTalking);
            const int target = roles[column];
            // A negotiation needs a loss of the team, other than the one who is asked
            if (actor == MafiaGame::Negotiator)
                table.remove(target == MafiaGame::Mafia ? MafiaGame::Godfather : MafiaGame::Mafia);
            // The number stays 1, because the day and the night that follows it share it.
            table.pass(1, GameState::Night);
            const auto result = table.act(actor, target);
            // IsActDone says that the act was accepted, ActResult what came of it. The detective
            // who asks the Godfather gets true and then false, a valid question with a misleading
            // answer. The Negotiator wins over only the citizen and the armored one.
            EXPECT_TRUE(result.IsActDone);
            EXPECT_EQ(result.ActResult, answers[column] == '+');
            EXPECT_FALSE(result.NightActActivity);
            EXPECT_FALSE(table.act(actor, target).IsActDone) << "once a night";
        }
}

TEST(MafiaNight, NobodyActsInTheFirstNight) {
    MafiaGame table;
    table.pass(0, GameState::Night);
    for (quint8 seat = 0; seat < 10; ++seat)
        EXPECT_FALSE(table.logic.SubmitNightTarget(seat, MafiaGame::Citizen));
    // A night without acts still ends, but only once: the repeated call is refused.
    EXPECT_TRUE(table.logic.EndNight());
    EXPECT_FALSE(table.logic.EndNight());
}

TEST(MafiaNight, TheDoctorHealsTwoAndLaterOne) {
    MafiaGame table;
    table.pass(1, GameState::Night);
    table.act(MafiaGame::Doctor, 1);
    table.act(MafiaGame::Doctor, 2);
    // In this night two heals stand at a time, and a third pushes out the oldest: 1 and 2 become 2
    // and 3. Seat 1 is thereby open to the shot below.
    EXPECT_THAT(table.act(MafiaGame::Doctor, 3).TargetsIndex, ElementsAre(2, 3));
    EXPECT_THAT(table.logic.CancelNightTarget(MafiaGame::Doctor, 2).TargetsIndex, ElementsAre(3));
    table.act(MafiaGame::Godfather, 1);
    table.logic.EndNight();
    EXPECT_FALSE(table.alive(1)) << "his heal was replaced";

    // By the third night a single heal is left, so 3 replaces 2 instead of joining it.
    table.pass(3, GameState::Night);
    table.act(MafiaGame::Doctor, 2);
    EXPECT_THAT(table.act(MafiaGame::Doctor, 3).TargetsIndex, ElementsAre(3));
}

TEST(MafiaNight, TheLastChoiceOfTheGunmanStands) {
    MafiaGame table;
    table.pass(1, GameState::Night);
    table.act(MafiaGame::Godfather, 1);
    // The Godfather may simply aim again, without withdrawing the first shot, and only the second
    // target dies.
    table.act(MafiaGame::Godfather, 5);
    table.logic.EndNight();
    EXPECT_TRUE(table.alive(1));
    EXPECT_FALSE(table.alive(5));
}

TEST(MafiaNight, TheGunPassesByRank) {
    MafiaGame table;
    table.pass(1, GameState::DayTalking);
    table.remove(MafiaGame::Godfather);
    // Losing the same player a second time must not move the gun twice: the next night it is with
    // Mafia and not already with the Negotiator.
    table.game.KillPlayerByExecution(table.player(MafiaGame::Godfather));
    EXPECT_EQ(table.logic.GetGunmanMafia(), 255) << "nobody until the night begins";
    table.pass(1, GameState::Night);
    EXPECT_EQ(table.logic.GetGunmanMafia(), MafiaGame::Mafia);
    EXPECT_EQ(openMafiaPhase(table.logic).action.GunmanMafia, MafiaGame::Mafia);

    EXPECT_TRUE(table.act(MafiaGame::Mafia, 0).IsActDone);
    EXPECT_FALSE(table.act(MafiaGame::Mafia, 1).IsActDone) << "he must withdraw the first shot";
    EXPECT_TRUE(table.logic.CancelNightTarget(MafiaGame::Mafia, 0).IsActDone);
    // The holder shoots himself, which is possible only because the shot at 0 was withdrawn. Dying
    // at night passes the gun on within EndNight, while after the loss by day above the holder
    // stayed 255 until the night began.
    EXPECT_TRUE(table.act(MafiaGame::Mafia, MafiaGame::Mafia).IsActDone);
    table.logic.EndNight();
    EXPECT_EQ(table.logic.GetGunmanMafia(), MafiaGame::Negotiator) << "at once when the holder is shot";

    table.pass(2, GameState::Night);
    EXPECT_FALSE(table.logic.GetNightActActivity(MafiaGame::Citizen));
    // Holding the gun, the Negotiator can switch to shooting. The call returns the effect now in
    // force, and it has to come before his act, which would otherwise be a negotiation.
    EXPECT_EQ(table.logic.ChangeNegotiatorAct(MafiaGame::Negotiator, NightEffect::Killed),
              NightEffect::Killed);
    const auto shot = table.act(MafiaGame::Negotiator, 0);
    EXPECT_TRUE(shot.IsActDone);
    // A shot with the gun is reported under the Godfather's role whoever fires it, so the role in
    // a result does not tell which seat acted.
    EXPECT_EQ(shot.ActorRole, PlayerRole::Godfather);
}

TEST(MafiaNight, AShotOfAnEarlierNightCannotBeTakenBack) {
    MafiaGame table;
    table.pass(1, GameState::DayTalking);
    // A member of the team has to be gone for the negotiation of the second night.
    table.remove(MafiaGame::Mafia);
    table.pass(1, GameState::Night);
    // Both targets survive
    table.act(MafiaGame::Sniper, MafiaGame::Godfather);
    table.act(MafiaGame::Godfather, MafiaGame::Armored);
    table.pass(2, GameState::Night);
    // Only a shot of the running night can be withdrawn. If this call gave the old shot back, the
    // sniper would still have one in the third night and the last check would fail.
    EXPECT_FALSE(table.logic.CancelNightTarget(MafiaGame::Sniper, MafiaGame::Godfather).IsActDone);
    table.act(MafiaGame::Sniper, MafiaGame::Godfather);
    EXPECT_TRUE(table.act(MafiaGame::Negotiator, MafiaGame::Citizen).ActResult);
    EXPECT_FALSE(table.logic.CancelNightTarget(MafiaGame::Godfather, MafiaGame::Armored).IsActDone);
    EXPECT_FALSE(table.act(MafiaGame::Godfather, MafiaGame::Doctor).IsActDone)
        << "a negotiation takes the place of the shot";
    table.pass(3, GameState::Night);
    EXPECT_FALSE(table.act(MafiaGame::Sniper, MafiaGame::Godfather).IsActDone) << "two shots a game";
}

TEST(MafiaNight, ASniperGetsAWithdrawnShotBack) {
    MafiaGame table;
    table.pass(1, GameState::Night);
    // Three rounds are one more than the two shots of a game, so the last one passes only if
    // withdrawing really returns the shot.
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(table.act(MafiaGame::Sniper, MafiaGame::Mafia).IsActDone);
        const auto result = table.logic.CancelNightTarget(MafiaGame::Sniper, MafiaGame::Mafia);
        EXPECT_TRUE(result.IsActDone);
        EXPECT_EQ(result.ActorRole, PlayerRole::Sniper);
        EXPECT_EQ(result.Effect, NightEffect::Killed) << "as peers expect it";
    }
    table.logic.EndNight();
    EXPECT_TRUE(table.alive(MafiaGame::Mafia));
}

TEST(MafiaNight, ANegotiationIsKnownFromTheNextNight) {
    MafiaGame table;
    table.pass(1, GameState::DayTalking);
    EXPECT_FALSE(table.logic.GetNightActActivity(MafiaGame::Negotiator)) << "the team has lost nobody";
    table.remove(MafiaGame::Godfather);
    table.pass(1, GameState::Night);
    // The new team and role are set at once, not at EndNight as deaths are. Only the reporter has
    // to wait: he is turned away tonight and gets his yes in the next night.
    const auto result = table.act(MafiaGame::Negotiator, MafiaGame::Citizen);
    EXPECT_EQ(result.MafiaNightAct, MafiaNightAct::Negotiation);
    EXPECT_EQ(table.player(MafiaGame::Citizen).Team, GameTeams::Bad);
    EXPECT_EQ(table.player(MafiaGame::Citizen).Role, PlayerRole::Mafia);
    EXPECT_TRUE(table.logic.GetPlayerSpeakerActivity(MafiaGame::Citizen)) << "he hears them at once";
    EXPECT_FALSE(table.act(MafiaGame::Reporter, MafiaGame::Citizen).IsActDone);
    table.logic.EndNight();
    EXPECT_TRUE(openMafiaPhase(table.logic).action.IsNegotiated);
    // Building the opening uses up the news. Code that needs the message twice must keep the first
    // one, as a second call returns it without the flag.
    EXPECT_FALSE(openMafiaPhase(table.logic).action.IsNegotiated) << "told once";

    table.pass(2, GameState::Night);
    // The citizen won over now has the role Mafia as well, yet the gun stays with the seat that
    // was in the team from the start.
    EXPECT_EQ(table.logic.GetGunmanMafia(), MafiaGame::Mafia) << "a full member goes first";
    EXPECT_TRUE(table.act(MafiaGame::Reporter, MafiaGame::Citizen).ActResult);
    table.pass(3, GameState::Night);
    EXPECT_FALSE(table.act(MafiaGame::Reporter, MafiaGame::Doctor).ActResult);
}

TEST(MafiaNight, AFailedNegotiationIsUsedUpToo) {
    MafiaGame table;
    table.pass(1, GameState::DayTalking);
    table.remove(MafiaGame::Mafia);
    table.pass(1, GameState::Night);
    // The doctor cannot be won over, but the attempt still counts: it takes the place of tonight's
    // shot and leaves the Negotiator nothing to do in the next night, when the Godfather can shoot
    // again.
    EXPECT_FALSE(table.act(MafiaGame::Negotiator, MafiaGame::Doctor).ActResult);
    EXPECT_FALSE(table.act(MafiaGame::Godfather, 0).IsActDone);
    table.pass(2, GameState::Night);
    EXPECT_FALSE(table.logic.GetNightActActivity(MafiaGame::Negotiator));
    EXPECT_TRUE(table.act(MafiaGame::Godfather, 0).IsActDone);
}
