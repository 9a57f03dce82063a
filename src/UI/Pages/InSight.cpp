/*
 * Answers whether the user can be interrupted, from the live item tree and the input state, and
 * lets a page's tutorial wait on those answers. The checks keep no state of their own, so
 * pageTutorial can simply repeat them every frame until all of them allow a start. Without an
 * Input instance a page counts as out of sight, and the user as neither touching nor writing.
 */
#include "UI/Pages/InSight.h"

#include "Host/Input/Input.h"
#include "Host/Layout/OpacityGroup.h"
#include "Host/Layout/ScreenCanvas.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Popups/PopupManager.h"

#include <QQuickWindow>

#include <algorithm>

//! Texts accept the button only in order to open links, and a MouseArea has an `enabled` of its own.
static bool keepsTouches(const QQuickItem* item) {
    if (!item->acceptedMouseButtons().testFlag(Qt::LeftButton) || item->inherits("QQuickText")) return false;
    // A MouseArea's property hides the one of QQuickItem, so the item can be enabled while its
    // property says false.
    const bool isSwitchedOff = item->isEnabled() && !item->property("enabled").toBool();
    return !isSwitchedOff && !host::OpacityGroup::letsTouchesThrough(item);
}

bool isInSight(const QQuickItem* page) {
    const host::Input* input = host::Input::instance();
    if (!input || !page->isVisible()) return false;
    const PopupManager* popups = PopupManager::Instance();
    if (popups->HasActiveDialog() || popups->HasActiveBanner() || popups->IsLoadingActive()) return false;
    // Beside the screen, where a page slides in from, nothing covers it
    const QPointF middle = page->mapToScene(page->boundingRect().center());
    if (const QQuickItem* screen = host::ScreenCanvas::of(page);
        screen && !host::Input::isInside(screen, middle))
        return false;
    // The first item that decides ends the search: one of the page means it is in sight, a foreign
    // one that keeps touches means it is covered. Foreign items that let touches through are
    // passed over.
    for (const QQuickItem* item : input->itemsAt(middle)) {
        // The tutorials' dark is among what keeps touches, until it has faded
        if (item == page || page->isAncestorOf(item)) return true;
        if (keepsTouches(item)) return false;
    }
    return false;
}

bool isUserTouching() {
    const host::Input* input = host::Input::instance();
    return input && input->isPressed();
}

// Searches the tree for a text field that has the focus or holds text. A hidden item ends the
// search for its whole branch, so what was left in a hidden field doesn't count.
static bool isInUse(const QQuickItem* item) {
    if (!item->isVisible()) return false;
    const bool isField = item->flags().testFlag(QQuickItem::ItemAcceptsInputMethod);
    if (isField && (item->hasActiveFocus() || !item->property("text").toString().isEmpty())) return true;
    return std::ranges::any_of(item->childItems(), isInUse);
}

bool isUserWriting() {
    const host::Input* input = host::Input::instance();
    return input && input->window() && isInUse(input->window()->contentItem());
}

host::Routine pageTutorial(const QQuickItem* page, QString id, double delay, std::function<bool()> isReady) {
    co_await host::seconds(delay);
    // Looked up only after the delay, so a tutorial completed in the meantime is noticed. From
    // here on completion is not asked again.
    auto* tutorials = neighbours::find<TutorialHooks>();
    if (!tutorials || tutorials->IsTutorialCompleted(id)) co_return;
    // All conditions must hold in the same frame; one that was met earlier may have lapsed while
    // another was awaited.
    while ((isReady && !isReady()) || tutorials->IsTutorialActive() || isUserTouching() || !isInSight(page))
        co_await host::nextFrame();
    tutorials->StartTutorial(id);
}
