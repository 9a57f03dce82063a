#pragma once

#include "Host/Motion/Tween.h"
#include "Host/Scene/SceneComponent.h"

//! A counter that currency icons fly to: it jumps with each one that lands and counts up by its share.
class CurrencyTargetUI : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! What jumps, and where the icons land; the whole object when not set.
    Q_PROPERTY(QQuickItem* iconTransform MEMBER iconTransform)
    //! The value as it is shown now, for instance "1.2K".
    Q_PROPERTY(QString text READ text NOTIFY textChanged)
    Q_PROPERTY(double countDuration MEMBER countDuration)

public:
    using SceneComponent::SceneComponent;

    //! The value from which the coming icons count.
    void PrepareForAnimation(qint64 currentValue) { SetValueImmediate(currentValue); }
    void OnCurrencyArrived(qint64 amountPerIcon);
    void AnimateCountTo(qint64 value);
    //! A duration of 0 or less means `countDuration`.
    void StartCountAnimation(int from, int to, double duration = -1);
    Q_INVOKABLE void SetValueImmediate(qint64 value);
    void PlayPunchAnimation();
    QQuickItem* GetTargetRect();
    //! Whether currency is on its way here, or still being counted.
    bool isAwaited() const { return flights > 0 || m_count.isRunning(); }

    //! Makes anything jump as a counter does.
    static void PlayPunchOn(QQuickItem* target);
    //! "999", "1.0K", "1000.0K", "1.0M".
    static QString FormatNumber(qint64 value);

    QString text() const { return FormatNumber(_currentDisplayValue); }

    QQuickItem* iconTransform = nullptr;
    double punchScale = 0.25;
    double punchDuration = 0.2;
    int punchVibrato = 6;
    double punchElasticity = 0.6;
    double countDuration = 0.5;
    host::Ease countEase = host::Ease::OutQuad;
    int flights = 0; //!< those under way to this counter

signals:
    void textChanged();

protected:
    void onCreated() override;
    void onDestroyed() override;

private:
    void show(qint64 value);
    void countTo(qint64 value, double duration);

    qint64 _currentDisplayValue = 0;
    qint64 _targetValue = 0;
    host::TweenHandle m_count, m_punch;
};
