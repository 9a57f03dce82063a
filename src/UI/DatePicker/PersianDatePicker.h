#pragma once

#include "Core/Records/DateTime.h"
#include "Host/Scene/SceneComponent.h"

#include <QCalendar>
#include <QStringList>

#include <tuple>

//! A date chosen from lists of years, months and days, in the Persian calendar unless told otherwise.
//! DatePicker.qml shows it.
class PersianDatePicker : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(CalendarType calendarType READ CurrentCalendarType WRITE setCurrentCalendarType NOTIFY changed)
    //! How many years the list reaches back.
    Q_PROPERTY(int yearsBack MEMBER yearsBack)
    Q_PROPERTY(bool useLocalizedMonthNames MEMBER useLocalizedMonthNames)
    Q_PROPERTY(bool useLocalizedDigits MEMBER useLocalizedDigits)
    Q_PROPERTY(QStringList years MEMBER years NOTIFY changed)
    Q_PROPERTY(QStringList months MEMBER months NOTIFY changed)
    Q_PROPERTY(QStringList days MEMBER days NOTIFY changed)
    Q_PROPERTY(int yearIndex READ yearIndex NOTIFY changed)
    Q_PROPERTY(int monthIndex READ monthIndex NOTIFY changed)
    Q_PROPERTY(int dayIndex READ dayIndex NOTIFY changed)

public:
    enum CalendarType { Persian = 0, Gregorian = 1, Hijri = 2 };
    Q_ENUM(CalendarType)

    using SceneComponent::SceneComponent;

    CalendarType CurrentCalendarType() const { return calendarType; }
    void setCurrentCalendarType(CalendarType type);

    //! Year, month and day in the calendar in use.
    std::tuple<int, int, int> SelectedDate() const { return {selectedYear, selectedMonth, selectedDay}; }
    //! "1370/01/05"
    QString SelectedDateString() const;
    QString SelectedDateStringLocalized() const { return ConvertToLocalizedNumbers(SelectedDateString()); }
    //! Moves the lists there over the next frames; dates outside them go to their ends.
    void SetDate(const DateTime& date);
    //! The same at once.
    void SetFromGregorianDate(const DateTime& date);
    //! Midnight of the chosen day.
    DateTime ToGregorianDate() const;
    DateTime GetSelectedDateAsGregorian() const { return ToGregorianDate(); }
    //! Whole years from the chosen date until today.
    Q_INVOKABLE int GetAge() const;

    QString ConvertToLocalizedNumbers(const QString& input) const;
    int GetDaysInMonth(int year, int month) const;
    static int GetPersianDaysInMonth(int year, int month);
    static bool IsPersianLeapYear(int year);
    QStringList GetMonthNames() const;

    int yearIndex() const { return endYear - selectedYear; }
    int monthIndex() const { return selectedMonth - 1; }
    int dayIndex() const { return selectedDay - 1; }

public slots:
    // What the user chose
    void chooseYear(int index);
    void chooseMonth(int index);
    void chooseDay(int index);

signals:
    //! The user has changed the date, or one that was set has arrived.
    void OnDateChanged(int year, int month, int day);
    //! A list or its choice.
    void changed();

protected:
    void onCreated() override { initialise(); }

private:
    void initialise();
    void fillDays();
    void selectYear(const QDate& date);
    void selectMonth(const QDate& date);
    void selectDay(const QDate& date);
    host::Routine setOverFrames(QDate date);
    void tellChange();
    QStringList numbers(int from, int to) const;
    QCalendar::YearMonthDay parts(const QDate& date) const { return calendar.partsFromDate(date); }

    CalendarType calendarType = Persian;
    int yearsBack = 100;
    bool useLocalizedMonthNames = true, useLocalizedDigits = true;
    QCalendar calendar;
    int startYear = 0, endYear = 0; // the lists are empty until it has a calendar
    int selectedYear = 0, selectedMonth = 1, selectedDay = 1;
    bool isInitializing = false;
    QStringList years, months, days;
    host::RoutineHandle m_setting;
};

//! Writes the date that its picker tells as a text.
class DatePickerDisplay : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(PersianDatePicker* datePicker READ datePicker WRITE setDatePicker)
    Q_PROPERTY(QString text MEMBER m_text NOTIFY textChanged)

public:
    using QObject::QObject;
    PersianDatePicker* datePicker() const { return m_datePicker; }
    void setDatePicker(PersianDatePicker* picker);

signals:
    void textChanged();

private:
    QPointer<PersianDatePicker> m_datePicker;
    QString m_text;
};
