/*
 * Checks how record fields appear from outside, both as properties read through Qt's meta-object
 * system and as JSON. The main rule is that an unset value stays distinguishable from an empty
 * one.
 */
#include "Core/Records/Model/Sticker.h"
#include "Core/Records/SampleRecords.h"
#include "Core/Records/Serializer.h"

#include <QMetaProperty>
#include <gtest/gtest.h>

using namespace samples;

static QVariant propertyOf(const Player& player, const char* name) {
    const QMetaObject& type = Player::staticMetaObject;
    // A misspelt name gives an invalid property and thus an invalid variant, which matches none of
    // the expected values.
    return type.property(type.indexOfProperty(name)).readOnGadget(&player);
}

TEST(Field, QmlReadsValuesNullsAndCopies) {
    Player player;
    player.Id = 5;
    player.Chair = 3;
    player.side = Side::Right;
    player.Prizes.append(Prize{.Id = 7});
    player.Partner = std::make_shared<Player>();
    player.Partner->Name = "";
    EXPECT_EQ(propertyOf(player, "Id"), 5);
    EXPECT_EQ(propertyOf(player, "PlayerId"), 5);
    EXPECT_EQ(propertyOf(player, "Chair"), 3);
    // The enum value arrives as its number.
    EXPECT_EQ(propertyOf(player, "side"), 2);
    EXPECT_EQ(propertyOf(player, "HasName"), false);
    // Unset fields read as an explicit null, not as an invalid variant.
    for (const char* name : {"Name", "SeenAt"})
        EXPECT_EQ(propertyOf(player, name), QVariant::fromValue(nullptr)) << name;
    EXPECT_EQ(propertyOf(player, "Prizes").toList().at(0).value<Prize>().Id, 7);
    const auto partner = propertyOf(player, "Partner").value<Player>();
    // An empty name was set, so it must not turn into null; the partner's untouched list does read
    // as null.
    EXPECT_EQ(propertyOf(partner, "Name"), QString(""));
    EXPECT_EQ(propertyOf(partner, "Prizes"), QVariant::fromValue(nullptr));
}

TEST(Field, DerivedValuesAreWrittenBehindTheData) {
    Velk::Model::Sticker::StickerPackSummary pack;
    pack.price = 0;
    pack.mainUnitId = 1;
    // The computed values come last, after the stored ones. A price of 0 that is actually set
    // makes the pack purchasable but not free.
    EXPECT_EQ(Serializer::Serialize(pack).toStdString(),
              R"({"id":0,"displayOrder":0,"owned":false,"price":0,"mainUnitId":1,"stickerCount":0,)"
              R"("IsFree":false,"CanPurchase":true,"HasImageUrl":false})");
}
