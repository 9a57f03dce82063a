#pragma once

#include "Host/Layout/OpacityGroup.h"
#include "Host/Motion/Tween.h"
#include "Host/Scene/SceneComponent.h"
#include "UI/OwnedCallback.h"

#include <functional>
#include <vector>

class PopupSoundManager;

//! Base of the popup kinds: shows and hides, one after the other, whatever is asked for meanwhile.
//!
//! A hide during the show animation follows as soon as that has ended; a show during a hide is ignored.
//! Popups come from a PopupPool, which resets them when they go back.
class PopupBase : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the base of all popups")
    //! The part that scales or moves; the whole popup when not set.
    Q_PROPERTY(QQuickItem* popupRect MEMBER popupRect)
    Q_PROPERTY(double animationDuration MEMBER animationDuration)
    Q_PROPERTY(bool closeOnBackgroundClick MEMBER closeOnBackgroundClick NOTIFY contentChanged)
    //! Height that a notch or system bar takes from the top of the screen.
    Q_PROPERTY(double coveredTop READ coveredTop NOTIFY contentChanged)

public:
    using Listener = std::function<void()>;

    using SceneComponent::SceneComponent;

    virtual void Show();
    void Hide();
    //! Without animation, and without what the request wanted called after its hide.
    void HideImmediate();
    //! Back to how it was made.
    virtual void ResetState();
    void ResetVisualState();
    //! A tap beside the card, for views that have an area there.
    Q_INVOKABLE void tapBackground();

    //! From the start of a show until the hide has completed.
    bool IsVisible() const { return m_visible; }
    bool IsAnimating() const { return m_animating; }

    double coveredTop() const;

    std::vector<Listener> OnShowCompleted, OnHideCompleted;

    QQuickItem* popupRect = nullptr;
    double animationDuration = 0.3;
    host::Ease showEase = host::Ease::OutBack;
    host::Ease hideEase = host::Ease::InBack;
    bool closeOnBackgroundClick = true;

signals:
    //! What the view shows is new.
    void contentChanged();

protected:
    void onCreated() override;
    void onDestroyed() override;

    //! Both end in the matching Invoke... below.
    virtual void PlayShowAnimation() = 0;
    virtual void PlayHideAnimation() = 0;
    virtual void OnBackgroundClicked();
    void InvokeOnShowCompleted();
    void InvokeOnHideCompleted();

    //! Animations that several kinds share.
    void grow();
    void shrink();
    void slideIn(QPointF from);
    void slideOut(QPointF to);
    //! A sequence that ends the show or the hide.
    host::Sequence showing();
    host::Sequence hiding();

    host::OpacityGroup* canvasGroup = nullptr;
    OwnedCallback m_onGone; //!< runs once after a hide that was animated

private:
    void forgetProgress();

    bool m_visible = false;
    bool m_animating = false;
    bool m_showRuns = false;
    bool m_hideWanted = false;
    bool m_hasBackground = false;
};
