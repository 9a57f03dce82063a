/*
 * Does exact arithmetic on a 128-bit integer and a count of fraction digits: 1.50 is held as
 * digits 150 with scale 2. Parsing, sums, products and quotients first work with more digits than
 * a Decimal keeps, then hand the result to fitted(), which rounds it to 28 digits or throws.
 * rounded() and negation build theirs directly, since they never lengthen the digits.
 */
#include "Core/Records/Decimal.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

namespace {

using Digits = __int128;

constexpr Digits power(int exponent) {
    Digits result = 1;
    while (exponent-- > 0)
        result *= 10;
    return result;
}

constexpr Digits Limit = power(Decimal::MaxDigits);

Digits sizeOf(Digits value) { return value < 0 ? -value : value; }

//! value / 10^places to the nearest whole number, halves to even.
Digits dropDigits(Digits value, int places) {
    // 10^39 would overflow 128 bits, and a value that fits them is less than half of it.
    if (places > 38) return 0;
    const Digits unit = power(places);
    const Digits quotient = value / unit;
    const Digits twice = sizeOf(value % unit) * 2;
    // The remainder is compared without its sign and the step goes away from zero: with one place
    // dropped, 25 gives 2, 35 gives 4 and -35 gives -4.
    const bool up = twice > unit || (twice == unit && quotient % 2 != 0);
    return quotient + (up ? (value < 0 ? -1 : 1) : 0);
}

std::string plainText(Digits digits, int scale) {
    std::string text;
    // Digits are collected last first and reversed at the end. Zeros pad the fraction: 5 with
    // scale 2 is built as 50.0 and becomes 0.05.
    for (Digits rest = sizeOf(digits); rest != 0 || int(text.size()) <= scale; rest /= 10) {
        if (scale > 0 && int(text.size()) == scale) break;
        text += char('0' + int(rest % 10));
    }
    Digits whole = sizeOf(digits) / power(scale);
    if (scale > 0) {
        text += '.';
        do {
            text += char('0' + int(whole % 10));
            whole /= 10;
        } while (whole != 0);
    }
    if (digits < 0) text += '-';
    std::reverse(text.begin(), text.end());
    return text;
}

} // namespace

Decimal Decimal::fitted(Digits digits, int scale) {
    // Fraction digits that don't fit are rounded away in one step: rounding twice could end elsewhere
    int excess = std::max(0, scale - MaxDigits);
    // The rounded value is tested, as a carry can add a digit: 28 nines and a 5 round up to 10^28,
    // which needs one more place dropped.
    while (excess < 38 && sizeOf(dropDigits(digits, excess)) >= Limit)
        ++excess;
    // Only fraction digits may go. A negative scale ends here too.
    if (excess > scale) throw std::overflow_error("decimal too large");
    return Decimal(dropDigits(digits, excess), scale - excess);
}

Decimal Decimal::scaled(qint64 digits, int scale) { return fitted(digits, scale); }

Decimal Decimal::fromDouble(double value) {
    char buffer[40];
    const auto end =
        std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::scientific, 14).ptr;
    // Infinity and NaN are written as words, which fromText() refuses, so they throw as well.
    const auto number = fromText(std::string_view(buffer, end - buffer));
    if (!number) throw std::overflow_error("decimal too large");
    Digits digits = number->m_digits;
    int scale = number->m_scale;
    // The text has 14 fraction digits, so 0.5 arrives as 500000000000000 with scale 15 and leaves
    // as 5 with scale 1; zeros of the whole part stay.
    for (; scale > 0 && digits % 10 == 0; --scale)
        digits /= 10;
    return Decimal(digits, scale);
}

std::optional<Decimal> Decimal::fromText(std::string_view text) {
    const auto isBlank = [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); };
    while (!text.empty() && isBlank(text.front()))
        text.remove_prefix(1);
    while (!text.empty() && isBlank(text.back()))
        text.remove_suffix(1);
    const bool negative = text.starts_with('-');
    if (negative || text.starts_with('+')) text.remove_prefix(1);

    int exponent = 0;
    if (const size_t e = text.find_first_of("eE"); e != std::string_view::npos) {
        std::string_view part = text.substr(e + 1);
        if (part.starts_with('+')) part.remove_prefix(1);
        const auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), exponent);
        if (error != std::errc() || end != part.data() + part.size() || std::abs(exponent) > 1000)
            return std::nullopt;
        text = text.substr(0, e);
    }

    // One digit more than kept, so that rounding happens once; further ones only say "more than a half"
    Digits digits = 0;
    int scale = -exponent;
    bool hasDigit = false, inFraction = false, hasRest = false;
    for (const char c : text) {
        if (c == '.' && !inFraction) {
            inFraction = true;
        } else if (c >= '0' && c <= '9') {
            hasDigit = true;
            if (digits < Limit * 10) {
                digits = digits * 10 + (c - '0');
                scale += inFraction;
            } else {
                hasRest = hasRest || c != '0';
                // A whole digit left out makes the number ten times what the digits say; a
                // fraction digit left out doesn't.
                scale -= !inFraction;
            }
        } else if (c != ',' || inFraction || !hasDigit) {
            return std::nullopt;
        }
    }
    if (!hasDigit) return std::nullopt;
    if (hasRest) {
        // The 1 stands for all digits left out: a tail of 50 becomes 501, above the half of 1000,
        // and isn't taken for a tie.
        digits = digits * 10 + 1;
        ++scale;
    }
    // 12e3 starts with scale -3 and becomes 12000 with scale 0. The limit stops the digits before
    // they overflow.
    for (; scale < 0 && digits != 0; ++scale) {
        if (digits >= Limit) return std::nullopt;
        digits *= 10;
    }
    try {
        return fitted(negative ? -digits : digits, std::max(scale, 0));
    } catch (const std::overflow_error&) {
        return std::nullopt;
    }
}

