#include "GameLogic/Backgammon/Nets/NetErrors.h"
#include "GameLogic/Backgammon/Nets/NeuralNet.h"
#include "GameLogic/Random.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

using namespace VelkPlyNet;

QByteArray net(const QByteArray& header, int values) {
    QByteArray text = header + '\n';
    for (int i = 0; i < values; ++i)
        text += QByteArray::number(i * 0.5) + '\n';
    return text;
}

//! Networks of one hidden unit, the first with another number of outputs if wanted.
QByteArray file(int contactOutputs = 5) {
    QByteArray text =
        net("250 1 " + QByteArray::number(contactOutputs) + " 7 0.5 2", 251 + 2 * contactOutputs);
    for (const int inputs : {214, 250, 200, 200, 200})
        text += net(QByteArray::number(inputs) + " 1\t5   7 0.5 2 more", inputs + 11);
    return text;
}

TEST(PlyNetWeights, ReadsSixNetworks) {
    QByteArray spaced = "version 1\n\n" + file();
    spaced.replace("\n1.5\n", "\r\n\n  1.5 \n\n");
    for (const QByteArray& text : {file(), file() + "anything", spaced}) {
        const std::vector<NeuralNet> nets = WeightFile::Parse(text);
        ASSERT_EQ(nets.size(), 6u);
        const NeuralNet& race = nets[1];
        EXPECT_EQ(race.Inputs, 214);
        EXPECT_EQ(race.BetaHidden, 0.5f);
        EXPECT_EQ(race.BetaOutput, 2);
        EXPECT_EQ(race.HiddenWeight[3], 1.5f);
        EXPECT_EQ(race.OutputWeight[0], 107);
        EXPECT_EQ(race.HiddenThreshold[0], 109.5f);
        EXPECT_EQ(race.OutputThreshold[4], 112);
    }
}

TEST(PlyNetWeights, SaysWhatIsWrongWithAFile) {
    const std::string early = "Weight file ended early.";
    const std::string noHeader = "Weight file ended before a network header.";
    const std::vector<std::pair<QByteArray, std::string>> cases{
        {"", noHeader},
        {"banner", noHeader},
        {"250 80 5 0 1\n", "Bad network header: 250 80 5 0 1"},
        {"-1 80 5 0 1 1\n", "Bad network header: -1 80 5 0 1 1"},
        {"250 80 5 0 1 1\n0.5\n", early},
        {"2000000000 2000000000 2000000000 0 1 1\n0.5\n", early},
        {file().left(file().size() - 5), early},
        {net("250 1 5 7 1 1", 261), noHeader},
        {file(4), "Unexpected contact network shape 250x1x4."},
    };
    for (const auto& [text, message] : cases) {
        try {
            WeightFile::Parse(text);
            ADD_FAILURE() << text.left(40).toStdString() << " was accepted";
        } catch (const gamelogic::InvalidDataError& error) {
            EXPECT_EQ(error.what(), message);
        }
    }
    for (const char* text : {"x\n250 eighty 5 0 1 1\n", "250 80 5 0 1 1\n0,5\n"})
        EXPECT_THROW(WeightFile::Parse(text), gamelogic::NumberFormatError);
    EXPECT_THROW(WeightFile::Load("/nowhere/plynet.weights"), gamelogic::FileNotFoundError);
}

TEST(PlyNetWeights, SigmoidFollowsTheTable) {
    EXPECT_EQ(Sigmoid::Eval(0), 0.5f);
    EXPECT_EQ(Sigmoid::Eval(10), 5.0172162e-5f);
    EXPECT_EQ(Sigmoid::Eval(-10), 0.9999498f);
    for (float x = -9.99f; x < 10; x += 0.037f)
        EXPECT_NEAR(Sigmoid::Eval(x), 1 / (1 + std::exp(x)), 0.0013) << x;
}

TEST(PlyNetWeights, VectorsGiveTheSameNumbersAsThePlainLoop) {
    gamelogic::SeededRandom random(3);
    for (const int hidden : {5, 16, 80}) {
        NeuralNet net(250, hidden, 5, 1, 1);
        for (auto* values :
             {&net.HiddenWeight, &net.OutputWeight, &net.HiddenThreshold, &net.OutputThreshold})
            for (float& value : *values)
                value = static_cast<float>(random.unit() - 0.5);
        std::vector<float> input(250);
        for (float& value : input)
            value = random.range(0, 3) == 0 ? static_cast<float>(random.range(1, 5)) / 2 : 0;
        std::array<float, 5> outputs, plain;
        net.Evaluate(input, outputs);
        net.EvaluatePlainly(input, plain);
        EXPECT_EQ(outputs, plain) << hidden;
    }
}

} // namespace
