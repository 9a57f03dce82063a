/*
 * Gives three lists of twelve month labels: plain numbers, Persian solar months and English
 * Gregorian ones. Entry 0 is month 1, so March is entry 2, and a list needs one leading option
 * before its index equals the month.
 */
#pragma once

#include <QStringList>

//! Names of the months, for lists.
struct Calender {
    static inline const QStringList mounth{"1", "2", "3", "4", "5", "6", "7", "8", "9", "10", "11", "12"};
    static inline const QStringList mounthNamePersian{"فروردین", "اردیبهشت", "خرداد", "تیر",
                                                      "مرداد",   "شهریور",   "مهر",   "آبان",
                                                      "آذر",     "دی",       "بهمن",  "اسفند"};
    static inline const QStringList MounthNameEnglish{"January",   "February", "March",    "April",
                                                      "May",       "June",     "July",     "August",
                                                      "September", "October",  "November", "December"};
};
