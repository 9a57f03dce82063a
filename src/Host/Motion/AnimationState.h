#pragma once

#include "Host/Motion/Tween.h"

#include <QEasingCurve>
#include <QObject>
#include <QQmlListProperty>
#include <QVariant>
#include <QtQml/qqmlregistration.h>

namespace host {

//! One change within a state: a property runs to a value.
class TweenStep : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QObject* target MEMBER target)
    Q_PROPERTY(QString property MEMBER property)
    //! Set when the step begins; without it the step starts from the present value.
    Q_PROPERTY(QVariant from MEMBER from)
    Q_PROPERTY(QVariant to MEMBER to)
    Q_PROPERTY(double duration MEMBER duration)
    Q_PROPERTY(double delay MEMBER delay)
    Q_PROPERTY(QEasingCurve easing MEMBER easing)
    //! Begins with the step before instead of after it.
    Q_PROPERTY(bool together MEMBER together)

public:
    using QObject::QObject;
    void addTo(Sequence& sequence) const;

    QPointer<QObject> target;
    QString property;
    QVariant from, to;
    double duration = 0, delay = 0;
    QEasingCurve easing = QEasingCurve::OutQuad;
    bool together = false;
};

//! A state of an animation player: steps written in QML.
class AnimationState : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_CLASSINFO("DefaultProperty", "steps")
    Q_PROPERTY(QQmlListProperty<host::TweenStep> steps READ stepList)
    Q_PROPERTY(QString name MEMBER name)
    //! The state that follows this one's end.
    Q_PROPERTY(QString next MEMBER next)
    //! Entered by the trigger of this name or, with `equals`, when the parameter takes that value.
    Q_PROPERTY(QString when MEMBER when)
    Q_PROPERTY(QVariant equals MEMBER equals)
    //! -1 never ends.
    Q_PROPERTY(int rounds MEMBER rounds)
    Q_PROPERTY(bool pingPong MEMBER pingPong)

public:
    using QObject::QObject;

    QString name, next, when;
    QVariant equals;
    int rounds = 1;
    bool pingPong = false;

    void fill(Sequence& sequence) const;

private:
    QQmlListProperty<TweenStep> stepList() { return {this, &m_steps}; }
    QList<TweenStep*> m_steps;
};

} // namespace host
