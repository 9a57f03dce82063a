/*
 * Turns a payout into icons that scatter from a start point, fly to a counter and add their shares
 * to it. The public Play methods reduce their source to a scene point and pass it with an optional
 * target to PlayInternal, which picks the counter, splits the amount and schedules the icons. The
 * icons of one call share a Flight; the last one to finish ends it, which runs the callback and
 * has the wallet read again. onCreated has to run first, since it sets up the canvas, the pool and
 * the table of currencies.
 */
#include "UI/Currency/CurrencyAnimationManager.h"

#include "Host/Frame/FrameLoop.h"
#include "Host/Random/SystemRandom.h"
#include "Host/Scene/Scenes.h"
#include "Logging/VelkLog.h"
#include "UI/Currency/WalletView.h"
#include "UI/Panels/UiManager.h"
#include "UI/Sound/SoundManager.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace host;

static Ref<CurrencyAnimationManager> theCurrencyAnimationManager;

// The latest last
static QList<std::pair<CurrencyType, Ref<CurrencyTargetUI>>> s_covering;

void CurrencyAnimationManager::cover(CurrencyType type, CurrencyTargetUI* counter) {
    s_covering.append({type, counter});
}

// Also drops entries whose counter is gone, so a page destroyed without uncovering leaves nothing
// behind for long.
void CurrencyAnimationManager::uncover(const CurrencyTargetUI* counter) {
    s_covering.removeIf([=](const auto& entry) { return !entry.second || entry.second == counter; });
}

// Searched from the newest entry back: when two pages cover the same currency, the later one gets
// the icons, and once it is uncovered the earlier one takes over again.
static CurrencyTargetUI* coveringCounter(CurrencyType type) {
    for (auto entry = s_covering.crbegin(); entry != s_covering.crend(); ++entry)
        if (entry->first == type && entry->second) return entry->second;
    return nullptr;
}

// What the icons of one call have in common. The delayed calls and the tweens hold it by
// shared_ptr, so it lives until the last of them lets go. The currency item is a plain pointer and
// has to outlive the flight.
struct CurrencyAnimationManager::Flight {
    CurrencyAnimationItem* item;
    QPointF start;
    // Becomes null when the item is deleted in mid flight; icons that start after that head for
    // the default position.
    QPointer<QQuickItem> destination;
    Ref<CurrencyTargetUI> counter;
    OwnedCallback onComplete;
    // Starts at the number of icons and counts failed ones down too; at 0 the flight ends.
    int iconsLeft;
};

CurrencyAnimationManager* CurrencyAnimationManager::Instance() { return theCurrencyAnimationManager; }

// Depth first, beginning with the item itself, which must not be null.
static ScreenCanvas* findCanvas(QQuickItem* item) {
    if (auto* canvas = qobject_cast<ScreenCanvas*>(item)) return canvas;
    const auto children = item->childItems();
    for (QQuickItem* child : children)
        if (ScreenCanvas* canvas = findCanvas(child)) return canvas;
    return nullptr;
}

void CurrencyAnimationManager::onCreated() {
    // A manager that doesn't get the singleton's place stops here and sets up neither pool nor
    // currencies.
    if (!claimSingleton(theCurrencyAnimationManager, this)) return;
    // A canvas assigned beforehand wins over the search.
    if (!mainCanvas) mainCanvas = findCanvas(Scenes::instance()->rootAt(0));
    if (!mainCanvas) {
        VelkLog::Error("CurrencyAnimationManager: No Canvas found!");
        return;
    }
    m_pool = object()->component<CurrencyIconPool>();
    if (!m_pool) {
        VelkLog::Error("CurrencyAnimationManager: CurrencyIconPool component not found!");
        return;
    }
    if (!config)
        VelkLog::Warning("CurrencyAnimationManager: No config assigned, animations may not work properly!");
    for (CurrencyAnimationItem* item : std::as_const(currencyItems)) {
        if (!item) continue;
        // When two items name the same currency, the later one in the list counts.
        m_items[item->currencyType] = item;
        if (!item->iconTemplate)
            VelkLog::Warning(QString("Currency %1 has no icon prefab assigned!")
                                 .arg(CurrencyTypes::name(item->currencyType)));
    }
    // Comes last because prewarm uses m_pool without checking it.
    startRoutine(prewarm());
}

