#pragma once

#include <QObject>
#include <QQuickItem>

//! Explains why a disabled control does nothing. Write it inside the control:
//!     Button { enabled: false; DisabledButtonClick { disabledMessage: "..." } }
class DisabledButtonClick : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString disabledMessage MEMBER disabledMessage)

public:
    explicit DisabledButtonClick(QObject* parent = nullptr);
    QString disabledMessage = "این دکمه غیرفعال است!";

signals:
    void disabledClick();

private:
    void onFrame();
    //! Whether a touch at this point would reach the control, were it enabled.
    bool isHit(QPointF point) const;

    bool m_pressed = false;
    double m_enabledAt = -10; //!< the last time that the control was enabled, in monotonic seconds
};
