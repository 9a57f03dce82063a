/*
 * Scrolls the open list of a drop-down to its current entry, on a scale where 1 is the top and 0
 * the end. The first class jumps there a frame after it is shown, using a list it was given. The
 * second waits after a tap for the list to appear, finds its flickable and glides there over
 * scrollDuration. Both share the same calculation of the target.
 */
#include "UI/Developer/Widgets/DropdownScroll.h"

#include "Host/Frame/FrameLoop.h"
#include "Host/Layout/ScrollPosition.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using host::ScrollPosition;

//! The height of one entry of a list whose entries are alike.
static double measured(const QQuickItem* list, double otherwise) {
    const int count = list->property("count").toInt();
    // The average over all entries, so it is exact only if they are equally high and without
    // spacing or margins.
    const double height = count > 0 ? list->property("contentHeight").toDouble() / count : 0;
    return height > 0 ? height : otherwise;
}

static double target(const QQuickItem* dropdown, const QQuickItem* list, double itemHeight) {
    return DropdownScrollToSelected::positionOf(dropdown->property("currentIndex").toInt(), itemHeight,
                                                list->property("contentHeight").toDouble(), list->height());
}

double DropdownScrollToSelected::positionOf(int index, double itemHeight, double contentHeight,
                                            double viewHeight) {
    if (contentHeight <= viewHeight) return 1;
    // With entries of 30, a content of 600 and a view of 300, index 5 gives 1 - 150 / 300 = 0.5;
    // index 15 would give -0.5 and is held at 0.
    return std::clamp(1 - itemHeight * index / (contentHeight - viewHeight), 0.0, 1.0);
}

void DropdownScrollToSelected::ScrollToSelectedDelayed() { startRoutine(scroll()); }

host::Routine DropdownScrollToSelected::scroll() {
    co_await host::nextFrame();
    if (!dropdown || !scrollRect) co_return;
    // The measured height is kept for later calls; 0 from an empty list is measured again next
    // time.
    if (itemHeight == 0) itemHeight = measured(scrollRect, 0);
    ScrollPosition::of(scrollRect)->setValue(target(dropdown, scrollRect, itemHeight));
}

void DropdownScrollToSelected2::onCreated() {
    if (!dropdown) dropdown = object()->parentItem();
    if (dropdown && dropdown->metaObject()->indexOfSignal("clicked()") >= 0)
        connect(dropdown, SIGNAL(clicked()), this, SLOT(OnPointerClick()));
}

void DropdownScrollToSelected2::OnPointerClick() {
    // A second tap replaces a search that may still be waiting for its list.
    m_search.stop();
    m_search = startRoutine(findAndScroll());
}

host::Routine DropdownScrollToSelected2::findAndScroll() {
    const QObject* list = nullptr;
    // Looks once a frame until the list exists, and gives up only when the drop-down is destroyed.
    while (!list) {
        co_await host::nextFrame();
        if (!dropdown) co_return;
        list = dropdown->findChild<QObject*>(DROPDOWN_LIST_NAME, Qt::FindDirectChildrenOnly);
    }
    co_await host::nextFrame();
    // It may have been closed meanwhile
    const auto* open =
        dropdown ? dropdown->findChild<QQuickItem*>(DROPDOWN_LIST_NAME, Qt::FindDirectChildrenOnly) : nullptr;
    if (!open) co_return;
    scrollRect = nullptr;
    const auto children = open->childItems();
    for (QQuickItem* child : children)
        if (!scrollRect && child->inherits("QQuickFlickable")) scrollRect = child;
    if (!scrollRect) {
        VelkLog::Warning("[DropdownScrollToSelected] ScrollRect not found in dropdown list.");
        co_return;
    }
    if (scrollRect->property("contentHeight").toDouble() <= scrollRect->height()) co_return;
    // Unlike the first class, this one measures anew at each opening and leaves itemHeight alone.
    const double height = itemHeight > 0 ? itemHeight : measured(scrollRect, DEFAULT_ITEM_HEIGHT);
    scrollCoroutine.stop();
    scrollCoroutine = startRoutine(scrollTo(target(dropdown, scrollRect, height)));
}

host::Routine DropdownScrollToSelected2::scrollTo(double target) {
    const double start = ScrollPosition::of(scrollRect)->value();
    const auto& clock = host::FrameLoop::instance()->clock();
    for (double elapsed = 0; elapsed < scrollDuration;) {
        elapsed += useUnscaledTime ? clock.unscaledDeltaTime() : clock.deltaTime();
        const double part = scrollCurve.valueForProgress(std::clamp(elapsed / scrollDuration, 0.0, 1.0));
        // Halfway through, InOutQuad gives 0.5, so a move from 1 to 0.5 stands at 0.75. The clamp
        // keeps curves that overshoot between start and target.
        ScrollPosition::of(scrollRect)->setValue(start + std::clamp(part, 0.0, 1.0) * (target - start));
        co_await host::nextFrame();
        if (!scrollRect) co_return;
    }
    // Lands exactly on the target, and is the whole move when scrollDuration is 0.
    ScrollPosition::of(scrollRect)->setValue(target);
}
