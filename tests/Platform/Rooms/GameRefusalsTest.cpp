#include "Player.h"

#include "Core/Records/GameIds.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace seats = platform::seats;
using enum ObjectForSend::TodoEnum;

namespace {

struct Request {
    TodoEnum code;
    QJsonObject details = {};
};

//! How a game stands, as the server tells somebody who watches.
struct State {
    QJsonObject game;
    TurnObject turn;
    bool operator==(const State& other) const {
        return game == other.game && turn.chairNumber == other.turn.chairNumber &&
               turn.StartTurnDateTime == other.turn.StartTurnDateTime;
    }
};

//! Requests that name what is another's: a card in another hand, another's piece or role.
using Thefts = QList<Request> (*)(const State& state, int thief);

// The hands are told in one list, chair by chair
QList<Request> cardsOfHokm(const State& state, int thief) {
    const QJsonArray cards = state.game["ListCards"].toArray();
    QList<Request> requests;
    for (int i = 0; i < cards.size(); ++i)
        if (i / 13 != thief) requests.append({Hokm_ActionFromClientWasWrong, {{"Cardindex", cards[i]}}});
    return requests;
}

QList<Request> cardsOfUno(const State& state, int thief) {
    const QJsonArray hands = state.game["PlayersCard"].toArray();
    QList<Request> requests;
    for (int chair = 0; chair < hands.size(); ++chair)
        for (const auto card : hands[chair].toArray())
            if (chair != thief)
                requests.append({Uno_ClientPlayCard, {{"CardIndex", card}, {"SelectedTableColor", 1}}});
    return requests;
}

// After the first roll all checkers are still where they began
QList<Request> checkers(const State& state, int thief) {
    const QList<int> white{0, 11, 16, 18}, black{5, 7, 12, 23};
    QList<Request> requests;
    for (const int line : thief == 0 ? black : white)
        for (const auto die : state.game["Dices_Data"][0].toArray())
            requests.append({Backgammon_ActionMoveFromClient,
                             {{"SelectedLineForClick", line}, {"SelectedDiceIndex", die}}});
    return requests;
}

QList<Request> cells(const State& state, int) {
    const QJsonArray marks = state.game["Cells"].toArray();
    QList<Request> requests;
    for (int cell = 0; cell < marks.size(); ++cell)
        if (marks[cell].toInt() < 2) requests.append({TicTacToe_ActionFromClient, {{"CellIndex", cell}}});
    return requests;
}

// Nobody has a choice before the first six
QList<Request> nuts(const State& state, int thief) {
    QList<Request> requests;
    if (state.game["Dice"].toInt() > 0)
        for (int nut = 0; nut < state.game["Nuts_Data"].toArray().size(); ++nut)
            if (nut / 4 != thief) requests.append({Mencsh_ActionFromClient, {{"NutIndex", nut}}});
    return requests;
}

QList<Request> roles(const State& state, int thief) {
    constexpr int night = 5, citizen = 0;
    const QJsonArray players = state.game["PlayersSnapshot"].toArray();
    QList<Request> requests;
    // A citizen has nothing to do at night
    if (state.game["GameState"].toInt() == night && players[thief]["Role"].toInt() == citizen)
        for (int other = 0; other < players.size(); ++other)
            if (players[other]["Role"].toInt() != citizen)
                requests.append({Mafia_Client_SendNightAct,
                                 {{"NightActor", other}, {"NightTarget", (other + 1) % players.size()}}});
    return requests;
}

struct GameCase {
    int game;
    TodoEnum ready, askState;
    Request first; //!< whose turn it is may do this, from the start on
    Thefts thefts; //!< null where nobody owns anything
};

const GameCase games[] = {
    {GameIds::Backgammon,
     Backgammon_ReadyFromClient,
     Backgammon_ReadyFromClient,
     {Backgammon_ActionTakeDiceFromClient},
     checkers},
    {GameIds::Hokm,
     Hokm_ReadyFromClient,
     Hokm_PlayerConnectAgain,
     {Hokm_ChooseHokmFromClient, {{"Mode", 1}}},
     cardsOfHokm},
    {GameIds::TicTacToe,
     TicTacToe_ReadyFromClient,
     TicTacToe_ReadyFromClient,
     {TicTacToe_ActionFromClient, {{"CellIndex", 4}}},
     cells},
    {GameIds::Uno, Uno_ReadyFromClient, Uno_ClientGetUpdateGame, {Uno_ActionTakeCardFromClient}, cardsOfUno},
    {GameIds::Mensch,
     Mencsh_ReadyFromClient,
     Mencsh_ReadyFromClient,
     {Mencsh_ActionTakeDiceFromClient},
     nuts},
    {GameIds::SnakesAndLadders,
     SnakesAndLadders_ReadyFromClient,
     SnakesAndLadders_ReadyFromClient,
     {SnakesAndLadders_ActionTakeDiceFromClient},
     nullptr},
    {GameIds::Mafia,
     Mafia_Client_ReadyToStart,
     Mafia_Client_ReadyToStart,
     {Mafia_Client_EndTalkTurnedPlayer},
     roles},
};

//! A game of people only. One more watches, one sits in another room, and one is nowhere.
class GameRefusalsTest : public testing::TestWithParam<GameCase> {
protected:
    void SetUp() override {
        Player& first = come();
        first.quickMatch();
        while (seats::firstFree(*first.room()) >= 0)
            come().quickMatch();
        step(0.5);
        ASSERT_TRUE(seats::isPlaying(*first.room()));
        room = first.roomId();
        for (const auto& player : people)
            player->send(GetParam().ready, *first.room());
        come().send(TodoEnum::EnterViewerPresent, ::Present{.RoomId = room});
        watcher = people.back().get();
        come().quickMatch();
        come();
        step(8); // the table opens; nobody's time is up yet
    }
    void TearDown() override { people.clear(); }

