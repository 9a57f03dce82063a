/*
 * Keeps a chosen year, month and day in one of three calendars, together with the texts of the
 * lists to choose from, and converts from and to Gregorian dates. initialise starts from today;
 * the choose methods take list indexes, while SetDate sets year, month and day in that order.
 * isInitializing holds back OnDateChanged until a date is complete. DatePickerDisplay turns that
 * signal into text.
 */
#include "UI/DatePicker/PersianDatePicker.h"

#include "Core/Records/PersianDate.h"
#include "Host/Frame/DeviceTime.h"
#include "Host/Frame/FrameLoop.h"

#include <algorithm>

static QDate today() { return host::deviceNow().toLocal().date(); }

void PersianDatePicker::setCurrentCalendarType(CalendarType type) {
    calendarType = type;
    // Before creation just the type is stored; afterwards the lists are rebuilt and the selection
    // returns to today.
    if (isCreated()) initialise();
}

void PersianDatePicker::initialise() {
    isInitializing = true;
    // A date still being set over several frames would otherwise go on in the new calendar.
    m_setting.stop();
    // Indexed by calendarType, so the order must match the values of that enum.
    constexpr QCalendar::System systems[] = {QCalendar::System::Jalali, QCalendar::System::Gregorian,
                                             QCalendar::System::IslamicCivil};
    calendar = QCalendar(systems[calendarType]);
    const auto now = parts(today());
    endYear = selectedYear = now.year;
    startYear = endYear - yearsBack;
    selectedMonth = now.month;
    selectedDay = now.day;
    years = numbers(startYear, endYear);
    // The newest year comes first: chooseYear relies on index 0 being endYear.
    std::reverse(years.begin(), years.end());
    months = useLocalizedMonthNames ? GetMonthNames() : numbers(1, 12);
    fillDays();
    isInitializing = false;
}

QStringList PersianDatePicker::numbers(int from, int to) const {
    QStringList texts;
    for (int number = from; number <= to; ++number)
        texts << ConvertToLocalizedNumbers(QString::number(number));
    return texts;
}

void PersianDatePicker::fillDays() {
    const int count = GetDaysInMonth(selectedYear, selectedMonth);
    days = numbers(1, count);
    // Day 31 becomes 30 in a month of 30 days, and stays 30 when a longer month follows.
    selectedDay = std::min(selectedDay, count);
    emit changed();
}

void PersianDatePicker::tellChange() {
    if (!isInitializing) emit OnDateChanged(selectedYear, selectedMonth, selectedDay);
}

void PersianDatePicker::chooseYear(int index) {
    // Choosing the current index again emits nothing. With endYear 1403, index 3 means 1400.
    if (index == yearIndex() || index < 0 || index >= years.size()) return;
    selectedYear = endYear - index;
    fillDays();
    tellChange();
}

void PersianDatePicker::chooseMonth(int index) {
    if (index == monthIndex() || index < 0 || index >= months.size()) return;
    selectedMonth = index + 1;
    fillDays();
    tellChange();
}

void PersianDatePicker::chooseDay(int index) {
    if (index == dayIndex() || index < 0 || index >= days.size()) return;
    selectedDay = index + 1;
    emit changed();
    tellChange();
}

void PersianDatePicker::selectYear(const QDate& date) {
    // A date outside the list gets the nearest year in it.
    selectedYear = std::clamp(parts(date).year, startYear, endYear);
    emit changed();
}

void PersianDatePicker::selectMonth(const QDate& date) {
    selectedMonth = std::clamp(parts(date).month, 1, 12);
    emit changed();
}

void PersianDatePicker::selectDay(const QDate& date) {
    // Comes after year and month, because fillDays cuts the day to the length of the month chosen
    // by then.
    selectedDay = std::max(1, parts(date).day);
    fillDays();
    isInitializing = false;
    tellChange();
}

void PersianDatePicker::SetDate(const DateTime& date) {
    // endYear is 0 until initialise has run.
    if (endYear == 0) initialise();
    // Stopped first, so that two dates never mix their parts.
    m_setting.stop();
    m_setting = startRoutine(setOverFrames(date.date()));
    if (!m_setting.isRunning()) SetFromGregorianDate(date); // nobody sees the lists move
}

