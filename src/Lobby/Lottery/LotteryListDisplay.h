#pragma once

#include "Core/Records/Lottery.h"
#include "Host/Frame/Routine.h"
#include "Host/Motion/Tween.h"
#include "Host/Scene/SceneComponent.h"

//! The banners of all lotteries of the catalogue, one at a time. They slide on by themselves, and by a swipe.
class LotteryListDisplay : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! What slides.
    Q_PROPERTY(QQuickItem* contentRoot MEMBER contentRoot)
    Q_PROPERTY(int count READ count NOTIFY bannerChanged)
    //! The one that the dots show.
    Q_PROPERTY(int currentIndex READ shownIndex NOTIFY bannerChanged)
    Q_PROPERTY(QString title READ title NOTIFY bannerChanged)
    Q_PROPERTY(QString description READ description NOTIFY bannerChanged)
    // Paths of the server; empty where there is none
    Q_PROPERTY(QString prizeIcon READ prizeIcon NOTIFY bannerChanged)
    Q_PROPERTY(QString animationBanner READ animationBanner NOTIFY bannerChanged)
    Q_PROPERTY(QString gameIcon READ gameIcon NOTIFY bannerChanged)
    Q_PROPERTY(bool isUpcoming READ isUpcoming NOTIFY timerTextChanged)
    Q_PROPERTY(bool isFinished READ isFinished NOTIFY timerTextChanged)
    Q_PROPERTY(QString timerText READ timerText NOTIFY timerTextChanged)

public:
    using SceneComponent::SceneComponent;

    Q_INVOKABLE void OnDetailClicked();
    Q_INVOKABLE void OnBeginDrag(double x) { m_fingerStart = x; }
    Q_INVOKABLE void OnEndDrag(double x);

    int count() const { return int(m_lotteries.size()); }
    int shownIndex() const { return m_shownIndex; }
    QString title() const { return shown().title; }
    QString description() const { return shown().description; }
    QString prizeIcon() const { return lastPrize().assetBannerMain; }
    QString animationBanner() const { return lastPrize().assetBannerAnimation; }
    QString gameIcon() const;
    bool isUpcoming() const { return m_isUpcoming; }
    bool isFinished() const { return m_isFinished; }
    QString timerText() const { return m_timerText; }

    double swipeThreshold = 50, animDuration = 0.4, sliderTimer = 4;

signals:
    void bannerChanged();
    void timerTextChanged();

protected:
    void onShown() override;
    void onHidden() override;

private:
    LotteryModel shown() const { return m_lotteries.value(m_shownIndex); }
    PrizeModel lastPrize() const;
    //! The shown lottery if it runs, else the next that does; -1 while none runs.
    int runningIndex() const;
    void LoadAndDisplayLotteries();
    void slideTo(int index, int direction);
    void SetData();
    void ResetAutoSlide();
    void UpdateTimerText();
    host::Routine slideOn();
    host::Routine countDown();
    host::Routine ShowBannerTutorialWhenReady();

    QQuickItem* contentRoot = nullptr;
    QList<LotteryModel> m_lotteries;
    int m_index = 0;      //!< where the slide leads
    int m_shownIndex = 0; //!< whose data is on the banner
    double m_fingerStart = 0;
    QString m_timerText;
    bool m_isUpcoming = false, m_isFinished = false;
    host::TweenHandle m_slide;
    host::RoutineHandle m_autoSlide, m_timer;
};
