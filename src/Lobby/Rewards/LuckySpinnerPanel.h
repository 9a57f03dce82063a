#pragma once

#include "Core/Records/RandomSource.h"
#include "Core/Records/Rewards.h"
#include "Domain/Rewards/RewardWallet.h"
#include "Host/Audio/AudioClip.h"
#include "Host/Motion/Tween.h"

#include <QCoro/QCoroTask>

//! One of the wheel's slots, as its view shows it.
class LuckySpinnerElemet : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the wheel has them")
    //! The prize: 1 coins, 2 gems, 3 tickets ...; 0 while there is none.
    Q_PROPERTY(int mainUnit MEMBER mainUnit NOTIFY changed)
    Q_PROPERTY(QString text MEMBER itemText NOTIFY changed)
    //! Where the prize flies from.
    Q_PROPERTY(QQuickItem* picture MEMBER itemImage NOTIFY pictureChanged)

public:
    using QObject::QObject;

    int luckySpinnerDetailId = 0;
    int mainUnit = 0;
    QString itemText;
    QQuickItem* itemImage = nullptr;
    //! Turns of the wheel in degrees, anticlockwise, at which it stops under the pointer.
    double minAngel = 0, maxAngel = 0;

signals:
    void changed();
    void pictureChanged();
};

//! The wheel of fortune. Each spin costs a ticket; the server picks the prize, and the wheel stops there.
class LuckySpinnerPanel : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QList<LuckySpinnerElemet*> elements READ elements CONSTANT)
    //! What turns.
    Q_PROPERTY(QQuickItem* wheel MEMBER fullColorBackWheelRect)
    //! Tickets, for instance "3x".
    Q_PROPERTY(QString valueText READ valueText NOTIFY changed)
    Q_PROPERTY(bool canSpin READ canSpin NOTIFY changed)
    //! Until the next ticket; empty while no spinner runs.
    Q_PROPERTY(QString timerText READ timerText NOTIFY timerChanged)

public:
    explicit LuckySpinnerPanel(QObject* parent = nullptr);

    //! Reads catalogue and wallet and redraws.
    void InitilizePanel();
    //! One spin. Taps during one count for nothing.
    Q_INVOKABLE void SpinButtonClick();

    const QList<LuckySpinnerElemet*>& elements() const { return luckySpinnerElement; }
    QString valueText() const { return QString::number(luckySpinnerAmount) + u'x'; }
    bool canSpin() const { return luckySpinnerAmount != 0 && !m_isBusy; }
    const QString& timerText() const { return m_timerText; }
    double timeBySecond() const { return m_timeBySecond; }

    float introRotateAngle = 25, introDuration = 0.35f;
    float animationTimeMin = 4, animationTimeMax = 5.5f;
    int roundCountAnimatioanMin = 4, roundCountAnimatioanMax = 7;
    RandomSource* random = nullptr; //!< the system's unless a test sets its own

signals:
    void changed();
    void timerChanged();

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;
    void onFrame() override;

private:
    using Claim = std::shared_ptr<rewards::RewardClaim>;
    struct Spin {
        Claim claim;
        int detailId = 0;
        LuckySpinnerElemet* slot = nullptr;
        double duration = 0, angle = 0;
    };

    QCoro::Task<> spin();
    host::Routine turn(Spin spin);
    void collect(const Spin& spin);
    void refuse(const QString& reason);
    void checkTick(double angle);
    void PlaySpinnerIntroEffect();
    void setBusy(bool busy);

    qint64 luckySpinnerAmount = 0;
    double m_timeBySecond = 0;
    QString m_timerText;
    QList<LuckySpinnerElemet*> luckySpinnerElement;
    QQuickItem* fullColorBackWheelRect = nullptr;
    std::optional<LuckySpinner> currentLuckySpinner;
    List<LuckySpinnerDetail> currentLuckySpinnerDetail;
    int IndexOfNextLuckySpinnerTriggerSound = 0;
    host::AudioClipPtr spinnerIndicatorAudioClip, m_prizeClip;
    host::TweenHandle m_turn, m_intro;
    bool m_isBusy = false;
};