//! One currency a frame, so that the app's first frame doesn't wait for them.
Routine CurrencyAnimationManager::prewarm() {
    // A copy, so that a change to the list while the routine waits for a frame doesn't invalidate
    // the loop.
    const auto items = currencyItems;
    for (const CurrencyAnimationItem* item : items) {
        co_await nextFrame();
        if (item) m_pool->PrewarmPool(item->iconTemplate);
    }
}

// Read anew for each icon, so a changed setting also reaches icons of a running flight that
// haven't started yet.
const CurrencyAnimationConfig& CurrencyAnimationManager::settings() const {
    static const CurrencyAnimationConfig defaults;
    return config ? *config : defaults;
}

static QPointF middleOf(const QQuickItem* item) {
    return item->mapToScene({item->width() / 2, item->height() / 2});
}

//! Logs what is missing of a call's source and target.
static bool isGiven(const QQuickItem* item, const char* operation, const char* argument) {
    if (!item) VelkLog::Error(QString("%1: %2 is null!").arg(operation, argument));
    return item;
}

void CurrencyAnimationManager::PlayFromTransformToDefaultCurrencyPos(CurrencyType type, QPointF worldPos,
                                                                     int iconCount, qint64 totalAmount,
                                                                     qint64 currentPlayerValue,
                                                                     OwnedCallback onComplete) {
    // The null target leaves the choice of the counter to PlayInternal.
    PlayInternal(type, worldPos, nullptr, iconCount, totalAmount, currentPlayerValue, std::move(onComplete));
}

void CurrencyAnimationManager::PlayFromTransformToTargetTransform(CurrencyType type, QQuickItem* source,
                                                                  QQuickItem* target, int iconCount,
                                                                  qint64 totalAmount,
                                                                  qint64 currentPlayerValue,
                                                                  OwnedCallback onComplete) {
    // The checks must precede middleOf, which dereferences its item. They stop at the first one
    // missing: with both null, just the source is logged.
    if (isGiven(source, "PlayFromTransformToTargetTransform", "source") &&
        isGiven(target, "PlayFromTransformToTargetTransform", "target"))
        PlayInternal(type, middleOf(source), target, iconCount, totalAmount, currentPlayerValue,
                     std::move(onComplete));
}

void CurrencyAnimationManager::PlayFromTransformToTargetRect(CurrencyType type, QPointF worldPos,
                                                             QQuickItem* target, int iconCount,
                                                             qint64 totalAmount, qint64 currentPlayerValue,
                                                             OwnedCallback onComplete) {
    if (isGiven(target, "PlayFromTransformToTargetRect", "target"))
        PlayInternal(type, worldPos, target, iconCount, totalAmount, currentPlayerValue,
                     std::move(onComplete));
}

void CurrencyAnimationManager::PlayFromUiRectToDefaultCurrencyPos(CurrencyType type, QQuickItem* sourceUI,
                                                                  int iconCount, qint64 totalAmount,
                                                                  qint64 currentPlayerValue,
                                                                  OwnedCallback onComplete) {
    // The source becomes a point right here, so it may move or vanish during the flight without
    // effect.
    if (isGiven(sourceUI, "PlayFromUiRectToDefaultCurrencyPos", "sourceUI"))
        PlayInternal(type, middleOf(sourceUI), nullptr, iconCount, totalAmount, currentPlayerValue,
                     std::move(onComplete));
}

void CurrencyAnimationManager::PlayFromUiRectToTargetTransform(CurrencyType type, QQuickItem* sourceUI,
                                                               QQuickItem* target, int iconCount,
                                                               qint64 totalAmount, qint64 currentPlayerValue,
                                                               OwnedCallback onComplete) {
    if (isGiven(sourceUI, "PlayFromUiRectToTargetTransform", "sourceUI") &&
        isGiven(target, "PlayFromUiRectToTargetTransform", "target"))
        PlayInternal(type, middleOf(sourceUI), target, iconCount, totalAmount, currentPlayerValue,
                     std::move(onComplete));
}

