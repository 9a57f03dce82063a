#pragma once

#include "Host/Scene/SceneComponent.h"

//! A birth date from three wheels of numbers, in the Persian calendar. It writes the signed-in user's record
//! at once.
class UserProfileEditAllBirthData : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int minimumYear MEMBER Minimom_Year)
    Q_PROPERTY(int maximumYear MEMBER Maximom_Year)
    Q_PROPERTY(QList<int> years MEMBER Year_rtc NOTIFY changed)
    Q_PROPERTY(QList<int> months MEMBER Month_rtc NOTIFY changed)
    Q_PROPERTY(QList<int> days MEMBER Day_rtc NOTIFY changed)
    // Places in these lists
    Q_PROPERTY(int year MEMBER yeartemp NOTIFY changed)
    Q_PROPERTY(int month MEMBER monthtemp NOTIFY changed)
    Q_PROPERTY(int day MEMBER daytemp NOTIFY changed)

public:
    using SceneComponent::SceneComponent;

    void FillDateTimes();
    // Where a list has been scrolled to, by its right offset
    Q_INVOKABLE void FindSelectedTime(double offset) { choose(offset, 9900, Year_rtc, yeartemp); }
    Q_INVOKABLE void FindSelectedTimeMonth(double offset) { choose(offset, 1100, Month_rtc, monthtemp); }
    Q_INVOKABLE void FindSelectedTimeDay(double offset) { choose(offset, 3000, Day_rtc, daytemp); }
    Q_INVOKABLE void Done();

    int Minimom_Year = 1310, Maximom_Year = 1409;
    int Minimom_Month = 1, Maximom_Month = 12, Minimom_Day = 1, Maximom_Day = 31;

signals:
    void changed();

protected:
    void onStarted() override { FillDateTimes(); }

private:
    void choose(double offset, int length, const QList<int>& list, int& place);

    QList<int> Year_rtc, Month_rtc, Day_rtc;
    int yeartemp = 70, monthtemp = 0, daytemp = 0;
};
