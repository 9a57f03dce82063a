#pragma once

#include "Host/Motion/Ease.h"

#include <QObject>
#include <QPointer>

#include <array>
#include <functional>
#include <memory>
#include <vector>

namespace host::detail {

//! Up to four numbers that change together.
using TweenValues = std::array<double, 4>;

//! What a tween changes. Two tweens of one target are at odds when these overlap.
struct TweenSubject {
    enum Part : quint32 {
        Nothing = 0,
        PositionX = 1,
        PositionY = 2,
        Position = PositionX | PositionY,
        Width = 4,
        Height = 8,
        Size = Width | Height,
        ScaleX = 16,
        ScaleY = 32,
        Scale = ScaleX | ScaleY,
        AngleX = 64,
        AngleY = 128,
        AngleZ = 256,
        Opacity = 512,
    };
    quint32 parts = Nothing;
    int property = -1; //!< or a property by its index

    bool overlaps(const TweenSubject& other) const {
        return (parts & other.parts) || (property >= 0 && property == other.property);
    }
};

//! One tween, or a sequence of them, from its first setting to its end.
struct TweenRun {
    enum class Goal { Absolute, Relative, ShortTurn, Swings };
    struct Part {
        double at;
        std::shared_ptr<TweenRun> run;
    };

    QPointer<QObject> target, owner;
    bool hasTarget = false, hasOwner = false;

    TweenSubject subject;
    std::function<TweenValues()> read;
    std::function<void(const TweenValues&)> write;
    Goal goal = Goal::Absolute;
    TweenValues given{}, from{}, to{};
    std::vector<TweenValues> swings; //!< offsets from the start, passed one after the other
    Ease ease;

    bool isSequence = false;
    std::vector<Part> parts;      //!< by start time
    TweenRun* sequence = nullptr; //!< the one this is part of
    double lastPartAt = 0;

    double delay = 0, duration = 0, speed = 1;
    int rounds = 1; //!< -1 is endless
    bool pingPong = false, unscaled = false;
    std::function<void()> onStep, onComplete, onKill;

    // state
    double elapsed = 0;
    qint64 startedFrame = 0;
    bool started = false; //!< by itself, or taken by a sequence
    bool begun = false, ended = false, killed = false;
    int round = 0;        //!< of a sequence: the one it is in
    double playedTo = -1; //!< of a sequence: time within the round

    bool isAlive() const;
    double total() const { return delay + duration * rounds; }
    void add(double at, std::shared_ptr<TweenRun> part);

    //! Brings everything up to this time since the start and runs the callbacks that lie on the way.
    void seek(double time);
    void complete();
    void kill();
    //! Ends it and its parts without a word.
    void drop();

    const TweenRun& outermost() const { return sequence ? sequence->outermost() : *this; }
    //! Calls `visitor` with this run and all of its parts.
    template <class Visitor>
    void visit(Visitor&& visitor) {
        visitor(*this);
        for (size_t i = 0; i < parts.size(); ++i)
            parts[i].run->visit(visitor);
    }

private:
    void begin();
    void finish();
    void call(const std::function<void()>& callback);
    void show(int newRound, double at);
    void showValues(double progress);
    void playParts(double to);
    //! Shows an earlier time without callbacks.
    void rewind(double time);
    void rewindParts(double to);
};

//! Whether a target or owner may still be touched.
bool isUsable(const QObject* object);

//! Runs all started tweens; made with the first one, part of the frame loop.
class Tweens : public QObject {
    Q_OBJECT

public:
    //! Null while there is no frame loop.
    static Tweens* instance();
    ~Tweens() override;

    //! An unused run, one that has ended where possible.
    static std::shared_ptr<TweenRun> make();
    void start(const std::shared_ptr<TweenRun>& run);
    //! Ends what older tweens do to the same thing.
    void replace(const TweenRun& by);
    template <class Visitor>
    void forEach(Visitor&& visitor) {
        for (size_t i = 0, count = m_runs.size(); i < count; ++i) // callbacks may start others
            m_runs[i]->visit(visitor);
    }

private:
    explicit Tweens(QObject* loop);
    void step();
    void recycle(std::shared_ptr<TweenRun> run);

    std::vector<std::shared_ptr<TweenRun>> m_runs, m_spare;
};

} // namespace host::detail