    Player& come() {
        people.push_back(std::make_unique<Player>(world, "player" + QByteArray::number(people.size())));
        people.back()->game = GetParam().game;
        return *people.back();
    }
    void step(double seconds) {
        for (; seconds > 0; seconds -= 0.5) {
            world.server.clock.advance(TimeSpan::fromSeconds(0.5));
            world.hall.advance();
            for (const auto& player : people)
                player->acknowledge();
        }
    }
    Player* on(int chair) {
        for (const auto& player : people)
            if (player->roomId() == room && player->present()->IsSeat == true &&
                player->present()->ChairNumber == chair)
                return player.get();
        return nullptr;
    }
    //! In the name of whose turn it is, whoever asks.
    void ask(Player& player, const Request& request, int turn) {
        QJsonObject action = request.details;
        action["RoomId"] = room;
        if (const Player* mover = on(turn)) {
            action["UserId"] = mover->id;
            action["ChairNumber"] = action["Turn"] = turn;
        }
        ObjectForSend message(request.code);
        message.state = {MessageCodes::locationOf(player.game, 1)};
        message.addPayload(QString::fromUtf8(QJsonDocument(action).toJson()), u"Action"_s);
        world.socket.receive(&player, message.ToJson());
    }
    State state() {
        watcher->received.clear();
        ask(*watcher, {GetParam().askState}, 0);
        if (watcher->received.empty()) return {};
        const auto& told = watcher->received.back().objectData;
        return {QJsonDocument::fromJson(told[0].toUtf8()).object(),
                Serializer::Deserialize<TurnObject>(told[1])};
    }

    platform::World world{{.accessTokenLife = std::chrono::hours(24), .console = [](const QString&) {}}};
    std::vector<std::unique_ptr<Player>> people;
    Player* watcher = nullptr;
    qint64 room = 0;
};

TEST_P(GameRefusalsTest, OnlyWhoseTurnItIsPlays) {
    const State before = state();
    ASSERT_FALSE(before.game.isEmpty());
    const int turn = before.turn.chairNumber;
    ASSERT_TRUE(on(turn));
    for (const auto& player : people)
        if (player.get() != on(turn)) {
            ask(*player, GetParam().first, turn);
            EXPECT_EQ(state(), before) << player->id;
        }
    ask(*on(turn), GetParam().first, turn);
    EXPECT_FALSE(state() == before);
}

TEST_P(GameRefusalsTest, NobodyPlaysWithWhatIsAnothers) {
    if (!GetParam().thefts) return;
    int refused = 0;
    for (int steps = 0; !refused; ++steps) {
        ASSERT_LT(steps, 2000);
        State now = state();
        // At night everybody acts at once
        QList<int> movers{now.turn.chairNumber};
        if (!on(movers[0])) {
            movers.clear();
            for (int chair = 0; on(chair); ++chair)
                movers.append(chair);
        } else {
            ask(*on(movers[0]), GetParam().first, movers[0]);
            now = state();
            movers = {now.turn.chairNumber};
        }
        for (const int chair : std::as_const(movers))
            for (const Request& theft : on(chair) ? GetParam().thefts(now, chair) : QList<Request>()) {
                ask(*on(chair), theft, chair);
                ASSERT_EQ(state(), now) << chair << ": " << QJsonDocument(theft.details).toJson().constData();
                ++refused;
            }
        step(2);
    }
}

INSTANTIATE_TEST_SUITE_P(Games, GameRefusalsTest, testing::ValuesIn(games),
                         [](const auto& game) { return "Game" + std::to_string(game.param.game); });

} // namespace