void CurrencyAnimationManager::PlayFromUiRectToTargetRect(CurrencyType type, QQuickItem* sourceUI,
                                                          QQuickItem* target, int iconCount,
                                                          qint64 totalAmount, qint64 currentPlayerValue,
                                                          OwnedCallback onComplete) {
    if (isGiven(sourceUI, "PlayFromUiRectToTargetRect", "sourceUI") &&
        isGiven(target, "PlayFromUiRectToTargetRect", "target"))
        PlayInternal(type, middleOf(sourceUI), target, iconCount, totalAmount, currentPlayerValue,
                     std::move(onComplete));
}

//! On the item or above it.
static CurrencyTargetUI* counterOf(QQuickItem* item) {
    // Starts at the target itself and climbs, so aiming at an icon inside a counter finds that
    // counter, and the nearest one wins.
    for (; item; item = item->parentItem())
        if (auto* object = qobject_cast<SceneObject*>(item))
            if (auto* counter = object->component<CurrencyTargetUI>()) return counter;
    return nullptr;
}

void CurrencyAnimationManager::PlayInternal(CurrencyType type, QPointF start, QQuickItem* target,
                                            int iconCount, qint64 totalAmount, qint64 currentPlayerValue,
                                            OwnedCallback onComplete) {
    CurrencyAnimationItem* item = m_items.value(type);
    if (!item) {
        VelkLog::Error(QString("Currency type %1 not configured in manager!").arg(CurrencyTypes::name(type)));
        return;
    }
    if (!item->iconTemplate) {
        VelkLog::Error(QString("Currency %1 has no icon prefab assigned!").arg(CurrencyTypes::name(type)));
        return;
    }
    // With the default limit 35 icons become 20, and a negative count becomes 0. The limit itself
    // must not be negative, as clamp needs ordered bounds.
    const int count = std::clamp(iconCount, 0, maxIconCount);
    // Without icons the call still completes: the callback runs and the wallet is read, but no
    // counter is touched.
    if (count < 1) {
        end(onComplete);
        return;
    }
    // A given target comes first, then the page that covers this currency, then the item's default
    // counter.
    CurrencyTargetUI* covering = target ? nullptr : coveringCounter(type);
    CurrencyTargetUI* counter = target     ? counterOf(target)
                                : covering ? covering
                                           : item->targetUIController.get();
    // Skipped while the default is covered, or the icons would fly to the hidden place instead of
    // the covering counter.
    if (!target && !covering) target = item->targetUI;
    // May still leave the target null; AnimateSingleIcon then uses defaultTargetPosition.
    if (!target && counter) target = counter->GetTargetRect();
    if (counter) {
        // Has to happen before the first landing, because each arrival adds to the value set here.
        // `flights` goes up once for the whole call, not per icon, and iconDone takes it down
        // once.
        counter->PrepareForAnimation(currentPlayerValue);
        ++counter->flights;
    }

    // The start is converted to canvas coordinates because the icons become children of the
    // canvas.
    const auto flight = std::make_shared<Flight>(
        Flight{item, mainCanvas->mapFromScene(start), target, counter, std::move(onComplete), count});
    for (int i = 0; i < count; ++i) {
        const bool isLast = i == count - 1;
        // The last icon carries the remainder, so the shares add up exactly: 103 over 10 icons is
        // nine times 10 and once 13, and 3 over 10 is nine times 0 and once 3.
        const qint64 amount = totalAmount / count + (isLast ? totalAmount % count : 0);
        Sequence delayed = tween::sequence(this);
        delayed.pause(i * settings().DelayBetweenIcons).call([this, flight, amount] {
            AnimateSingleIcon(flight, amount);
        });
        delayed.unscaled();
    }
}

