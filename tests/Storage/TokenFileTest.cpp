#include "Storage/StoredValue.h"
#include "Storage/TokenEnvelope.h"
#include "StorageFixture.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

MATCHER_P(EndsWith, text, "") { return arg.endsWith(QLatin1String(text)); }

class TokenFile : public StorageTest {
protected:
    TokenFile() {
        token.UserId = 12;
        token.AccessToken = "access";
        token.RefreshToken = "refresh";
        token.AccessTokenExpiration = DateTime::utcNow();
    }
    Token token;
    const char* const rejected = "LoadTokenFromFile rejected encrypted record";
};

TEST_F(TokenFile, GivesTheTokenBackToItsDeviceOnly) {
    files.SaveSecureKey(token);
    const QByteArray first = contentOf(files.PathTokenFile);
    EXPECT_FALSE(first.contains("access"));
    const auto loaded = files.LoadTokenFromFile();
    ASSERT_TRUE(loaded);
    EXPECT_EQ(Serializer::Serialize(*loaded), Serializer::Serialize(token));
    files.SaveSecureKey(std::nullopt);
    EXPECT_EQ(contentOf(files.PathTokenFile), first);

    files.SaveSecureKey(token);
    const QByteArray second = contentOf(files.PathTokenFile);
    EXPECT_EQ(second.size(), first.size());
    EXPECT_NE(second.mid(17), first.mid(17)) << "not only the nonce differs";

    EXPECT_THAT(takeLog(), IsEmpty());
    deviceIdentity = "device-2";
    EXPECT_FALSE(files.LoadTokenFromFile());
    EXPECT_THAT(takeLog(), ElementsAre(EndsWith(rejected)));
}

TEST_F(TokenFile, IsRefusedWithAnyByteChangedOrMissing) {
    const TokenEnvelope envelope(deviceIdentity);
    const QByteArray plain = StoredValue::of(token).toBytes();
    const QByteArray gcm = envelope.EncryptTokenAesGcm(plain);
    const QByteArray cbc = envelope.EncryptTokenAesCbcHmac(plain);
    EXPECT_EQ(gcm.size(), plain.size() + 33);
    EXPECT_EQ(cbc.size(), plain.size() / 16 * 16 + 16 + 53);

    for (const QByteArray& whole : {gcm, cbc}) {
        const auto changedAt = [&](qsizetype i) {
            QByteArray changed = whole;
            changed[i] = char(changed[i] ^ 3); // turns either version into the other
            return changed;
        };
        ASSERT_EQ(envelope.TryDecryptTokenEnvelope(whole), plain);
        for (qsizetype i = 0; i < whole.size(); ++i) {
            ASSERT_FALSE(envelope.TryDecryptTokenEnvelope(changedAt(i))) << "byte " << i;
            ASSERT_FALSE(envelope.TryDecryptTokenEnvelope(whole.left(i))) << "cut at " << i;
        }

        write(files.PathTokenFile, changedAt(whole.size() - 1));
        EXPECT_FALSE(files.LoadTokenFromFile());
        EXPECT_THAT(takeLog(), ElementsAre(EndsWith(rejected)));
        // Without its signature it counts as a file from before the encryption
        write(files.PathTokenFile, changedAt(0));
        EXPECT_FALSE(files.LoadTokenFromFile());
        EXPECT_THAT(takeLog(), ElementsAre(EndsWith("LoadTokenFromFile failed (SerializationException)")));
    }
}

TEST_F(TokenFile, FromBeforeTheEncryptionIsStillRead) {
    write(files.PathTokenFile, StoredValue::of(token).toBytes());
    ASSERT_TRUE(files.LoadTokenFromFile());
    EXPECT_EQ(files.LoadTokenFromFile()->AccessToken, token.AccessToken);
    // A value of another type is no token, and no fault
    write(files.PathTokenFile, StoredValue::of(User()).toBytes());
    EXPECT_FALSE(files.LoadTokenFromFile());
    write(files.PathTokenFile, "");
    EXPECT_FALSE(files.LoadTokenFromFile());
    EXPECT_THAT(takeLog(), IsEmpty());
    write(files.PathTokenFile, "VTK1");
    EXPECT_FALSE(files.LoadTokenFromFile());
    EXPECT_THAT(takeLog(), ElementsAre(EndsWith("LoadTokenFromFile failed (SerializationException)")));
}

} // namespace
