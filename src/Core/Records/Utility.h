#pragma once

#include "Core/Records/DateTime.h"
#include "Core/Records/List.h"

#include <QString>
#include <functional>
#include <optional>

//! Small helpers that every part of the app uses. Those for pictures are in Core/Pictures.h.
namespace Utility {

//! Gives GetUtcNow() its sources: the device's UTC time and the server's lead over it. Set once by the app
//! root; without them, or when they are empty, the clock is the device's own.
void SetClock(std::function<DateTime()> deviceUtcNow, std::function<TimeSpan()> serverLead);
//! The server's current time, by which all turn clocks go.
DateTime GetUtcNow();
//! A moment as clocks in Iran show it, which have had no summer time since 2022.
DateTime InTehran(const DateTime& time);

//! The values that a bit set allows (bit n for the value n, up to 29), ascending. Null for an absent set.
List<int> BreakBinaryCode(std::optional<int> value);
//! What the first `count` bits of such a set are worth: 1, 2, 4, ...
QList<float> CreateBinaryCode(int count);
//! The largest and the smallest value that a bit set allows; 0 when there is none.
int MaxValueFromBinaryList(std::optional<int> value);
int MinValueFromBinaryList(std::optional<int> value);

//! A uniform random integer from `min` up to but excluding `max`; `min` when there is none.
int RandomNumber(int min = 0, int max = 1);

//! Everything before the last separator; empty without one.
QString GetFolderPathFromPath(const QString& path);

//! The text with Persian and Arabic digits replaced by 0-9. For everything typed that is read as a number:
//! telephone numbers, one-time codes.
QString ChangeNumberFormatToEnglish(const QString& input);
//! An Iranian mobile number in the form 09xxxxxxxxx, from that form or the one without the 0; null otherwise.
QString IsValidPhone(const QString& phone);
//! The address itself when it looks like one, null otherwise.
QString IsValidEmail(const QString& email);

//! The version "a.b.c" as a * 1000000 + b * 10000 + c; -1 for any other text.
int BundleVersionOf(const QString& version);
//! The app's own version as such a number.
int GetBundleVersion();

} // namespace Utility
