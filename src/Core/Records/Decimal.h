#pragma once

#include <QString>
#include <compare>
#include <optional>
#include <string>
#include <string_view>

//! An exact decimal number of up to 28 digits that keeps the digits it was written with: 1.50 stays 1.50.
//! Results that need more digits are rounded, halves to even; one too large for 28 digits throws
//! std::overflow_error.
class Decimal {
public:
    static constexpr int MaxDigits = 28;

    constexpr Decimal() = default;
    constexpr Decimal(qint64 value) : m_digits(value) {}
    //! digits / 10^scale, for example Decimal::scaled(150, 2) for 1.50.
    static Decimal scaled(qint64 digits, int scale);
    //! The nearest decimal with 15 significant digits.
    static Decimal fromDouble(double value);
    //! Reads an optional sign, digits and a decimal point; blanks around the number and commas between its
    //! whole digits are allowed, an exponent is too.
    static std::optional<Decimal> fromText(std::string_view text);

    int scale() const { return m_scale; }
    //! Plain digits with a point, all of the scale shown.
    std::string toText() const;
    //! At most `maxFraction` digits after the point and no zeros at their end.
    std::string toShortText(int maxFraction = 16) const;
    QString toQml() const { return QString::fromStdString(toText()); }
    double toDouble() const;
    //! Rounded to `places` digits after the point, halves to even.
    Decimal rounded(int places = 0) const;
    //! The whole part; limited to the range of qint64.
    qint64 truncated() const;

    Decimal operator-() const;
    friend Decimal operator+(Decimal a, Decimal b);
    friend Decimal operator-(Decimal a, Decimal b) { return a + -b; }
    friend Decimal operator*(Decimal a, Decimal b);
    //! Throws std::domain_error for a zero divisor.
    friend Decimal operator/(Decimal a, Decimal b);
    //! Compares values: 1.5 equals 1.50.
    friend std::strong_ordering operator<=>(Decimal a, Decimal b);
    friend bool operator==(Decimal a, Decimal b) { return (a <=> b) == 0; }

private:
    using Digits = __int128;
    constexpr Decimal(Digits digits, int scale) : m_digits(digits), m_scale(scale) {}
    static Decimal fitted(Digits digits, int scale);

    Digits m_digits = 0;
    int m_scale = 0;
};
