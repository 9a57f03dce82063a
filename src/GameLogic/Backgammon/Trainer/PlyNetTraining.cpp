/*
 * Trains small networks to repeat the judgement of the two outcome networks. run() starts one
 * thread for each class of positions; it plays its own games, keeps the boards of its class, mixes
 * them in a pool and teaches a full and a pruning network with the same targets. The threads share
 * the teacher and the settings, which they just read, while each writes to its own Pair. When all
 * have ended, save() writes the six networks into one text file.
 */
#include "PlyNetTraining.h"

#include "Files.h"

#include "GameLogic/Backgammon/Nets/FeatureInputs.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <numbers>
#include <thread>

namespace trainer {

using gamelogic::Mlp;
using gamelogic::OutcomeNetEngine;
using VelkPlyNet::Board;
using VelkPlyNet::FeatureInputs;
using VelkPlyNet::PlyNetEngine;
using VelkPlyNet::PosClass;

namespace {

constexpr int pruneHidden = 16;

int inputsOf(PosClass kind) {
    return kind == PosClass::Race ? FeatureInputs::RaceInputs : FeatureInputs::ContactInputs;
}

int hiddenOf(PosClass kind) { return kind == PosClass::Race ? 48 : 80; }

//! From six separate endings to the five chances that include each other.
std::vector<float> chances(const Outcome& o) {
    // The fourth ending, a plain loss, appears in no sum, as it follows from the rest. 0.40, 0.10,
    // 0.02, 0.38, 0.09, 0.01 become 0.52, 0.12, 0.02, 0.10, 0.01.
    return {o[0] + o[1] + o[2], o[1] + o[2], o[2], o[4] + o[5], o[5]};
}

Example example(std::span<const float> input, const std::vector<float>& target) {
    // listTerms() needs room for every input, so the list starts at full length and is then cut to
    // the terms found.
    std::vector<gamelogic::RowTerm> terms(input.size());
    terms.resize(gamelogic::listTerms(input.data(), input.size(), terms.data()));
    return {std::move(terms), target};
}

void encode(PosClass kind, const Board& board, std::span<float> input) {
    // The caller uses one buffer for all its boards, so the values of the last one must go first.
    std::ranges::fill(input, 0.0f);
    if (kind == PosClass::Race) FeatureInputs::WriteRace(board, input);
    if (kind == PosClass::Contact) FeatureInputs::WriteContact(board, input);
    if (kind == PosClass::Crashed) FeatureInputs::WriteCrashed(board, input);
}

//! A header line, then one value a line.
void append(QByteArray& text, const std::vector<TrainableNet::Layer>& layers) {
    // Takes exactly one hidden and one output layer; at() throws if there are fewer.
    const auto& [hidden, output] = std::tie(layers.at(0), layers.at(1));
    const auto line = [&text](float value) { text += QByteArray::number(value, 'g', 7) + '\n'; };
    // The fourth field is a counter that nobody reads; the last two are the slopes of the sigmoids
    text += QByteArray::number(hidden.in) + ' ' + QByteArray::number(hidden.out) + ' ' +
            QByteArray::number(output.out) + " 0 1 1\n";
    // The two layers differ in order: hidden weights go out as they are stored, input by input,
    // output weights output by output.
    std::ranges::for_each(hidden.weights, line);
    for (int o = 0; o < output.out; ++o)
        for (int h = 0; h < output.in; ++h)
            line(output.weights[h * output.out + o]);
    std::ranges::for_each(hidden.biases, line);
    std::ranges::for_each(output.biases, line);
}

} // namespace

PlyNetTraining::PlyNetTraining(Settings given) : settings(std::move(given)), random(settings.seed) {
    const auto load = [this](const char* name, int inputs) {
        return std::make_shared<const Mlp>(Mlp::Load(settings.outcomeFolder + "/" + name, inputs));
    };
    teacher = {load("contact.onnx", OutcomeNetEngine::contactInputs),
               load("race.onnx", OutcomeNetEngine::raceInputs)};
    // save() picks the pairs by index, so this order must match the one there.
    for (const PosClass kind : {PosClass::Contact, PosClass::Race, PosClass::Crashed}) {
        constexpr auto probabilities = TrainableNet::Kind::Probabilities;
        pairs.push_back({kind, TrainableNet(probabilities, {inputsOf(kind), hiddenOf(kind), 5}, random),
                         TrainableNet(probabilities, {FeatureInputs::PruneInputs, pruneHidden, 5}, random)});
    }
}

// The inner block ends with the joining of the threads; only then are the losses and weights read.
void PlyNetTraining::run() {
    {
        std::vector<std::jthread> threads;
        for (Pair& pair : pairs)
            threads.emplace_back([this, &pair] { teach(pair); });
    }
    for (const Pair& pair : pairs)
        std::printf("class %d: %ld batches, loss %.4f, pruning %.4f\n", static_cast<int>(pair.kind),
                    pair.batches, pair.fullLoss, pair.pruneLoss);
    save();
}

// Learns until the time is up, which is tested between games. Dice and table are seeded by class,
// so the threads draw from separate generators.
void PlyNetTraining::teach(Pair& pair) const {
    constexpr std::size_t batchSize = 128;
    constexpr std::size_t poolSize = 20'000; // mixes the positions of many games
    gamelogic::SeededRandom dice(settings.seed * 31 + static_cast<std::uint64_t>(pair.kind));
    SelfPlay table(teacher, settings.seed * 17 + static_cast<std::uint64_t>(pair.kind));
    std::vector<Board> pool;
    std::vector<Example> full;
    std::vector<Example> prune;
    std::vector<float> input(inputsOf(pair.kind));
    const auto start = std::chrono::steady_clock::now();
    for (;;) {
        const std::chrono::duration<double> spent = std::chrono::steady_clock::now() - start;
        const double now = spent.count() / (settings.minutes * 60);
        if (now >= 1) return;
        const auto rate = static_cast<float>(0.001 * (1 + std::cos(now * std::numbers::pi)) + 0.00002);
        for (const Board& board : table.playAndStray()) {
            if (PlyNetEngine::Classify(board) != pair.kind) continue;
            pool.push_back(board);
            // The first 20,000 boards of the class just fill the pool. After that each new board
            // pushes out a random one, so the first batch is complete with board 20,127.
            if (pool.size() < poolSize) continue;
            // Swapping the drawn board to the end lets it be removed without moving the others; it
            // may be the one just added.
            std::swap(pool[dice.range(0, static_cast<int>(pool.size()))], pool.back());
            const Board drawn = pool.back();
            pool.pop_back();

            const std::vector<float> target = chances(judge(teacher, drawn));
            encode(pair.kind, drawn, input);
            full.push_back(example(input, target));
            std::array<float, FeatureInputs::PruneInputs> base{};
            FeatureInputs::BaseInputs(drawn, base);
            prune.push_back(example(base, target));
            // Both lists grow by one example together, so one test serves for both.
            if (full.size() < batchSize) continue;
            // The running means give each batch a weight of a thousandth, starting from 0.
            pair.fullLoss += 0.001 * (pair.full.learn(full, rate) - pair.fullLoss);
            pair.pruneLoss += 0.001 * (pair.prune.learn(prune, rate) - pair.pruneLoss);
            ++pair.batches;
            full.clear();
            prune.clear();
        }
    }
}

void PlyNetTraining::save() const {
    QByteArray text = "plynet weights\n";
    for (const int pair : {0, 1, 2})
        append(text, pairs[pair].full.averaged());
    // Here crashed comes before race, unlike above. The pruning networks all have the same header,
    // so nothing but their place in the file tells them apart.
    for (const int pair : {0, 2, 1})
        append(text, pairs[pair].prune.averaged());
    writeFile(settings.file, text);
}

} // namespace trainer
