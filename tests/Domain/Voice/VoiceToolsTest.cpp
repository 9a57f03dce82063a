#include "Domain/Voice/MyVoiceBridge.h"
#include "Host/HostFixture.h"

#include <gmock/gmock.h>

using testing::Each;

namespace {

//! What a failed operation of some client may look like.
class Failure : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString accessToken MEMBER text)
    Q_PROPERTY(QString reason MEMBER text)

public:
    QString text = "gone";
};

TEST(VoiceDiagnosticsTest, TellsNoSecrets) {
    using D = VoiceDiagnostics;
    const QString forty = QString(30, 'a') + ".bbbb.cccc";
    EXPECT_EQ(D::SanitizeLogValue(forty), forty);
    EXPECT_EQ(D::SanitizeLogValue(forty + 'd'), "<possible-jwt len=41>");
    EXPECT_EQ(D::SanitizeLogValue(forty + ".ddddddddd"), forty + ".ddddddddd");
    EXPECT_EQ(D::SanitizeLogValue(QString(300, 'x')).size(), 241);
    // Also in the middle of a longer text
    const QString token = "eyJhbGciOiJIUzI1NiJ9.eyJzdWIiOiIxIn0.c2lnbmF0dXJl";
    EXPECT_EQ(D::SanitizeLogValue("refused. token=" + token + " at a.b"),
              QString("refused. token=<possible-jwt len=%1> at a.b").arg(token.size()));

    const Failure failure;
    EXPECT_EQ(D::DescribeYieldError(&failure), "Failure accessToken=<redacted> reason=gone");
    EXPECT_EQ(D::DescribeYieldError(nullptr), "instruction=null");
}

TEST(VoiceDiagnosticsTest, DescribesAddressesAndTokens) {
    using D = VoiceDiagnostics;
    for (const auto& [url, text] : std::initializer_list<std::pair<const char*, const char*>>{
             {"", "url=<empty>"},
             {"wss://voice.example/a?key=1",
              "scheme=wss host=voice.example port=443 path=/a HINT=tls_websocket"},
             {"ws://voice.example", "scheme=ws host=voice.example port=80 path=/"},
             {"voice", "urlParseError=not an absolute address rawLen=5"}})
        EXPECT_EQ(D::DescribeUrl(url), text);
    EXPECT_TRUE(D::DescribeUrl("ws://voice.example:7880").contains("HINT="));
    EXPECT_EQ(D::NormalizeMediaServerUrl("  HTTPS://a.b/c//  "), "wss://a.b/c");
    EXPECT_EQ(D::NormalizeMediaServerUrl("ws://a.b/"), "ws://a.b");

    EXPECT_EQ(D::DescribeJoinToken("secret"), "tokenLen=6 (not jwt)");
    EXPECT_EQ(D::DescribeJoinToken("a.12345.c"), "tokenLen=9 (payload unreadable)");
    const auto tokenOf = [](const QByteArray& claims) {
        constexpr auto encoding = QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals;
        return QString("e30." + claims.toBase64(encoding) + ".x");
    };
    const QString token = tokenOf(R"({"iss":"me","exp":1,"video":{"room":"r","canPublish":true}})");
    EXPECT_EQ(
        D::DescribeJoinToken(token),
        QString("iss=me sub=? room=r canPublish=True canSubscribe=? exp=1970-01-01 00:00:01Z expired=True "
                "nbfWait=False tokenLen=%1")
            .arg(token.size()));
    // Nested deeper than any stack
    const QByteArray nested = QByteArray(500'000, '[') + QByteArray(500'000, ']');
    EXPECT_TRUE(D::DescribeJoinToken(tokenOf("{\"iss\":" + nested + '}')).contains("sub=?"));
}

TEST(MicCaptureTest, KeepsTheLastSecondsForPlayback) {
    MicSignal signal;
    signal.EnsureRingBuffer();
    std::vector<float> block(1024);
    const auto feed = [&](float left, float right) {
        for (size_t i = 0; i < block.size(); ++i)
            block[i] = i % 2 ? right : left;
        signal.take({block.data(), int(block.size()), 2});
    };
    feed(0.25f, 0.75f);
    EXPECT_FLOAT_EQ(signal.Peak, 0.75f);
    EXPECT_FLOAT_EQ(signal.Rms, std::sqrt((0.0625f + 0.5625f) / 2));
    feed(1, 1);

    MicCaptureLoopbackFilter::Settings settings;
    settings.gain = 1;
    const auto play = [&](int delayMs) {
        settings.delayMs = delayMs;
        MicCaptureLoopbackFilter::filter(&signal, settings, {block.data(), int(block.size()), 2});
        return block;
    };
    // Without a delay the newest block, never the oldest
    EXPECT_THAT(play(-10), Each(1.f));
    const auto delayed = play(20); // 960 frames: 64 into the first block
    EXPECT_EQ(delayed.front(), 0.5f);
    EXPECT_EQ(delayed[2 * 447], 0.5f);
    EXPECT_EQ(delayed[2 * 448], 1.f);
    EXPECT_THAT(play(5000), Each(0.f));
    settings.gain = -1;
    EXPECT_THAT(play(0), Each(0.f));
    MicCaptureLoopbackFilter::filter(nullptr, settings, {block.data(), int(block.size()), 2});
    EXPECT_THAT(block, Each(0.f));

    signal.take({block.data(), 0, 2});
    EXPECT_EQ(signal.Peak, 0);
}

class VoiceBridgeTest : public HostTest {};

TEST_F(VoiceBridgeTest, WaitsForTheController) {
    int errors = 0;
    const auto logged = host::onLog([&](const host::LogEntry& entry) {
        errors += entry.kind == host::LogKind::Error && entry.text.contains("[MyVoiceBridge]");
    });
    QQuickItem mute;
    auto* screen = make(root);
    auto* bridge = new MyVoiceBridge;
    bridge->muteButton = nullptr;
    bridge->setParent(screen);
    screen->setActive(false);
    screen->setActive(true);
    bridge->ToggleMute();
    EXPECT_EQ(errors, 1);
    bridge->muteButton = &mute;

    auto* voice = make(root)->add<MediaStreamController>();
    loop.step(0.01);
    EXPECT_FALSE(mute.isEnabled());
    emit voice->OnGrantsChanged(true, true);
    EXPECT_TRUE(mute.isEnabled());
    bridge->SetMuted(true);
    EXPECT_TRUE(voice->IsUserLocallyMuted());
    emit voice->OnVoiceError("once");
    EXPECT_EQ(errors, 2);
}

} // namespace

#include "VoiceToolsTest.moc"
