#pragma once

#include "Lobby/Rewards/AdNetwork.h"
#include "UI/Panels/PanelBase.h"

//! Stands in for an ad network where there is none: its page says that it is only a test, and pays when it
//! has been up for long enough.
class TestAdNetwork : public AdNetwork, public IHardwareBackHandler {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isOpen READ isOpen NOTIFY isOpenChanged)
    //! Whole seconds until the reward is earned.
    Q_PROPERTY(int secondsLeft READ secondsLeft NOTIFY secondsLeftChanged)
    Q_PROPERTY(bool hasBanner MEMBER m_hasBanner NOTIFY hasBannerChanged)

public:
    using AdNetwork::AdNetwork;

    static constexpr int Seconds = 5;

    void configure(const QString&) override {}
    void prepareRewardedAd(const QString& placement) override;
    bool isLoaded(const QString& placement) const override { return m_placements.contains(placement); }
    void showAd(const QString& placement) override;
    void loadBanner(const QString& placement) override { emit bannerLoaded(placement); }
    void showBanner(const QString& placement) override;

    //! Before the end there is no reward.
    Q_INVOKABLE void close();
    bool isOpen() const { return !m_shown.isEmpty(); }
    int secondsLeft() const { return m_secondsLeft; }

    int backOrder() const override { return 5; }
    bool TryHandleHardwareBack() override;

signals:
    void isOpenChanged();
    void secondsLeftChanged();
    void hasBannerChanged();

protected:
    void onFrame() override;

private:
    QStringList m_placements;
    QString m_shown; //!< the placement on the screen
    double m_end = 0;
    int m_secondsLeft = 0;
    bool m_hasBanner = false;
};