// Runs for each icon after its delay. An icon that cannot be had reports to iconDone at once, one
// that flies does so when its path completes.
void CurrencyAnimationManager::AnimateSingleIcon(const std::shared_ptr<Flight>& flight, qint64 amount) {
    QQmlComponent* blueprint = flight->item->iconTemplate;
    SceneObject* icon = m_pool ? m_pool->Get(blueprint, mainCanvas) : nullptr;
    if (!icon) {
        VelkLog::Error(m_pool ? "Failed to get icon from pool!"
                              : "AnimateSingleIcon: Pool or prefab is null!");
        // Must be counted as well, or the flight would never end and its counter would stay
        // awaited.
        iconDone(flight);
        return;
    }
    const CurrencyAnimationConfig& motion = settings();
    RandomSource& chance = random ? *random : systemRandom();
    // The angle is drawn before the distance; a test that supplies its own numbers depends on this
    // order.
    const double angle = 2 * std::numbers::pi * chance.unit();
    // For example, a draw of 0.25 gives half the radius, 75 of 150, and the circle within that
    // holds just a quarter of the area.
    const double distance = motion.SpreadRadius * std::sqrt(chance.unit()); // evenly over the circle's area
    const QPointF scattered = flight->start + distance * QPointF(std::cos(angle), std::sin(angle));
    const QPointF middle(mainCanvas->width() / 2, mainCanvas->height() / 2);
    // Looked up when the icon starts, so a target that has moved since the call is still met.
    // Without one, the y is negated because Qt Quick's y grows downwards: on a canvas of 1080 by
    // 1920 the default (0, 500) becomes (540, 460).
    const QPointF landing = flight->destination
                                ? mainCanvas->mapFromScene(middleOf(flight->destination))
                                : middle + QPointF(defaultTargetPosition.x(), -defaultTargetPosition.y());

    // An item's position is its top left corner, so half the size is taken off each point to put
    // the icon's middle there.
    const QPointF half(icon->width() / 2, icon->height() / 2);
    // An icon from the pool still has the place and scale of its last flight, so both are set
    // before the path starts.
    icon->setPosition(flight->start - half);
    icon->setScale(motion.StartScale);
    // Each scale shares the duration of the move it joins. By default that makes 0.3 s of scatter,
    // 0.1 s of rest and 0.6 s of travel, 1 s in all.
    Sequence path = tween::sequence(this);
    path.append(tween::move(icon, scattered - half, motion.ScatterDuration).ease(motion.ScatterEase))
        .join(tween::scale(icon, motion.MaxScale, motion.ScatterDuration).ease(Ease::OutBack))
        .pause(motion.PauseDuration)
        .append(tween::move(icon, landing - half, motion.MoveDuration).ease(motion.MoveEase))
        .join(tween::scale(icon, motion.EndScale, motion.MoveDuration));
    // The share is added before iconDone, so the counter has the full amount as its goal when the
    // callback runs. The icon is held by Ref because it may be destroyed on the way, and Return
    // ignores null.
    path.onComplete([this, flight, amount, icon = Ref<SceneObject>(icon), blueprint] {
        land(*flight, amount);
        if (m_pool) m_pool->Return(blueprint, icon);
        iconDone(flight);
    });
}

void CurrencyAnimationManager::land(const Flight& flight, qint64 amount) {
    CurrencyAnimationItem& item = *flight.item;
    // Loaded when first needed and kept in the item, so later landings reuse it.
    if (!item.collectSound.isEmpty() && !item.collectClip)
        item.collectClip = AudioClip::load(item.collectSound.toString());
    // Those that land in the same frame sound as one: together they would be a bang
    const qint64 frame = FrameLoop::instance()->clock().frame();
    // The exchange stores this frame and returns the previous one: landings in frames 120, 120 and
    // 121 play twice. The mark is shared by all currencies, so a coin and a diamond in one frame
    // make one sound, that of the first.
    if (std::exchange(m_lastLanding, frame) != frame) SoundManager::playClip(item.collectClip);

    if (flight.counter)
        flight.counter->OnCurrencyArrived(amount);
    else
        CurrencyTargetUI::PlayPunchOn(flight.destination);
}

void CurrencyAnimationManager::iconDone(const std::shared_ptr<Flight>& flight) {
    if (--flight->iconsLeft > 0) return;
    // Lowered before the callback, so code there that asks isAwaited no longer finds this flight.
    if (flight->counter) --flight->counter->flights;
    end(flight->onComplete);
}

// Reached by the last icon of a flight and by calls for no icons. The read of the wallet is
// started after the callback and not waited for; without a main menu panel it is left out.
void CurrencyAnimationManager::end(const OwnedCallback& onComplete) {
    onComplete();
    UiManager* panels = UiManager::Instance();
    if (WalletView* wallet = panels ? panels->panel<WalletView>(PanelType::PanelMainMenu20) : nullptr)
        detach(wallet->GetUserMainUnit(), "wallet after a currency flight");
}
