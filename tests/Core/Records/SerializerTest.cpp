/*
 * Turns records into JSON and back and compares exact texts, members and errors. The first test
 * fixes what is written, the second how leniently names and numbers are read, the third what is
 * refused. The last two cover peeking at one member without a record and the wording of errors.
 * Deserialize throws JsonError where TryDeserialize gives an empty result.
 */
#include "Core/Records/Serializer.h"
#include "Core/Records/Json.h"
#include "Core/Records/SampleRecords.h"

#include <gtest/gtest.h>

using namespace samples;

TEST(Serializer, WritesMembersInOrderAndLeavesNullsOutOrIn) {
    Player player;
    player.Id = 9007199254740993; // not a double
    player.Name = "";
    player.side = Side::Right;
    player.Prizes.append(Prize{.Id = 1, .Chance = 2});
    // The id is 2^53 + 1, which a double would round to 9007199254740992. The empty Name is kept,
    // while the unset Chair, Partner and SeenAt are left out.
    EXPECT_EQ(Serializer::Serialize(player),
              R"({"Id":9007199254740993,"Name":"","side":2,"Prizes":[{"Id":1,"Chance":2.0}],"Rounds":[],)"
              R"("typeId":0,"PlayerId":9007199254740993,"HasName":false})");
    // Prizes is a List, which tells null from empty, so it becomes null. Rounds is a QList without
    // a null state and stays [].
    EXPECT_EQ(Serializer::Serialize(Player(), Serializer::Nulls::Written),
              R"({"Id":0,"Name":null,"Chair":null,"side":0,"Prizes":null,"Rounds":[],"Partner":null,)"
              R"("SeenAt":null,"typeId":0,"PlayerId":0,"HasName":false})");
}

TEST(Serializer, ReadsWhatServersSend) {
    // Names match in any case and the last match wins: ID, id and Id give 1, 2 and then the
    // largest qint64. The Ids inside the unknown member must not count, and a Name that looks like
    // a date stays text.
    const auto player = Serializer::Deserialize<Guest>(QStringLiteral(
        R"({"ID":1,"id":2,"Id":9223372036854775807,"unknown":{"Id":[5,{"Id":6}]},"name":"2024-01-02T03:04:05Z",)"
        R"("chair":4.0,"SIDE":1,"prizes":[{"id":7},{"Id":8,"chance":1}],"rounds":null,"partner":{"Name":"\u0639\n"},)"
        R"("seenAt":"2024-01-02T03:04:05.1234567Z","TypeID":3,"hasName":true,"EXTRA":{"b":[1,null],"a":"x"}})"));
    EXPECT_EQ(player.Id, 9223372036854775807);
    EXPECT_EQ(player.Name, "2024-01-02T03:04:05Z");
    EXPECT_EQ(player.Chair, 4);
    EXPECT_EQ(player.side, Side::Left);
    ASSERT_EQ(player.Prizes.size(), 2);
    EXPECT_EQ(player.Prizes[1].Id, 8);
    EXPECT_EQ(player.Prizes[1].Chance, 1.0);
    EXPECT_EQ(player.Partner->Name, u"\u0639\n");
    // All seven digits of the fraction survive, as ticks.
    EXPECT_EQ(player.SeenAt->ticks() % TimeSpan::TicksPerSecond, 1234567);
    EXPECT_EQ(player.TypeId, 3);
    EXPECT_EQ(player.Extra.dump(), R"({"b":[1,null],"a":"x"})");

    EXPECT_EQ(Serializer::Deserialize<Page<int>>(R"({"hasMore":true,"items":[1,2]})").items.size(), 2);
    EXPECT_TRUE(Serializer::Deserialize<List<int>>("null").isNull());
    EXPECT_FALSE(Serializer::Deserialize<List<int>>("[]").isNull());
    EXPECT_FALSE(Serializer::Deserialize<std::optional<Player>>("null"));
}

TEST(Serializer, RefusesMalformedTextsAndValuesOfAnotherType) {
    // Well-formed, but 5000 records deep, and it has to be refused like the broken texts.
    const QByteArray nested =
        QByteArray(R"({"Partner":)").repeated(5000) + "null" + QByteArray("}").repeated(5000);
    // The numbers sit just outside their types: 9223372036854775808 is one above the largest
    // qint64 and 256 one above the largest quint8.
    for (const QByteArray& text :
         {QByteArray(), QByteArray("{"), QByteArray("{} x"), QByteArray("null"), QByteArray("[]"),
          QByteArray("{\"Name\":\"\xff\"}"), QByteArray(R"({"Id":"5"})"), QByteArray(R"({"Id":null})"),
          QByteArray(R"({"Id":9223372036854775808})"), QByteArray(R"({"Id":1.5})"),
          QByteArray(R"({"Name":5})"), QByteArray(R"({"Chair":256})"), QByteArray(R"({"SeenAt":"soon"})"),
          QByteArray(R"({"Prizes":{}})"), nested})
        EXPECT_FALSE(Serializer::TryDeserialize<Player>(text)) << text.left(40).toStdString();
}

TEST(Serializer, PeeksAtOneMemberOfExactlyThatName) {
    int id = 7;
    EXPECT_TRUE(Serializer::TryPeekValue<int>(R"({"a":{"Id":1},"Id":5})", "Id", id));
    // The Id inside "a" comes first in the text but is passed over, as it isn't a member of the
    // outermost object.
    EXPECT_EQ(id, 5);
    EXPECT_FALSE(Serializer::TryPeekValue<int>(R"({"Id":5})", "id", id));
    // A miss resets the output, so the 5 from the call before is gone.
    EXPECT_EQ(id, 0);
    EXPECT_THROW(Serializer::TryPeekValue<int>("[5]", "Id", id), JsonError);
    EXPECT_EQ(Serializer::DeserializeObject(R"({"b":[1,null],"a":"x"})").dump(), R"({"b":[1,null],"a":"x"})");
}

TEST(Serializer, ErrorsNameTheMemberAndNotItsValue) {
    try {
        Serializer::Deserialize<Player>(R"({"Partner":{"Name":"secret","Chair":"secret"}})");
        FAIL();
    } catch (const JsonError& error) {
        // Both the readable Name and the failing Chair hold the same text, and neither may show up
        // in the message.
        EXPECT_STREQ(error.what(), "unexpected text, last member Chair");
    }
    const double infinity = Serializer::Deserialize<double>(Serializer::Serialize(-1.0 / 0.0));
    EXPECT_EQ(infinity, -std::numeric_limits<double>::infinity());
}