std::string Decimal::toText() const { return plainText(m_digits, m_scale); }

std::string Decimal::toShortText(int maxFraction) const {
    std::string text = rounded(maxFraction).toText();
    if (text.find('.') != std::string::npos) {
        text.erase(text.find_last_not_of('0') + 1);
        if (text.back() == '.') text.pop_back();
    }
    return text == "-0" ? "0" : text;
}

double Decimal::toDouble() const {
    const std::string text = toText();
    double value = 0;
    std::from_chars(text.data(), text.data() + text.size(), value);
    return value;
}

Decimal Decimal::rounded(int places) const {
    // No zeros are added: 1.5 rounded to 3 places stays 1.5.
    if (places >= m_scale) return *this;
    return Decimal(dropDigits(m_digits, m_scale - places), places);
}

qint64 Decimal::truncated() const {
    const Digits whole = m_digits / power(m_scale);
    return qint64(
        std::clamp<Digits>(whole, std::numeric_limits<qint64>::min(), std::numeric_limits<qint64>::max()));
}

Decimal Decimal::operator-() const { return Decimal(-m_digits, m_scale); }

Decimal operator+(Decimal a, Decimal b) {
    if (a.m_scale < b.m_scale) std::swap(a, b);
    // Bring b to the scale of a, as far as the digits allow
    while (b.m_scale < a.m_scale && sizeOf(b.m_digits) < Limit * 10'000'000) {
        b.m_digits *= 10;
        ++b.m_scale;
    }
    // Changes a only where b ran out of room before reaching its scale. Otherwise 1.50 + 2 adds
    // 150 and 200 for 3.50.
    a.m_digits = dropDigits(a.m_digits, a.m_scale - b.m_scale);
    return Decimal::fitted(a.m_digits + b.m_digits, b.m_scale);
}

Decimal operator*(Decimal a, Decimal b) {
    Digits product;
    while (__builtin_mul_overflow(a.m_digits, b.m_digits, &product)) {
        // More than 38 digits: the longer factor gives up its last one
        Decimal& longer = sizeOf(a.m_digits) > sizeOf(b.m_digits) ? a : b;
        longer.m_digits = dropDigits(longer.m_digits, 1);
        --longer.m_scale;
    }
    const int scale = a.m_scale + b.m_scale;
    if (scale < 0) throw std::overflow_error("decimal too large");
    return Decimal::fitted(product, scale);
}

Decimal operator/(Decimal a, Decimal b) {
    if (b.m_digits == 0) throw std::domain_error("division by zero");
    const bool negative = (a.m_digits < 0) != (b.m_digits < 0);
    const Digits divisor = sizeOf(b.m_digits);
    Digits quotient = sizeOf(a.m_digits) / divisor;
    Digits rest = sizeOf(a.m_digits) % divisor;
    int scale = a.m_scale - b.m_scale;
    // Long division, one digit a turn: 1 / 8 goes through 1, 12 and 125 to 0.125. A negative scale
    // must reach 0 even without a rest: 10 / 0.5 starts as 2 with scale -1 and becomes 20.
    while (scale < 0 || (rest != 0 && scale < Decimal::MaxDigits && quotient < Limit)) {
        if (quotient >= Limit) throw std::overflow_error("decimal too large");
        rest *= 10;
        quotient = quotient * 10 + rest / divisor;
        rest %= divisor;
        ++scale;
    }
    if (rest * 2 > divisor || (rest * 2 == divisor && quotient % 2 != 0)) ++quotient;
    return Decimal::fitted(negative ? -quotient : quotient, scale);
}

std::strong_ordering operator<=>(Decimal a, Decimal b) {
    // Bringing whole numbers to scale 28 could overflow, so only the fractions go there. They keep
    // their sign, which tells -0.5 from 0.5 though both whole parts are 0.
    const Digits wholeA = a.m_digits / power(a.m_scale), wholeB = b.m_digits / power(b.m_scale);
    if (wholeA != wholeB) return wholeA < wholeB ? std::strong_ordering::less : std::strong_ordering::greater;
    // Equal whole parts: the fractions fit a common scale
    const Digits a28 = a.m_digits % power(a.m_scale) * power(Decimal::MaxDigits - a.m_scale);
    const Digits b28 = b.m_digits % power(b.m_scale) * power(Decimal::MaxDigits - b.m_scale);
    return a28 == b28  ? std::strong_ordering::equal
           : a28 < b28 ? std::strong_ordering::less
                       : std::strong_ordering::greater;
}
