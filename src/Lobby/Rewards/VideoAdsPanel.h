/*
 * Declares the panel for a ladder of video prizes and the object that stands for one prize on it.
 * VideoAdsPanel gives the view a list of element pointers, while the records in currentVideoAd and
 * currentVideoAdDetail stay private. A MEMBER property notifies by itself only when it is written
 * through the property system, so C++ code that assigns a field directly has to emit the matching
 * signal before the view sees the new value.
 */
#pragma once

#include "Core/Records/Rewards.h"
#include "Domain/Rewards/RewardWallet.h"

#include <QCoro/QCoroTask>

//! One prize on the ladder, as its view shows it.
class VideoAdsElement : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the ladder has them")
    Q_PROPERTY(Standing standing MEMBER standing NOTIFY changed)
    Q_PROPERTY(int mainUnit MEMBER mainUnit NOTIFY changed)
    Q_PROPERTY(QString text MEMBER mainUnitItemRewardText NOTIFY changed)
    Q_PROPERTY(bool isShown MEMBER isShown NOTIFY changed)
    //! Where the prize flies from.
    Q_PROPERTY(QQuickItem* picture MEMBER picture NOTIFY pictureChanged)

public:
    enum Standing { Taken, Next, Locked };
    Q_ENUM(Standing)
    using QObject::QObject;

    int videoAdsElementDetailId = 0;
    Standing standing = Locked;
    int mainUnit = 0;
    QString mainUnitItemRewardText;
    bool isShown = false;
    QQuickItem* picture = nullptr;

signals:
    void changed();
    // Apart from changed, so that setting the picture doesn't make the view read the prize's other
    // properties again.
    void pictureChanged();
};

//! A ladder of prizes, one for each video that is watched in a period.
class VideoAdsPanel : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QList<VideoAdsElement*> elements READ elements NOTIFY elementsChanged)
    //! How many prizes were taken.
    Q_PROPERTY(int watched READ watched NOTIFY changed)
    Q_PROPERTY(bool isClaiming READ isClaiming NOTIFY changed)
    //! Until the ladder begins anew; empty while no period runs.
    Q_PROPERTY(QString timerText READ timerText NOTIFY timerChanged)
    Q_PROPERTY(double staggerDelay MEMBER staggerDelay)

public:
    using SceneComponent::SceneComponent;

    Q_INVOKABLE void VideoAdsElementButtonClick(int itemIndex);
    void InitilizePanel();
    void OnRewardedClosed(const QString& placement, bool isRewarded);

    const QList<VideoAdsElement*>& elements() const { return videoAdsElements; }
    // The count is capped at the length of the ladder: 12 watched on a ladder of 10 gives 10. A
    // count that is not known yet reads as 0, and so does an empty ladder. The cap is taken in 64
    // bits, before the cast to int.
    int watched() const { return int(std::min<qint64>(m_watched.value_or(0), currentVideoAdDetail.size())); }
    bool isClaiming() const { return m_isClaiming; }
    const QString& timerText() const { return m_timerText; }
    double timeBySecond() const { return m_timeBySecond; }

    double staggerDelay = 0.08;

signals:
    void elementsChanged();
    void changed();
    void timerChanged();

protected:
    void onCreated() override;
    void onStarted() override;
    void onShown() override;
    void onFrame() override;

private:
    host::Routine InitilizePanelWithStaggeredReveal();
    QCoro::Task<> getRewardAmount();
    void readPeriod();
    void fill(int index);

    QList<VideoAdsElement*> videoAdsElements;
    std::optional<VideoAd> currentVideoAd;
    List<VideoAdsDetail> currentVideoAdDetail;
    std::optional<qint64> m_watched;
    // A parameter of the same name hides this field inside a member function, where it is then
    // reached as this->itemIndex.
    int itemIndex = 0;
    bool m_isWatching = false, m_isClaiming = false;
    double m_timeBySecond = 0;
    QString m_timerText;
    host::RoutineHandle m_reveal;
};
