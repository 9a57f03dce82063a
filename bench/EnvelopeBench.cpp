#include "Core/Records/ObjectForSend.h"
#include "Core/Records/TurnObject.h"

#include <benchmark/benchmark.h>

namespace {

//! A move of a board game as the server sends it: the action, the turn, and the codes of message and place.
QString moveMessage() {
    ObjectForSend message(ObjectForSend::TodoEnum::Backgammon_ActionMoveConfirmFromServer);
    message.state = QList{int(ObjectForSend::StateEnum::Backgammon_InGame)};
    message.sendDateTime = DateTime(638'500'000'001'234'567, DateTime::Kind::Utc);
    message.requestIndex = 1234;
    message.addPayload(
        QStringLiteral(
            R"({"chairNumber":1,"dice":[6,5],"moves":[{"from":23,"to":17,"hit":false},)"
            R"({"from":12,"to":7,"hit":true}],"board":[2,0,0,0,0,-5,0,-3,0,0,0,5,-5,0,0,0,3,0,5,0,0,0,0,-2]})"),
        QStringLiteral("BackgammonAction"));
    message.addData(TurnObject{.chairNumber = 1,
                               .StartTurnDateTime = message.sendDateTime,
                               .LengthTurnMiliSeconds = 30000,
                               .DelayStartTurn = 500});
    return message.ToJson();
}

//! Text to envelope to text again.
void EnvelopeRoundTrip(benchmark::State& state) {
    const QString text = moveMessage();
    for (auto _ : state) {
        const auto message = Serializer::Deserialize<ObjectForSend>(text);
        if (message.ToJson().size() != text.size()) state.SkipWithError("the text has changed");
    }
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(EnvelopeRoundTrip);

//! What a game client does with a message: the envelope and the turn in it.
void EnvelopeAndTurnRead(benchmark::State& state) {
    const QString text = moveMessage();
    for (auto _ : state) {
        const auto message = Serializer::Deserialize<ObjectForSend>(text);
        benchmark::DoNotOptimize(Serializer::Deserialize<TurnObject>(message.objectData[1]));
    }
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(EnvelopeAndTurnRead);

} // namespace
