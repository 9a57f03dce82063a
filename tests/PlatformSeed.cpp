#include <gtest/gtest.h>

#include <QByteArray>
#include <QRandomGenerator>

#include <cstdio>

namespace {

//! Chooses the luck of the platforms that a run starts, and says it first: CTest shows that for a test that
//! fails or crashes.
class PlatformSeed : public testing::Environment {
    void SetUp() override {
        constexpr auto name = "VELK_PLATFORM_SEED";
        if (!qEnvironmentVariableIsSet(name))
            qputenv(name, QByteArray::number(QRandomGenerator::global()->bounded(1'000'000'000)));
        std::printf("%s=%s\n", name, qgetenv(name).constData());
        std::fflush(stdout);
    }
};

const auto* const registered = testing::AddGlobalTestEnvironment(new PlatformSeed);

} // namespace
