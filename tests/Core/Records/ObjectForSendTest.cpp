/*
 * Checks the message that carries a code and any number of payloads, mainly by comparing its exact
 * JSON text. Payloads sit in two parallel lists, one of type names and one of values that are
 * themselves JSON text. Further tests cover lenient reading, the difference between the two ways
 * of copying, and the code tables.
 */
#include "Core/Records/ObjectForSend.h"
#include "Core/Records/SampleRecords.h"
#include "Core/Records/TurnObject.h"

#include <QMetaEnum>
#include <gtest/gtest.h>

TEST(ObjectForSend, TextIsTheWireForm) {
    ObjectForSend message(ObjectForSend::TodoEnum::CreateRoom);
    const QString zero =
        R"({"state":null,"todo":151,"sendDateTime":"0001-01-01T00:00:00","objectDataType":[],)"
        R"("objectData":[],"response":null,"receivedDateTime":null,"requestIndex":0,)"
        R"("todoEnum":151,"stateEnum":null})";
    EXPECT_EQ(message.ToJson(), zero);

    message.state = QList{1201};
    // The added 1234567 ticks become the seven digits behind the seconds.
    message.sendDateTime = DateTime(2024, 5, 1, 15, 6, 40, DateTime::Kind::Utc) + TimeSpan(1234567);
    message.requestIndex = 7;
    // Each call appends to both lists, so an entry's type and value share an index. The value is
    // embedded as a string, hence the escaped quotes in the expected text.
    message.addData(samples::Prize{.Id = 5}).addData(42);
    const QString text = message.ToJson();
    EXPECT_EQ(
        text,
        R"({"state":[1201],"todo":151,"sendDateTime":"2024-05-01T15:06:40.1234567Z",)"
        R"("objectDataType":["Prize","int"],"objectData":["{\"Id\":5,\"Chance\":null}","42"],)"
        R"("response":null,"receivedDateTime":null,"requestIndex":7,"todoEnum":151,"stateEnum":[1201]})");
    // Reading and writing again must give the same text, so no field is lost on the way.
    EXPECT_EQ(Serializer::Deserialize<ObjectForSend>(text).ToJson(), text);
}

TEST(ObjectForSend, ReadsEitherCodeAndTheLaterOfTwo) {
    const auto message = Serializer::Deserialize<ObjectForSend>(
        R"({"todo":3,"todoEnum":4,"stateEnum":[1,2],"objectData":null,"new":[{}],"receivedDateTime":"2024-01-01T00:00:00Z"})");
    EXPECT_EQ(message.code(), ObjectForSend::TodoEnum::Pong);
    EXPECT_EQ(message.state, (QList{1, 2}));
    EXPECT_TRUE(message.objectData.isEmpty());
    EXPECT_TRUE(message.isAcknowledgement());
}

TEST(ObjectForSend, CopiesShareThePayloadsAndSnapshotsDoNot) {
    ObjectForSend message;
    // Both are taken before the payload is added: the copy sees it because it shares the lists,
    // the snapshot does not.
    const ObjectForSend copy = message.Copy(), snapshot = message.Snapshot();
    message.addData(TurnObject());
    EXPECT_EQ(copy.objectDataType[0], "TurnObject");
    EXPECT_TRUE(snapshot.objectData.isEmpty());
}

TEST(MessageCodes, TablesAreWholeAndLocationsFollowTheGame) {
    // The counts catch a code that is dropped or added by accident; a deliberate change has to
    // update them.
    EXPECT_EQ(QMetaEnum::fromType<MessageCodes::TodoEnum>().keyCount(), 161);
    EXPECT_EQ(QMetaEnum::fromType<MessageCodes::StateEnum>().keyCount(), 45);
    const std::tuple<int, int, int> cases[] = {{1, 1, 1201},  {2, 10, 1210},  {10, 2, 1402}, {3, 1, 1601},
                                               {8, 10, 2010}, {19, 10, 3000}, {22, 1, 3200}, {27, 2, 3800},
                                               {34, 1, 4401}, {0, 1, 0},      {35, 1, 0},    {-1, 1, 0}};
    // Game 1 with 1 gives 1201 and game 2 with 10 gives 1210, while 0, 35 and -1 give 0 instead of
    // a code.
    for (const auto& [game, digits, expected] : cases)
        EXPECT_EQ(MessageCodes::locationOf(game, digits), expected) << game;
}
