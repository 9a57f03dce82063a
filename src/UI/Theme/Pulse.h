#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

//! Swells and ebbs for as long as it runs. It does so in ten steps a second at the most, since whatever
//! follows it is drawn anew at each of them, and lets the frame loop rest between them.
class Pulse : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool running READ isRunning WRITE setRunning NOTIFY runningChanged)
    //! In milliseconds.
    Q_PROPERTY(int period MEMBER m_period)
    //! From 0 up to 1 and back; 0 at rest.
    Q_PROPERTY(double amount READ amount NOTIFY amountChanged)

public:
    explicit Pulse(QObject* parent = nullptr);

    bool isRunning() const { return m_isRunning; }
    void setRunning(bool running);
    double amount() const { return m_amount; }

signals:
    void runningChanged();
    void amountChanged();

private:
    void onFrame();
    void show(double amount);

    bool m_isRunning = true;
    int m_period;
    double m_elapsed = 0, m_amount = 0;
};