// Spreads the parts over frames. Until selectDay clears the flag, choices made in between don't
// emit OnDateChanged.
host::Routine PersianDatePicker::setOverFrames(QDate date) {
    co_await host::endOfFrame();
    isInitializing = true;
    selectYear(date);
    co_await host::nextFrame();
    selectMonth(date);
    co_await host::nextFrame();
    selectDay(date);
}

void PersianDatePicker::SetFromGregorianDate(const DateTime& date) {
    if (endYear == 0) initialise();
    isInitializing = true;
    selectYear(date.date());
    selectMonth(date.date());
    selectDay(date.date());
}

DateTime PersianDatePicker::ToGregorianDate() const {
    // Needs a day that exists in the month, which fillDays sees to.
    const QDate date = calendar.dateFromParts(selectedYear, selectedMonth, selectedDay);
    return DateTime(date.year(), date.month(), date.day());
}

int PersianDatePicker::GetAge() const {
    const auto now = parts(today());
    // Compares months first, then days: with today 1403/09/20, a choice of 1380/10/05 gives 23 - 1
    // = 22. On the birthday itself the year already counts.
    const bool isBeforeBirthday = std::pair(now.month, now.day) < std::pair(selectedMonth, selectedDay);
    return now.year - selectedYear - (isBeforeBirthday ? 1 : 0);
}

QString PersianDatePicker::SelectedDateString() const {
    return QString::asprintf("%04d/%02d/%02d", selectedYear, selectedMonth, selectedDay);
}

QString PersianDatePicker::ConvertToLocalizedNumbers(const QString& input) const {
    if (!useLocalizedDigits || calendarType == Gregorian) return input;
    const char16_t zero = calendarType == Persian ? u'\u06F0' : u'\u0660';
    QString result = input;
    // Both digit sets run in order from their zero, so an offset is enough; other characters stay
    // as they are.
    for (QChar& letter : result)
        if (letter >= u'0' && letter <= u'9') letter = QChar(char16_t(zero + (letter.unicode() - u'0')));
    return result;
}

// QCalendar takes the month before the year.
int PersianDatePicker::GetDaysInMonth(int year, int month) const { return calendar.daysInMonth(month, year); }

// The calendar's own lengths: a rule of thumb for leap years would miss some people's birthdays
int PersianDatePicker::GetPersianDaysInMonth(int year, int month) {
    return persian::calendar().daysInMonth(month, year);
}

bool PersianDatePicker::IsPersianLeapYear(int year) { return persian::calendar().isLeapYear(year); }

QStringList PersianDatePicker::GetMonthNames() const {
    switch (calendarType) {
    case Gregorian:
        return {"January", "February", "March",     "April",   "May",      "June",
                "July",    "August",   "September", "October", "November", "December"};
    case Hijri:
        return {"محرم",
                "صفر",
                "ربیع\u200Cالاول",
                "ربیع\u200Cالثانی",
                "جمادی\u200Cالاول",
                "جمادی\u200Cالثانی",
                "رجب",
                "شعبان",
                "رمضان",
                "شوال",
                "ذی\u200Cالقعده",
                "ذی\u200Cالحجه"};
    // Leaves the switch for the names below, so each path returns a list.
    case Persian:
        break;
    }
    return {"فروردین", "اردیبهشت", "خرداد", "تیر", "مرداد", "شهریور",
            "مهر",     "آبان",     "آذر",   "دی",  "بهمن",  "اسفند"};
}

void DatePickerDisplay::setDatePicker(PersianDatePicker* picker) {
    // Without this, the former picker would go on changing the text.
    if (m_datePicker) disconnect(m_datePicker, nullptr, this, nullptr);
    m_datePicker = picker;
    if (!picker) return;
    // The text follows the next OnDateChanged; setting the picker alone leaves it as it was.
    connect(picker, &PersianDatePicker::OnDateChanged, this, [this](int year, int month, int day) {
        m_text = QString::asprintf("%d/%02d/%02d", year, month, day);
        emit textChanged();
    });
}
