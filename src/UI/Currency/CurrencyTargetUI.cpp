/*
 * Counts a shown number towards a goal and makes an icon jump at each arrival. _targetValue is the
 * goal that arrivals add to, while _currentDisplayValue follows it as the tween runs. Changes to
 * the shown value go through show, which signals QML when the number differs.
 */
#include "UI/Currency/CurrencyTargetUI.h"

#include "Logging/VelkLog.h"

#include <QLocale>

#include <cmath>

using namespace host;

void CurrencyTargetUI::onCreated() {
    if (!GetTargetRect()->parentItem())
        VelkLog::Warning(
            "CurrencyTargetUI: RectTransform has no parent. Ensure this is a child of a Canvas!");
}

void CurrencyTargetUI::onDestroyed() {
    m_count.kill();
    m_punch.kill();
}

QQuickItem* CurrencyTargetUI::GetTargetRect() {
    if (!iconTransform) iconTransform = object();
    return iconTransform;
}

void CurrencyTargetUI::OnCurrencyArrived(qint64 amountPerIcon) {
    PlayPunchAnimation();
    // Added to the goal, not to the shown value, which may still be moving: from 100, two shares
    // of 10 end at 120 even if the second lands in mid count.
    _targetValue += amountPerIcon;
    AnimateCountTo(_targetValue);
}

void CurrencyTargetUI::AnimateCountTo(qint64 value) { countTo(value, countDuration); }

void CurrencyTargetUI::countTo(qint64 value, double duration) {
    m_count.kill();
    const qint64 from = _currentDisplayValue;
    // By progress: a large value would lose its last digits as a fraction's end
    m_count = tween::value(this, 0, 1, duration,
                           [this, from, value](double part) {
                               show(part >= 1 ? value : from + std::llround(double(value - from) * part));
                           })
                  .ease(countEase)
                  .start();
}

void CurrencyTargetUI::StartCountAnimation(int from, int to, double duration) {
    SetValueImmediate(from);
    // Set after SetValueImmediate, which makes `from` the goal.
    _targetValue = to;
    countTo(to, duration > 0 ? duration : countDuration);
}

void CurrencyTargetUI::SetValueImmediate(qint64 value) {
    m_count.kill();
    _targetValue = value;
    show(value);
}

void CurrencyTargetUI::show(qint64 value) {
    if (value == _currentDisplayValue) return;
    _currentDisplayValue = value;
    emit textChanged();
}

void CurrencyTargetUI::PlayPunchAnimation() {
    if (m_punch.isRunning()) {
        m_punch.kill();
        // A punch cut off midway would otherwise leave its scale as the base of the next.
        GetTargetRect()->setScale(1);
    }
    m_punch = tween::punchScale(GetTargetRect(), punchScale, punchDuration, punchVibrato, punchElasticity)
                  .ease(Ease::OutElastic)
                  .start();
}

void CurrencyTargetUI::PlayPunchOn(QQuickItem* target) {
    if (!target) return;
    tween::kill(target);
    target->setScale(1);
    tween::punchScale(target, 0.25, 0.2, 6, 0.6).ease(Ease::OutElastic);
}

QString CurrencyTargetUI::FormatNumber(qint64 value) {
    const auto inUnits = [value](qint64 unit, char sign) {
        // Rounds to the nearest tenth in whole numbers: 1250 gives (1250 + 50) / 100 = 13, so
        // "1.3K".
        const qint64 tenths = (value + unit / 20) / (unit / 10);
        return QString("%1.%2%3").arg(tenths / 10).arg(tenths % 10).arg(sign);
    };
    if (value > 999'999) return inUnits(1'000'000, 'M');
    if (value < 1000) return QLocale(QLocale::English).toString(value);
    return inUnits(1000, 'K');
}
