/*
 * Gives the current time as a replaceable device clock plus a replaceable lead, and converts
 * between bit sets and lists, digits, typed addresses and version texts. The two clock functions
 * are the state that the file keeps; the conversions depend on their arguments alone. The checks
 * of typed text return a null string on failure, so that one result carries both verdict and
 * value.
 */
#include "Core/Records/Utility.h"

#include <QCoreApplication>
#include <QRandomGenerator>
#include <QRegularExpression>

#include <cmath>

namespace {
std::function<DateTime()> deviceClock = &DateTime::utcNow;
std::function<TimeSpan()> serverLead = [] { return TimeSpan(); };
} // namespace

void Utility::SetClock(std::function<DateTime()> deviceUtcNow, std::function<TimeSpan()> lead) {
    // Calling an empty std::function throws, so a missing source is replaced here and GetUtcNow()
    // needs no check.
    deviceClock = deviceUtcNow ? std::move(deviceUtcNow) : DateTime::utcNow;
    serverLead = lead ? std::move(lead) : [] { return TimeSpan(); };
}

DateTime Utility::GetUtcNow() { return deviceClock() + serverLead(); }

DateTime Utility::InTehran(const DateTime& time) {
    // Only a local time is converted first; any other kind is taken as UTC. 20:45 UTC becomes
    // 00:15 of the next day.
    return (time.kind() == DateTime::Kind::Local ? time.toUtc() : time).addSeconds(3.5 * 3600);
}

List<int> Utility::BreakBinaryCode(std::optional<int> value) {
    if (!value) return {};
    QList<int> values;
    // The set 13 is 8 + 4 + 1 and gives 0, 2, 3. A zero or negative set gives an empty list.
    for (int bit = 0; bit < 30 && *value > 0; ++bit)
        if (*value & (1 << bit)) values.append(bit);
    return values;
}

QList<float> Utility::CreateBinaryCode(int count) {
    QList<float> powers;
    for (int bit = 0; bit < count; ++bit)
        powers.append(std::ldexp(1.f, bit));
    return powers;
}

int Utility::MaxValueFromBinaryList(std::optional<int> value) {
    const List<int> values = BreakBinaryCode(value);
    return values.isEmpty() ? 0 : values.last();
}

int Utility::MinValueFromBinaryList(std::optional<int> value) {
    const List<int> values = BreakBinaryCode(value);
    return values.isEmpty() ? 0 : values.first();
}

int Utility::RandomNumber(int min, int max) {
    // Computed in 64 bits, as the distance between two ints may not fit in an int.
    return max <= min ? min : int(QRandomGenerator::global()->bounded(qint64(min), qint64(max)));
}

QString Utility::GetFolderPathFromPath(const QString& path) {
    return path.left(qMax(0, path.lastIndexOf(u'/')));
}

QString Utility::ChangeNumberFormatToEnglish(const QString& input) {
    QString result = input;
    for (QChar& c : result) {
        if (c >= u'\u06F0' && c <= u'\u06F9') c = QChar(c.unicode() - u'\u06F0' + u'0'); // Persian
        if (c >= u'\u0660' && c <= u'\u0669') c = QChar(c.unicode() - u'\u0660' + u'0'); // Arabic
    }
    return result;
}

QString Utility::IsValidPhone(const QString& phone) {
    static const QRegularExpression pattern(QStringLiteral("\\A0?(9[0-9]{9})\\z"));
    const auto match = pattern.match(ChangeNumberFormatToEnglish(phone));
    // The group leaves out the optional 0, so both accepted forms end up the same.
    return match.hasMatch() ? u'0' + match.captured(1) : QString();
}

QString Utility::IsValidEmail(const QString& email) {
    static const QRegularExpression pattern(
        QStringLiteral("\\A[a-zA-Z0-9._%+-]+@[a-zA-Z0-9.-]+\\.[a-zA-Z]{2,}\\z"));
    return pattern.match(email).hasMatch() ? email : QString();
}

int Utility::BundleVersionOf(const QString& version) {
    static const QRegularExpression pattern(QStringLiteral("\\A(\\d{1,3})\\.(\\d{1,4})\\.(\\d{1,4})\\z"));
    const auto match = pattern.match(version);
    if (!match.hasMatch()) return -1;
    // Version 2.13.5 gives 2000000 + 130000 + 5 = 2130005.
    return match.captured(1).toInt() * 1000000 + match.captured(2).toInt() * 10000 +
           match.captured(3).toInt();
}

int Utility::GetBundleVersion() { return BundleVersionOf(QCoreApplication::applicationVersion()); }
