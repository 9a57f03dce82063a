/*
 * Turns calls such as move or fade into run records and hands these to the frame's tween list. A
 * factory fills a run with its target, a reader, a writer and a goal; the chained setters change
 * that same shared run until start, called explicitly or by the destructor, passes it to Tweens.
 * Sequences take over the runs of their parts, which then no longer start by themselves. Handles
 * share the run too, so they can ask about it, end it or pace it later. The functions at the end
 * pick out unfinished runs by target or owner.
 */
#include "Host/Motion/Tween.h"

#include "Host/Motion/TweenRun.h"

#include <QMetaProperty>
#include <QRandomGenerator>
#include <QtMath>

#include <algorithm>

namespace host {

using detail::TweenRun;
using detail::Tweens;
using detail::TweenSubject;
using detail::TweenValues;
using Goal = TweenRun::Goal;

// A run that is paused or still in its delay counts as running too, since nothing but `ended` is
// asked.
bool TweenHandle::isRunning() const { return m_run && !m_run->ended; }

bool TweenHandle::isEndless() const { return m_run && m_run->rounds < 0; }

void TweenHandle::kill() const {
    // The local copy keeps the run alive if a callback resets or destroys this very handle.
    if (const auto run = m_run) run->kill();
}

void TweenHandle::complete() const {
    if (const auto run = m_run) run->complete();
}

void TweenHandle::setSpeed(double speed) const {
    if (m_run) m_run->speed = speed;
}

void TweenHandle::advance(double seconds) const {
    // The time is added as it is, without the speed, so this also moves a paused run. It counts
    // against a delay that isn't over yet.
    if (const auto run = m_run) run->seek(run->elapsed + seconds);
}

TweenHandle::operator Until() const {
    // The condition holds its own copy of the handle, so the run stays readable however long the
    // wait. An empty handle isn't running and so fulfils it at once.
    return Until([handle = *this] { return !handle.isRunning(); });
}

Tween::~Tween() {
    // A moved-from tween has no run and starts nothing. For one that was started by hand or added
    // to a sequence, start finds `started` set and leaves it alone.
    if (m_run) start();
}

Tween& Tween::ease(Ease ease) {
    m_run->ease = std::move(ease);
    return *this;
}

Tween& Tween::delay(double seconds) {
    m_run->delay = std::max(0.0, seconds);
    return *this;
}

Tween& Tween::pingPong(int legs) {
    // Legs are counted as rounds of `duration` each: 3 legs of 0.2 seconds take 0.6 seconds and
    // end at the far value. As repeat clears this flag, the later of the two calls wins.
    m_run->pingPong = true;
    m_run->rounds = legs;
    return *this;
}

Tween& Tween::repeat(int times) {
    m_run->pingPong = false;
    m_run->rounds = times;
    return *this;
}

Tween& Tween::unscaled() {
    m_run->unscaled = true;
    return *this;
}

Tween& Tween::owner(QObject* owner) {
    m_run->owner = owner;
    // Tells a lost owner from one never given. Once this is set, a null owner counts as dead, so
    // passing null here makes the run drop at its first seek, without callbacks.
    m_run->hasOwner = true;
    return *this;
}

Tween& Tween::onStep(std::function<void()> callback) {
    m_run->onStep = std::move(callback);
    return *this;
}

Tween& Tween::onComplete(std::function<void()> callback) {
    m_run->onComplete = std::move(callback);
    return *this;
}

Tween& Tween::onKill(std::function<void()> callback) {
    m_run->onKill = std::move(callback);
    return *this;
}

TweenHandle Tween::start() {
    // Makes repeated calls harmless: they just return another handle to the same run. Without a
    // tween list the run is dropped, so the handle reports it as ended and no callback runs.
    if (!m_run->started) {
        m_run->started = true;
        if (auto* tweens = Tweens::instance())
            tweens->start(m_run);
        else
            m_run->drop();
    }
    return TweenHandle(m_run);
}

double Sequence::duration() const { return m_run->duration; }

Sequence& Sequence::append(const Tween& part) { return insert(m_run->duration, part); }

Sequence& Sequence::join(const Tween& part) { return insert(m_run->lastPartAt, part); }

Sequence& Sequence::insert(double seconds, const Tween& part) {
    // Shares the part's run instead of copying it, and takes its length now. Delay, loops and the
    // parts of a nested sequence must therefore be set before it is added.
    m_run->add(seconds, part.m_run);
    return *this;
}

Sequence& Sequence::pause(double seconds) {
    m_run->duration += std::max(0.0, seconds);
    // Lets a following join start after the pause: with 0.3 seconds appended and a pause of 0.2,
    // it starts at 0.5.
    m_run->lastPartAt = m_run->duration;
    return *this;
}

Sequence& Sequence::call(std::function<void()> callback) {
    return callAt(m_run->duration, std::move(callback));
}

Sequence& Sequence::callAt(double seconds, std::function<void()> callback) {
    // A callback is a part without target, reader or writer, whose completion does the work. Being
    // added like other parts, it also sets the time at which a following join starts.
    auto run = Tweens::make();
    run->onComplete = std::move(callback);
    m_run->add(seconds, std::move(run));
    return *this;
}

static std::shared_ptr<TweenRun> makeRun(QObject* target, double seconds) {
    auto run = Tweens::make();
    run->target = target;
    // With this set, a null target counts as a dead one: the run is dropped at its first seek
    // rather than played without an object.
    run->hasTarget = true;
    run->duration = std::max(0.0, seconds);
    return run;
}

namespace {

//! How one subject of an item is read and written.
struct Access {
    // The parts of the item that this access changes. Tweens::replace compares them to find older
    // tweens of the same target that have to give way.
    quint32 parts;
    TweenValues (*read)(const QQuickItem*);
    void (*write)(QQuickItem*, const TweenValues&);
};

const Access position{TweenSubject::Position,
                      [](const QQuickItem* item) {
                          return TweenValues{item->x(), item->y()};
                      },
                      [](QQuickItem* item, const TweenValues& v) {
                          item->setPosition({v[0], v[1]});
                      }};
const Access positionX{TweenSubject::PositionX, [](const QQuickItem* item) { return TweenValues{item->x()}; },
                       [](QQuickItem* item, const TweenValues& v) { item->setX(v[0]); }};
const Access positionY{TweenSubject::PositionY, [](const QQuickItem* item) { return TweenValues{item->y()}; },
                       [](QQuickItem* item, const TweenValues& v) { item->setY(v[0]); }};
const Access size{TweenSubject::Size,
                  [](const QQuickItem* item) {
                      return TweenValues{item->width(), item->height()};
                  },
                  [](QQuickItem* item, const TweenValues& v) {
                      item->setSize({v[0], v[1]});
                  }};
const Access opacity{TweenSubject::Opacity,
                     [](const QQuickItem* item) { return TweenValues{item->opacity()}; },
                     [](QQuickItem* item, const TweenValues& v) { item->setOpacity(v[0]); }};
const Access bothScales{TweenSubject::Scale,
                        [](const QQuickItem* item) {
                            const QPointF scale = ItemPose::scaleOf(item);
                            return TweenValues{scale.x(), scale.y()};
                        },
                        [](QQuickItem* item, const TweenValues& v) {
                            ItemPose::setScale(item, {v[0], v[1]});
                        }};
const Access scaleAlongX{TweenSubject::ScaleX,
                         [](const QQuickItem* item) { return TweenValues{ItemPose::scaleOf(item).x()}; },
                         [](QQuickItem* item, const TweenValues& v) {
                             // The other axis is read afresh at each write, not once at the start,
                             // so a scaleY tween running at the same time keeps its progress. The
                             // accesses for x and y name separate subjects for the same reason.
                             ItemPose::setScale(item, {v[0], ItemPose::scaleOf(item).y()});
                         }};
const Access scaleAlongY{TweenSubject::ScaleY,
                         [](const QQuickItem* item) { return TweenValues{ItemPose::scaleOf(item).y()}; },
                         [](QQuickItem* item, const TweenValues& v) {
                             ItemPose::setScale(item, {ItemPose::scaleOf(item).x(), v[0]});
                         }};

} // namespace

static std::shared_ptr<TweenRun> makeRun(QQuickItem* item, const Access& access, TweenValues to,
                                         double seconds, Goal goal = Goal::Absolute) {
    auto run = makeRun(item, seconds);
    run->subject.parts = access.parts;
    // The item is captured as a bare pointer. That relies on the run checking its target before it
    // reads or writes.
    run->read = [item, read = access.read] { return read(item); };
    run->write = [item, write = access.write](const TweenValues& values) { write(item, values); };
    run->given = to;
    // Says what `given` means when the run begins: an end value for Absolute, a distance for
    // Relative. With Swings it isn't used, as the offsets come from `swings`.
    run->goal = goal;
    return run;
}

static std::shared_ptr<TweenRun> makeTurn(QQuickItem* item, Axis axis, double angle, double seconds,
                                          Goal goal) {
    // The order must follow the enum Axis, whose value is the index.
    constexpr quint32 parts[] = {TweenSubject::AngleX, TweenSubject::AngleY, TweenSubject::AngleZ};
    auto run = makeRun(item, seconds);
    run->subject.parts = parts[int(axis)];
    run->read = [item, axis] { return TweenValues{ItemPose::angleOf(item, axis)}; };
    run->write = [item, axis](const TweenValues& v) { ItemPose::setAngle(item, axis, v[0]); };
    run->given = {angle};
    run->goal = goal;
    return run;
}

//! Every second swing goes to the other side; the last one comes to rest.
static std::shared_ptr<TweenRun> makePunch(QQuickItem* item, const Access& access, QPointF strength,
                                           double seconds, int vibrato, double elasticity) {
    auto run = makeRun(item, access, {}, seconds, Goal::Swings);
    // At least two, so that there is one peak before the swing that comes to rest.
    const int swings = std::max(2, vibrato);
    for (int i = 0; i < swings; ++i) {
        // With 4 swings the factors are 1, 0.75, 0.5 and 0. The last is 0 rather than 0.25, which
        // brings the item back to exactly where it began.
        const double fading = i + 1 < swings ? 1 - double(i) / swings : 0;
        // With an elasticity of 0 the odd swings only return to the resting value; with 1 they go
        // as far to the other side as the fading allows.
        const QPointF peak = strength * fading * (i % 2 ? -std::clamp(elasticity, 0.0, 1.0) : 1);
        run->swings.push_back({peak.x(), peak.y()});
    }
    return run;
}

namespace tween {

Tween move(QQuickItem* item, QPointF to, double seconds) {
    return Tween(makeRun(item, position, {to.x(), to.y()}, seconds));
}

Tween moveX(QQuickItem* item, double to, double seconds) {
    return Tween(makeRun(item, positionX, {to}, seconds));
}

Tween moveY(QQuickItem* item, double to, double seconds) {
    return Tween(makeRun(item, positionY, {to}, seconds));
}

Tween moveBy(QQuickItem* item, QPointF by, double seconds) {
    // The distance is added to the position found when the run begins, after any delay, not to the
    // one at this call.
    return Tween(makeRun(item, position, {by.x(), by.y()}, seconds, Goal::Relative));
}

Tween resize(QQuickItem* item, QSizeF to, double seconds) {
    return Tween(makeRun(item, size, {to.width(), to.height()}, seconds));
}

Tween scale(QQuickItem* item, double to, double seconds) { return scale(item, QPointF(to, to), seconds); }

Tween scale(QQuickItem* item, QPointF to, double seconds) {
    return Tween(makeRun(item, bothScales, {to.x(), to.y()}, seconds));
}

Tween scaleX(QQuickItem* item, double to, double seconds) {
    return Tween(makeRun(item, scaleAlongX, {to}, seconds));
}

Tween scaleY(QQuickItem* item, double to, double seconds) {
    return Tween(makeRun(item, scaleAlongY, {to}, seconds));
}

Tween rotate(QQuickItem* item, double to, double seconds, Axis axis) {
    // The way is chosen when the run begins: from 350 to 10 degrees it turns 20 forwards instead
    // of 340 back.
    return Tween(makeTurn(item, axis, to, seconds, Goal::ShortTurn));
}

Tween rotateBy(QQuickItem* item, double by, double seconds, Axis axis) {
    return Tween(makeTurn(item, axis, by, seconds, Goal::Relative));
}

Tween fade(QQuickItem* item, double to, double seconds) {
    return Tween(makeRun(item, opacity, {to}, seconds));
}

Tween color(QObject* object, const QColor& to, double seconds, const char* name) {
    return property(object, name, to, seconds);
}

// Spreads a value over plain numbers that can be mixed one by one: four for a colour, two for a
// point or size, one for anything else. What can't be read as a number becomes 0.
static TweenValues toValues(const QVariant& value) {
    switch (value.typeId()) {
    case QMetaType::QColor: {
        const auto color = value.value<QColor>();
        return {color.redF(), color.greenF(), color.blueF(), color.alphaF()};
    }
    case QMetaType::QPointF:
    case QMetaType::QPoint:
        return {value.toPointF().x(), value.toPointF().y()};
    case QMetaType::QSizeF:
    case QMetaType::QSize:
        return {value.toSizeF().width(), value.toSizeF().height()};
    default:
        return {value.toDouble()};
    }
}

static QVariant fromValues(int type, const TweenValues& values) {
    switch (type) {
    case QMetaType::QColor: {
        float parts[4]; // an overshooting ease must not leave the range of colours
        // Takes over all the values, so TweenValues must not grow beyond the four that `parts` has
        // room for.
        std::transform(values.begin(), values.end(), parts,
                       [](double part) { return float(std::clamp(part, 0.0, 1.0)); });
        return QColor::fromRgbF(parts[0], parts[1], parts[2], parts[3]);
    }
    case QMetaType::QPointF:
    case QMetaType::QPoint:
        // Whole-number points and sizes are returned as their floating kinds too; the property's
        // write converts them to its own type.
        return QPointF(values[0], values[1]);
    case QMetaType::QSizeF:
    case QMetaType::QSize:
        return QSizeF(values[0], values[1]);
    default:
        return values[0];
    }
}

static std::shared_ptr<TweenRun> makeProperty(QObject* object, const char* name, const QVariant& to,
                                              double seconds) {
    struct Known {
        const char* name;
        quint32 part;
    };
    // Gives these properties the same subjects as the item functions use. That way property(item,
    // "x", ...) and moveX recognise each other as changing the same thing.
    static constexpr Known known[] = {{"x", TweenSubject::PositionX},     {"y", TweenSubject::PositionY},
                                      {"width", TweenSubject::Width},     {"height", TweenSubject::Height},
                                      {"rotation", TweenSubject::AngleZ}, {"scale", TweenSubject::Scale},
                                      {"opacity", TweenSubject::Opacity}};

    auto run = makeRun(object, seconds);
    const int index = object ? object->metaObject()->indexOfProperty(name) : -1;
    if (index < 0) {
        if (object) qWarning("%s has no property \"%s\" to change", object->metaObject()->className(), name);
        // Without reader and writer the run changes nothing but still takes its time and
        // completes, so whatever waits for it goes on. For a null object it is dropped when
        // started.
        return run;
    }
    const QMetaProperty property = object->metaObject()->property(index);
    run->subject.property = index;
    // Only for items, as an "x" of another object need not be a position. Properties outside the
    // table are told apart by their index alone.
    for (const Known& entry : known)
        if (qobject_cast<QQuickItem*>(object) && !qstrcmp(entry.name, name)) run->subject.parts = entry.part;
    run->read = [object, property] { return toValues(property.read(object)); };
    run->write = [object, property](const TweenValues& values) {
        property.write(object, fromValues(property.typeId(), values));
    };
    QVariant goal = to; // a colour may come as its name
    // Has to come before toValues, which chooses by type: a colour given as text would otherwise
    // be read as a single number.
    goal.convert(property.metaType());
    run->given = toValues(goal);
    return run;
}

Tween property(QObject* object, const char* name, const QVariant& to, double seconds) {
    return Tween(makeProperty(object, name, to, seconds));
}

Tween reveal(QQuickItem* text, double seconds) {
    // Counted once, here. A text that is empty now has a count of 0, so the first write already
    // shows everything.
    const double count = text ? text->property("characterCount").toDouble() : 0;
    auto run = makeProperty(text, "revealed", count, seconds);
    // Replaces the reader of makeProperty, so that revealing begins with nothing shown, whatever
    // the property holds at present.
    run->read = [] { return TweenValues{0}; };
    run->write = [text, count](const TweenValues& values) {
        constexpr int everything = -1; // what is written later shows too
        // With 20 characters, 12.4 is written as it is, while reaching 20 writes -1.
        text->setProperty("revealed", values[0] < count ? values[0] : everything);
    };
    return Tween(std::move(run));
}

Tween value(QObject* target, double from, double to, double seconds, std::function<void(double)> set) {
    auto run = makeRun(target, seconds);
    run->read = [from] { return TweenValues{from}; };
    run->write = [set = std::move(set)](const TweenValues& values) { set(values[0]); };
    run->given = {to};
    // The setter returns a reference, and a Tween can only be moved. The move empties the
    // temporary, whose destructor would otherwise start the run before the caller can add to it.
    return std::move(Tween(std::move(run)).owner(target));
}

Tween punchScale(QQuickItem* item, QPointF strength, double seconds, int vibrato, double elasticity) {
    return Tween(makePunch(item, bothScales, strength, seconds, vibrato, elasticity));
}

Tween punchScale(QQuickItem* item, double strength, double seconds, int vibrato, double elasticity) {
    return punchScale(item, QPointF(strength, strength), seconds, vibrato, elasticity);
}

Tween punchMove(QQuickItem* item, QPointF strength, double seconds, int vibrato, double elasticity) {
    return Tween(makePunch(item, position, strength, seconds, vibrato, elasticity));
}

Tween shake(QQuickItem* item, QPointF strength, double seconds, int vibrato, double randomness) {
    auto run = makeRun(item, position, {}, seconds, Goal::Swings);
    const int swings = std::max(2, vibrato);
    // The first jump goes along positive x by the full strength; randomness affects only those
    // after it.
    double angle = 0;
    for (int i = 0; i < swings; ++i) {
        const double fading = i + 1 < swings ? 1 - double(i) / swings : 0;
        run->swings.push_back({strength.x() * fading * qCos(qDegreesToRadians(angle)),
                               strength.y() * fading * qSin(qDegreesToRadians(angle))});
        // The random factor lies between -1 and 1, so a randomness of 90 gives a turn between 90
        // and 270 degrees, and 0 swings strictly to and fro.
        angle += 180 + randomness * (2 * QRandomGenerator::global()->generateDouble() - 1);
    }
    return Tween(std::move(run));
}

Sequence sequence(QObject* owner) {
    auto run = Tweens::make();
    // Makes the run pass its time on to its parts instead of mixing values of its own.
    run->isSequence = true;
    run->owner = owner;
    run->hasOwner = true;
    return Sequence(std::move(run));
}

template <class Selector, class Action>
static void forEach(Selector&& selects, Action&& action) {
    if (auto* tweens = Tweens::instance())
        tweens->forEach([&](TweenRun& run) {
            // `ended` is looked at just before each action, because the callbacks of an earlier
            // one may have ended this run meanwhile.
            if (!run.ended && selects(run)) action(run);
        });
}

void kill(const QObject* target) {
    // Null is refused because it would match the runs that have no target, such as sequences and
    // their callbacks.
    if (target) forEach([=](auto& run) { return run.target == target; }, [](auto& run) { run.kill(); });
}

void complete(const QObject* target) {
    if (target) forEach([=](auto& run) { return run.target == target; }, [](auto& run) { run.complete(); });
}

void killOwnedBy(const QObject* owner) {
    if (owner) forEach([=](auto& run) { return run.owner == owner; }, [](auto& run) { run.kill(); });
}

void completeOwnedBy(const QObject* owner) {
    // Goes by the owner set on the run itself, so a part is found by its own owner, not by that of
    // its sequence.
    if (owner) forEach([=](auto& run) { return run.owner == owner; }, [](auto& run) { run.complete(); });
}

void killAll() {
    forEach([](auto&) { return true; }, [](auto& run) { run.kill(); });
}

} // namespace tween

} // namespace host
