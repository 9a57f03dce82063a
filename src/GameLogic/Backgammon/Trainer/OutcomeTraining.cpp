/*
 * Runs self-play and learning side by side until the time is up. Player threads play games with a
 * copy of the latest published networks and put the lessons into two stores, one for contact and
 * one for race; the thread in run() draws batches from them, trains both pupils and publishes new
 * networks every few seconds. Each store has its own lock, and another guards the published
 * networks. The first part of the time uses lessons worked back from finished games, the rest
 * those that look one roll ahead.
 */
#include "OutcomeTraining.h"

#include "Files.h"
#include "OnnxWriter.h"

#include "GameLogic/Backgammon/Nets/NetFiles.h"

#include <cmath>
#include <cstdio>
#include <numbers>
#include <thread>

namespace trainer {

using gamelogic::Mlp;
using gamelogic::OutcomeNetEngine;

namespace {

constexpr std::size_t batchSize = 128;
//! Early lessons are soon outdated by better play, later ones stay good.
constexpr std::size_t earlyLessons = 200'000;
constexpr std::size_t matureLessons = 3'000'000;

//! Counts of borne-off checkers and tall stacks come as plain numbers: they are learnt more evenly when
//! brought to the size of the other inputs.
std::vector<float> inputScales(int inputs) {
    // Indices 0 and 1 are divided by 15, the number of checkers a side has; 5, 9, 13 and so on are
    // halved. restore() and toOnnx() rely on the same factors.
    std::vector<float> scales(inputs, 1);
    scales[0] = scales[1] = 1.0f / 15;
    for (int i = 5; i < inputs; i += 4)
        scales[i] = 0.5f;
    return scales;
}

template <std::size_t N>
Example example(const std::array<float, N>& inputs, const std::vector<float>& scales,
                const Outcome& outcome) {
    // Inputs that are 0 are left out, so an example holds just the terms that add to the first
    // layer's sums.
    Example result;
    for (std::size_t i = 0; i < N; ++i)
        if (inputs[i] != 0) result.inputs.push_back({static_cast<int>(i), inputs[i] * scales[i]});
    result.target.assign(outcome.begin(), outcome.end());
    return result;
}

} // namespace

// Takes the lessons of the wanted kind and skips the others, so the same list can go to both
// stores. Once the store is full it works as a ring: `next` points to the oldest lesson, which the
// new one replaces.
void LessonStore::add(const std::vector<Lesson>& from, bool contact) {
    const std::lock_guard lock(mutex);
    for (const Lesson& lesson : from) {
        if (lesson.isContact() != contact) continue;
        ++added;
        if (lessons.size() < capacity) {
            lessons.push_back(lesson);
        } else {
            lessons[next] = lesson;
            next = (next + 1) % capacity;
        }
    }
}

void LessonStore::restart(std::size_t size) {
    const std::lock_guard lock(mutex);
    capacity = size;
    lessons.clear();
    next = 0;
    // Both counters start anew, or the draws of the earlier lessons would count against the new
    // ones.
    added = drawn = 0;
}

// Draws with replacement, so a batch may hold a lesson twice. The limit is tested before the batch
// and may be passed by part of one: with 10,000 lessons added and a reuse of 2, batches of 128 are
// given until `drawn` is 20,096, and then none until more lessons arrive.
std::vector<Lesson> LessonStore::draw(std::size_t count, double reuse, gamelogic::Random& random) {
    const std::lock_guard lock(mutex);
    std::vector<Lesson> result;
    if (lessons.size() < 10000 || drawn > added * reuse) return result;
    for (std::size_t i = 0; i < count; ++i)
        result.push_back(lessons[random.range(0, static_cast<int>(lessons.size()))]);
    drawn += static_cast<double>(count);
    return result;
}

OutcomeTraining::Pupil::Pupil(bool contact, const std::vector<int>& sizes, gamelogic::Random& random)
    : contact(contact), sizes(sizes), net(TrainableNet::Kind::Outcomes, sizes, random), lessons(earlyLessons),
      scales(inputScales(sizes.front())) {}

// Trains on one batch, or returns false if the store gives none, so that the caller can wait.
bool OutcomeTraining::Pupil::learn(float rate, double reuse, gamelogic::Random& random) {
    std::vector<Example> batch;
    for (const Lesson& lesson : lessons.draw(batchSize, reuse, random)) {
        const OutcomeNetEngine::Pips pips = lesson.position();
        const auto [xOff, oOff] = OutcomeNetEngine::Off(pips);
        batch.push_back(
            contact ? example(OutcomeNetEngine::ContactInputs(pips, xOff, oOff), scales, lesson.outcome)
                    : example(OutcomeNetEngine::RaceInputs(pips, xOff, oOff), scales, lesson.outcome));
    }
    if (batch.empty()) return false;
    // A running mean in which each batch weighs a thousandth; it starts at 0 and so needs some
    // thousands of batches to reach the true level.
    loss += 0.001 * (net.learn(batch, rate) - loss);
    ++batches;
    return true;
}

QByteArray OutcomeTraining::Pupil::model() const { return toOnnx(net.averaged(), scales); }

// Undoes toOnnx(): the weights are transposed back and those of the first layer divided by the
// input scales. `layers` is empty just while the first layer is read, which picks the division:
// 0.3 stored with the scale 0.5 becomes 0.6 again.
void OutcomeTraining::Pupil::restore(const QByteArray& model) {
    std::vector<TrainableNet::Layer> layers;
    const Mlp read = Mlp::Load(model, "checkpoint", sizes.front());
    for (const gamelogic::Layer& from : read.layers()) {
        TrainableNet::Layer layer{from.In, from.Out, std::vector<float>(from.W.size()), from.B};
        for (int j = 0; j < from.Out; ++j)
            for (int k = 0; k < from.In; ++k)
                layer.weights[k * from.Out + j] = from.W[j * from.In + k] / (layers.empty() ? scales[k] : 1);
        layers.push_back(std::move(layer));
    }
    net.restore(layers);
}

// The members are built in the order of their declaration, so `random` is seeded before the two
// pupils draw their first weights from it, contact before race.
OutcomeTraining::OutcomeTraining(Settings given)
    : settings(std::move(given)), random(settings.seed),
      contact(true, {OutcomeNetEngine::contactInputs, 192, 32, 6}, random),
      race(false, {OutcomeNetEngine::raceInputs, 96, 16, 6}, random) {
    if (!settings.resume) return;
    contact.restore(gamelogic::readWholeFile(settings.folder + "/contact.onnx"));
    race.restore(gamelogic::readWholeFile(settings.folder + "/race.onnx"));
}

double OutcomeTraining::progress() const {
    const std::chrono::duration<double> spent = std::chrono::steady_clock::now() - start;
    return spent.count() / (settings.minutes * 60);
}

void OutcomeTraining::run() {
    // The clock and the first networks must be there before the players start, since play() uses
    // both at once.
    start = std::chrono::steady_clock::now();
    publish();
    yardstick = networks;
    std::vector<std::jthread> players;
    for (int player = 0; player < settings.players; ++player)
        players.emplace_back([this, player] { play(player); });

    bool lookingAhead = false;
    double published = 0;
    double reported = 0;
    for (double now = 0; (now = progress()) < 1;) {
        if (!lookingAhead && now >= settings.backShare) {
            lookingAhead = true;
            // Emptying the stores makes room for the better lessons; learning then pauses until
            // 10,000 new ones of a kind have come in.
            contact.lessons.restart(matureLessons);
            race.lessons.restart(matureLessons);
        }
        // Half a cosine wave: the rate falls from 0.00102 through 0.00052 at half time to 0.00002
        // at the end.
        const auto rate = static_cast<float>(0.0005 * (1 + std::cos(now * std::numbers::pi)) + 0.00002);
        // Lessons that look ahead cost far more to make, so each may be drawn more often.
        const double reuse = lookingAhead ? 12 : 2;
        bool learnt = false;
        // Sixteen batches for contact and eight for race in a round. |= evaluates both sides, so
        // learn() runs even when an earlier call has already succeeded.
        for (int i = 0; i < 16; ++i) {
            learnt |= contact.learn(rate, reuse, random);
            if (i % 2 == 0) learnt |= race.learn(rate, reuse, random);
        }
        if (!learnt) std::this_thread::sleep_for(std::chrono::milliseconds(5));
        if ((now - published) * settings.minutes > 2.0 / 60) {
            publish();
            published = now;
        }
        if ((now - reported) * settings.minutes > 4) {
            report();
            reported = now;
        }
    }
    publish();
    report();
}

// Plays whole games until the time is up; a game that has begun is finished first. The seeds of
// different threads and games stay apart as long as there are fewer than 64 players.
void OutcomeTraining::play(int player) {
    for (std::uint64_t game = 0;; ++game) {
        const double now = progress();
        if (now >= 1) return;
        SelfPlay table(current(), settings.seed * 1'000'003 + game * 64 + static_cast<std::uint64_t>(player));
        const bool back = now < settings.backShare;
        // At first only the ends of games are known; later the networks' own word counts for more
        const double trust = settings.resume ? 1 : std::min(3 * now / settings.backShare, 1.0);
        // The share of the later course of the game in a lesson falls from 0.9 to 0.4 during the
        // first third of the backward part. With backShare 0.6 and now 0.1, trust is 0.5 and the
        // mixture 0.65.
        const auto mixture = static_cast<float>(0.9 - 0.5 * trust);
        const std::vector<Lesson> lessons = back ? table.playForward(mixture) : table.playLookingAhead();
        contact.lessons.add(lessons, true);
        race.lessons.add(lessons, false);
    }
}

// Goes through the ONNX form, so the players use what a written file would hold. The slow loading
// happens before the lock is taken; games under way keep their old networks through the shared
// pointers.
void OutcomeTraining::publish() {
    Networks next{std::make_shared<const Mlp>(Mlp::Load(contact.model(), "contact", contact.sizes.front())),
                  std::make_shared<const Mlp>(Mlp::Load(race.model(), "race", race.sizes.front()))};
    const std::lock_guard lock(networksMutex);
    networks = std::move(next);
}

Networks OutcomeTraining::current() {
    const std::lock_guard lock(networksMutex);
    return networks;
}

// Saves both networks and lets the published ones play the yardstick. `networks` is read without
// the lock because its one writer, publish(), runs on this same thread.
void OutcomeTraining::report() {
    writeFile(settings.folder + "/contact.onnx", contact.model());
    writeFile(settings.folder + "/race.onnx", race.model());
    constexpr int games = 1000;
    double sum = 0;
    double squares = 0;
    for (int game = 0; game < games; ++game) {
        const double points = SelfPlay::duel(networks, yardstick, random);
        sum += points;
        squares += points * points;
    }
    const double mean = sum / games;
    const Outcome opening = judge(networks, openingBoard());
    std::printf(
        "%4.1f min  contact loss %.4f (%ld batches)  race loss %.4f (%ld)  against last report %+.3f +- "
        "%.3f  opening win %.3f gammon %.3f backgammon %.4f\n",
        progress() * settings.minutes, contact.loss, contact.batches, race.loss, race.batches, mean,
        std::sqrt((squares / games - mean * mean) / games), opening[0] + opening[1] + opening[2],
        opening[1] + opening[2], opening[2]);
    std::fflush(stdout);
    yardstick = networks;
}

} // namespace trainer
