#include "GameLogic/Backgammon/Nets/FeatureInputs.h"
#include "GameLogic/Backgammon/Nets/MoveGen.h"
#include "GameLogic/Backgammon/Nets/NetFiles.h"
#include "GameLogic/Backgammon/Nets/NeuralNet.h"
#include "GameLogic/Backgammon/Nets/OutcomeNetEngine.h"

#include <benchmark/benchmark.h>

#include <algorithm>

// Evaluations a second, and the multiply-adds that they are made of beside those that the processor could do.

using namespace gamelogic;
using VelkPlyNet::Board;

namespace {

//! Positions of games with random moves, all with contact.
const std::vector<Board>& positions() {
    static const std::vector<Board> sample = [] {
        SeededRandom random(1);
        Board board{};
        for (auto& side : board)
            side = {0, 0, 0, 0, 0, 5, 0, 3, 0, 0, 0, 0, 5, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 2};
        const Board opening = board;
        std::vector<Board> found;
        while (found.size() < 512) {
            const auto moves = VelkPlyNet::MoveGen::Generate(board, random.range(1, 7), random.range(1, 7));
            if (!moves.empty()) board = moves[random.range(0, static_cast<int>(moves.size()))].After;
            VelkPlyNet::MoveGen::Swap(board);
            if (!OutcomeNetEngine::IsContact(OutcomeNetEngine::PlyNetToPips(board))) board = opening;
            found.push_back(board);
        }
        return found;
    }();
    return sample;
}

std::vector<std::vector<float>> outcomeInputs() {
    std::vector<std::vector<float>> inputs;
    for (const Board& board : positions()) {
        const auto pips = OutcomeNetEngine::PlyNetToPips(board);
        const auto [xOff, oOff] = OutcomeNetEngine::Off(pips);
        const auto values = OutcomeNetEngine::ContactInputs(pips, xOff, oOff);
        inputs.emplace_back(values.begin(), values.end());
    }
    return inputs;
}

const Mlp& contactNet() {
    static const Mlp net =
        Mlp::Load(NetFolders::current().packaged + "/BackGammonBotTrain_outcome/contact.onnx", 202);
    return net;
}

void EvaluationsOutcomeNet(benchmark::State& state) {
    const auto inputs = outcomeInputs();
    std::size_t i = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(contactNet().Run(inputs[i++ % inputs.size()]));
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(EvaluationsOutcomeNet);

void EvaluationsOutcomeNetPlain(benchmark::State& state) {
    const auto inputs = outcomeInputs();
    std::size_t i = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(contactNet().RunPlainly(inputs[i++ % inputs.size()]));
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(EvaluationsOutcomeNetPlain);

void EvaluationsPlyNet(benchmark::State& state) {
    auto nets = VelkPlyNet::WeightFile::Load(NetFolders::current().packaged + "/plynet.weights");
    std::array<float, VelkPlyNet::FeatureInputs::ContactInputs> input;
    std::array<float, 5> output;
    std::size_t i = 0;
    for (auto _ : state) {
        input.fill(0);
        VelkPlyNet::FeatureInputs::WriteContact(positions()[i++ % positions().size()], input);
        nets[0].Evaluate(input, output);
        benchmark::DoNotOptimize(output);
    }
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(EvaluationsPlyNet);

//! Counts only what an evaluation has to do: the inputs that are set.
void MultiplyAddsOutcomeNet(benchmark::State& state) {
    const auto inputs = outcomeInputs();
    std::vector<std::int64_t> work;
    for (const auto& input : inputs) {
        const auto& layers = contactNet().layers();
        std::int64_t sum = (std::ssize(input) - std::ranges::count(input, 0.0f)) * layers[0].Out;
        for (std::size_t l = 1; l < layers.size(); ++l)
            sum += layers[l].In * layers[l].Out;
        work.push_back(sum);
    }
    std::size_t i = 0;
    std::int64_t done = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(contactNet().Run(inputs[i]));
        done += work[i];
        i = (i + 1) % inputs.size();
    }
    state.SetItemsProcessed(done);
}
BENCHMARK(MultiplyAddsOutcomeNet);

//! Independent sums that never leave the registers.
template <int Sums>
[[gnu::always_inline]] inline void multiplyAdds(float factor) {
    using Lanes = float __attribute__((vector_size(32)));
    Lanes sums[Sums] = {};
    for (int round = 0; round < 1000; ++round) {
        for (Lanes& sum : sums) {
            sum = sum * factor + factor;
            asm("" : "+x"(sum)); // keeps the compiler from folding the rounds
        }
    }
    for (Lanes& sum : sums)
        benchmark::DoNotOptimize(sum);
}

#if defined(__x86_64__)
[[gnu::target("avx2,fma")]] void multiplyAddsFused(float factor) { multiplyAdds<12>(factor); }

void MultiplyAddsPossible(benchmark::State& state) {
    if (!__builtin_cpu_supports("avx2") || !__builtin_cpu_supports("fma"))
        return state.SkipWithError("needs AVX2");
    for (auto _ : state)
        multiplyAddsFused(0.5f);
    state.SetItemsProcessed(state.iterations() * 1000 * 12 * 8);
}
BENCHMARK(MultiplyAddsPossible);
#endif

//! The roll with the most candidates among the sample: the worst that a player waits for.
void SlowestDecisionOutcomeNet(benchmark::State& state) {
    const Board* worst = nullptr;
    std::size_t most = 0;
    int dice = 1;
    for (const Board& board : positions()) {
        for (int die = 1; die <= 6; ++die) {
            const std::size_t count = VelkPlyNet::MoveGen::Generate(board, die, die).size();
            if (count <= most) continue;
            most = count;
            worst = &board;
            dice = die;
        }
    }
    std::array<int, 24> white, black;
    for (int line = 0; line < 24; ++line) {
        white[line] = (*worst)[1][23 - line];
        black[line] = (*worst)[0][line];
    }
    for (auto _ : state)
        benchmark::DoNotOptimize(
            OutcomeNetEngine::Choose(white, (*worst)[1][24], black, (*worst)[0][24], dice, dice, true));
    state.SetLabel(std::to_string(most) + " candidates");
}
BENCHMARK(SlowestDecisionOutcomeNet);

} // namespace
