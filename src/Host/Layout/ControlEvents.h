#pragma once

#include <QPointer>
#include <QQuickItem>
#include <QVariant>

namespace host {

//! What a control tells the logic, the same for every kind: buttons, switches, sliders, drop-downs, fields.
//! Attached: `ControlEvents.onChanged: (value) => ...`, in C++ `ControlEvents::of(control)`.
//!
//! The control's value is its `value`, `currentIndex` or `checked`, or the text of the field in it. A slider
//! keeps its value in its range and a button group makes switches exclusive: Qt Quick does both.
//! Listeners go with QObject::disconnect; Qt::UniqueConnection keeps one per object and method.
class ControlEvents : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("attached to controls")
    QML_ATTACHED(ControlEvents)

public:
    explicit ControlEvents(QQuickItem* control);
    static ControlEvents* of(QQuickItem* control);
    static ControlEvents* qmlAttachedProperties(QObject* object);

    Q_INVOKABLE QVariant value() const;
    //! Tells it when that is a change. A text keeps the caret where it is.
    Q_INVOKABLE void setValue(const QVariant& value);
    Q_INVOKABLE void setSilently(const QVariant& value);

    //! The text input in a field, or null. It takes focus and caret: `forceActiveFocus()`, `cursorPosition`.
    QQuickItem* textInput() const { return m_text; }

signals:
    //! Apart from changes: a click on a switch tells both.
    void clicked();
    //! Every real change, by touch or by code, but not what the control starts with. A listener may rewrite
    //! the value, which tells of a change again.
    void changed(const QVariant& value);
    //! Return in a field of one line.
    void submitted();
    //! Return, or the focus went elsewhere.
    void editEnded();
    void focusLost();

private slots:
    void onValueSignal();

private:
    QQuickItem* const m_control;
    QPointer<QQuickItem> m_text;
    QPointer<QQuickItem> m_source; // what has the value
    QByteArray m_property;
    QVariant m_last;
    bool m_silent = false;
};

} // namespace host
