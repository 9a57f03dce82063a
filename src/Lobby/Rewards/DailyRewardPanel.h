#pragma once

#include "Domain/Rewards/DailyRewardsAttentionIndicator.h"
#include "Host/Motion/Tween.h"
#include "Host/Scene/Ref.h"
#include "UI/Panels/PanelBase.h"

//! The hub of the daily rewards: six sections, of which one is shown. It comes back with the one that was
//! open last.
class DailyRewardPanel : public host::SceneComponent, public IHardwareBackHandler {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int section READ section NOTIFY sectionChanged)
    Q_PROPERTY(double fadeDuration MEMBER fadeDuration)
    // Where something can be taken now
    Q_PROPERTY(bool isCalendarWaiting READ isCalendarWaiting NOTIFY waitingChanged)
    Q_PROPERTY(bool isSpinnerWaiting READ isSpinnerWaiting NOTIFY waitingChanged)
    Q_PROPERTY(bool isMiningWaiting READ isMiningWaiting NOTIFY waitingChanged)

public:
    //! In the order of their tabs.
    enum Section { DailyCalender, LuckyWheel, VideoAds, SocialChannel, InviteFriend, MiningCoin };
    Q_ENUM(Section)

    using SceneComponent::SceneComponent;

    int section() const { return m_section; }
    Q_INVOKABLE void select(int section);
    Q_INVOKABLE void OpenMiningCoinPanel() { select(MiningCoin); }
    //! Fades out; `closed` follows.
    Q_INVOKABLE void BackCloseButtonClick();

    int backOrder() const override { return 60; }
    bool TryHandleHardwareBack() override;

    bool isCalendarWaiting() const { return m_attention && m_attention->isCalendarWaiting(); }
    bool isSpinnerWaiting() const { return m_attention && m_attention->isSpinnerWaiting(); }
    bool isMiningWaiting() const { return m_attention && m_attention->isMiningWaiting(); }

    double fadeDuration = 0.25;

signals:
    void sectionChanged();
    void waitingChanged();
    void closed();

protected:
    void onShown() override;
    void onHidden() override;

private:
    int m_section = DailyCalender;
    host::TweenHandle m_fade;
    bool m_isClosing = false;
    host::Ref<DailyRewardsAttentionIndicator> m_attention;
};
