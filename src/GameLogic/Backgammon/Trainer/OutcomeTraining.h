#pragma once

#include "SelfPlay.h"
#include "TrainableNet.h"

#include <QByteArray>

#include <chrono>
#include <mutex>
#include <string>

namespace trainer {

//! The latest lessons of one kind of position; older ones give way.
class LessonStore {
public:
    explicit LessonStore(std::size_t capacity) : capacity(capacity) {}
    void add(const std::vector<Lesson>& lessons, bool contact);
    void restart(std::size_t size); //!< empty, with a new capacity
    //! `count` lessons drawn at random; none before there are enough or while each has been drawn often.
    std::vector<Lesson> draw(std::size_t count, double reuse, gamelogic::Random& random);
    const std::vector<Lesson>& all() const { return lessons; } //!< only when nobody adds any more

private:
    std::mutex mutex;
    std::vector<Lesson> lessons;
    std::size_t capacity;
    std::size_t next = 0;
    double added = 0;
    double drawn = 0;
};

//! Teaches the contact and the race network by self-play and writes them to a folder every few minutes.
class OutcomeTraining {
public:
    struct Settings {
        double minutes = 60;
        int players = 2; //!< threads that play, beside the one that learns
        std::uint64_t seed = 1;
        std::string folder;
        double backShare = 0.6; //!< of the time goes to lessons that look back, which are cheap but rough
        bool resume = false;    //!< go on from the networks in the folder
    };

    explicit OutcomeTraining(Settings settings);
    void run();

private:
    struct Pupil {
        bool contact;
        std::vector<int> sizes;
        TrainableNet net;
        LessonStore lessons;
        std::vector<float> scales;
        double loss = 0;
        long batches = 0;

        Pupil(bool contact, const std::vector<int>& sizes, gamelogic::Random& random);
        bool learn(float rate, double reuse, gamelogic::Random& random);
        QByteArray model() const;
        void restore(const QByteArray& model);
    };

    double progress() const; //!< 0 at the start, 1 at the end
    void play(int player);
    void publish();
    Networks current();
    void report();

    Settings settings;
    gamelogic::SeededRandom random;
    Pupil contact;
    Pupil race;
    std::chrono::steady_clock::time_point start;
    std::mutex networksMutex;
    Networks networks;
    Networks yardstick; //!< an earlier state, to measure progress by
};

} // namespace trainer
