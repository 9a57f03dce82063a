/*
 * Declares a day block that holds a copy of its day's values and leaves the claim itself to a
 * callback. The panel drives it: Setup once, ApplyState for each new state, and the intro and
 * success effects in between. QML reads the values, which share the one signal `changed`.
 */
#pragma once

#include "Core/Records/Model/DailyCalendar.h"
#include "Domain/Rewards/RewardWallet.h"
#include "Host/Motion/Tween.h"

#include <QCoro/QCoroTask>

// Declared, not included, because the panel's header includes this one; Q_MOC_INCLUDE gives moc
// the full type for the property.
class DailyCalendarPanelController;

//! One day of the calendar: its reward, whether it can be taken, and the tap that takes it. The view gives it
//! the items that move.
class DailyCalendarDayBlockView : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_MOC_INCLUDE("Lobby/Rewards/DailyCalendarPanelController.h")
    Q_PROPERTY(DailyCalendarPanelController* panel MEMBER panel)
    Q_PROPERTY(int dayNumber MEMBER m_dayNumber)
    Q_PROPERTY(QQuickItem* visualRoot MEMBER visualRoot)
    Q_PROPERTY(QQuickItem* highlighter MEMBER highlighter)
    Q_PROPERTY(QQuickItem* checkIcon MEMBER checkIcon)
    Q_PROPERTY(int value READ value NOTIFY changed)
    Q_PROPERTY(int mainUnit READ mainUnit NOTIFY changed)
    Q_PROPERTY(bool isLocked READ isLocked NOTIFY changed)
    Q_PROPERTY(bool isClaimed READ isClaimed NOTIFY changed)
    Q_PROPERTY(bool isHighlighted READ isHighlighted NOTIFY changed)
    Q_PROPERTY(bool canClaim READ canClaim NOTIFY changed)

public:
    using Day = Velk::Model::DailyCalendar::DailyCalendarDay;
    using Reward = Velk::Model::DailyCalendar::DailyCalendarClaimedReward;
    //! Claims a day; gives what was granted.
    using ClaimDay =
        std::function<QCoro::Task<std::optional<Reward>>(int day, const rewards::RewardClaim& claim)>;

    using SceneComponent::SceneComponent;

    // Until this is called, a tap on a claimable day does nothing.
    void Setup(ClaimDay onClaimClicked) { _onClaimClickedCallback = std::move(onClaimClicked); }
    //! `isInitialSetup` shows it without movement.
    void ApplyState(const std::optional<Day>& day, int currentDay, bool canClaimToday, bool isInitialSetup);
    // Hides the block and marks the intro as pending; it stays invisible until PlayIntroAnimation.
    void PrepareIntroAnimation();
    void PlayIntroAnimation(double delay);
    void PlayClaimSuccessEffect();
    //! A tap on the block.
    Q_INVOKABLE void claim();
    // Turning this off holds until the next ApplyState, which turns it on again.
    void setInteractable(bool interactable) { m_isInteractable = interactable; }

    int DayNumber() const { return m_dayNumber; }
    bool IntroPending() const { return m_introPending; }
    int value() const { return valueCurrency; }
    int mainUnit() const { return m_mainUnit; }
    bool isLocked() const;
    bool isClaimed() const;
    bool isHighlighted() const;
    // Stricter than isHighlighted, which looks at the day's status alone.
    bool canClaim() const { return _canClaimThisDay; }

    // Opacity of a day already taken; other days rest at 1.
    double claimedAlpha = 0.7;
    // The highlighter swings between minAlpha and maxAlpha, each way taking fadeDuration.
    double fadeDuration = 0.75, minAlpha = 0.25, maxAlpha = 1;

signals:
    void changed();

protected:
    void onCreated() override;

private:
    QCoro::Task<> OnClaimClickedAsync();
    void pulse();

    DailyCalendarPanelController* panel = nullptr;
    QQuickItem *visualRoot = nullptr, *highlighter = nullptr, *checkIcon = nullptr;
    int m_dayNumber = 0, valueCurrency = 0, m_mainUnit = 1;
    QString m_status;
    ClaimDay _onClaimClickedCallback;
    bool _canClaimThisDay = false, m_introPending = false, m_isInteractable = true;
    // Kept from the last ApplyState, so that an intro played later ends at the right opacity.
    double _targetAlpha = 1;
    host::TweenHandle _highlighterTween;
};
