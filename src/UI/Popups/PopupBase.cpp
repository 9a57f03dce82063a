/*
 * Runs the life of a popup as a small state machine around the animations of the derived kinds.
 * Show and Hide set the flags and start an animation, whose sequence ends in InvokeOnShowCompleted
 * or InvokeOnHideCompleted; these settle the flags and call the listeners. A listener may hand the
 * popup back to its pool and so reset it in the middle of such a call, which is why the lists are
 * copied before they are run.
 */
#include "UI/Popups/PopupBase.h"

#include "Host/Layout/ScreenCanvas.h"
#include "UI/Popups/PopupSoundManager.h"

#include <utility>

using namespace host;

void PopupBase::onCreated() {
    if (!popupRect) popupRect = object();
    canvasGroup = OpacityGroup::of(object());
    // Read once, here: a popup made without closing on background taps ignores them even if the
    // property is turned on later.
    m_hasBackground = closeOnBackgroundClick;
    ResetVisualState();
}

// The sequences call back into this object when they complete, so they must not outlive it.
void PopupBase::onDestroyed() { tween::killOwnedBy(this); }

void PopupBase::Show() {
    if (m_animating) return;
    m_hideWanted = false;
    object()->setActive(true);
    m_showRuns = m_visible = m_animating = true;
    canvasGroup->setInteractable(true);
    canvasGroup->setBlocksTouches(true);
    PlayShowAnimation();
}

void PopupBase::InvokeOnShowCompleted() {
    // Cleared before the listeners run, so that a Hide() from one of them starts at once.
    m_animating = m_showRuns = false;
    const auto listeners = OnShowCompleted;
    for (const Listener& listener : listeners)
        listener();
    // If a listener has already started the hide, this second call finds m_animating set and does
    // nothing.
    if (std::exchange(m_hideWanted, false)) Hide();
}

void PopupBase::Hide() {
    // Only noted here, as the next line returns while the show animation runs;
    // InvokeOnShowCompleted makes up for it.
    if (m_showRuns) m_hideWanted = true;
    if (!m_visible || m_animating) return;
    m_animating = true;
    canvasGroup->setInteractable(false);
    canvasGroup->setBlocksTouches(false);
    PlayHideAnimation();
}

void PopupBase::InvokeOnHideCompleted() {
    m_visible = m_animating = false;
    // The listeners give the popup back to its pool, which resets it
    const OwnedCallback gone = std::exchange(m_onGone, {});
    // Taken after m_onGone, because a listener can lead to ResetState, which clears both, or to a
    // new show of this same popup.
    const auto listeners = OnHideCompleted;
    for (const Listener& listener : listeners)
        listener();
    gone();
}

void PopupBase::HideImmediate() {
    // Ends a running sequence too, so the listeners aren't called a second time by its completion.
    forgetProgress();
    const auto listeners = OnHideCompleted;
    for (const Listener& listener : listeners)
        listener();
}

void PopupBase::ResetState() {
    forgetProgress();
    OnShowCompleted.clear();
    OnHideCompleted.clear();
    m_onGone = {};
}

void PopupBase::forgetProgress() {
    tween::killOwnedBy(this);
    ResetVisualState();
    m_visible = m_animating = m_showRuns = m_hideWanted = false;
}

void PopupBase::ResetVisualState() {
    if (!canvasGroup) return; // never shown yet
    canvasGroup->setOpacity(0);
    canvasGroup->setInteractable(false);
    canvasGroup->setBlocksTouches(false);
    // Undoes shrink, which leaves the part at 0.85.
    popupRect->setScale(1);
}

double PopupBase::coveredTop() const {
    const ScreenCanvas* canvas = ScreenCanvas::of(object());
    return canvas ? canvas->safeArea().top() : 0;
}

void PopupBase::tapBackground() {
    if (m_hasBackground) OnBackgroundClicked();
}

void PopupBase::OnBackgroundClicked() {
    if (!closeOnBackgroundClick) return;
    PopupSoundManager::Instance()->PlayBackgroundClick();
    Hide();
}

// Owned by this popup, so that killOwnedBy finds it when the popup is reset or destroyed.
Sequence PopupBase::showing() {
    Sequence sequence = tween::sequence(this);
    sequence.onComplete([this] { InvokeOnShowCompleted(); });
    return sequence;
}

Sequence PopupBase::hiding() {
    Sequence sequence = tween::sequence(this);
    sequence.onComplete([this] { InvokeOnHideCompleted(); });
    return sequence;
}

constexpr double smallScale = 0.85;

void PopupBase::grow() {
    popupRect->setScale(smallScale);
    canvasGroup->setOpacity(0);
    showing()
        .append(tween::scale(popupRect, 1, animationDuration).ease(showEase))
        .join(tween::fade(object(), 1, animationDuration));
}

void PopupBase::shrink() {
    hiding()
        .append(tween::scale(popupRect, smallScale, animationDuration).ease(hideEase))
        .join(tween::fade(object(), 0, animationDuration));
}

// Takes the current position as the resting place, so the part must stand there beforehand. At y
// 100 with from (0, -200) it starts at -100 and moves back to 100, and x gets no tween.
void PopupBase::slideIn(QPointF from) {
    const QPointF place = popupRect->position();
    popupRect->setPosition(place + from);
    canvasGroup->setOpacity(0);
    Sequence slide = showing();
    slide.append(tween::fade(object(), 1, animationDuration));
    // Each axis by itself: toasts move up while they slide
    if (from.x() != 0) slide.join(tween::moveX(popupRect, place.x(), animationDuration).ease(showEase));
    if (from.y() != 0) slide.join(tween::moveY(popupRect, place.y(), animationDuration).ease(showEase));
}

// The offset is added to where the part is now, and it is left there at the end.
void PopupBase::slideOut(QPointF to) {
    const QPointF place = popupRect->position() + to;
    Sequence slide = hiding();
    slide.append(tween::fade(object(), 0, animationDuration));
    if (to.x() != 0) slide.join(tween::moveX(popupRect, place.x(), animationDuration).ease(hideEase));
    if (to.y() != 0) slide.join(tween::moveY(popupRect, place.y(), animationDuration).ease(hideEase));
}
