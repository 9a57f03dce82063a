#pragma once

#include <QString>

#include <algorithm>

namespace records {

//! The longest texts that the server takes from people, in UTF-16 units.
inline constexpr int LongestName = 200, LongestBio = 500;
inline constexpr int LongestLine = 1000; //!< whatever has no other limit
inline constexpr int LongestLetter =
    5000; //!< what is written at length: messages, letters to the support, reports

//! The first `length` UTF-16 units, or one less where the last would be half a character.
inline QString cutText(const QString& text, qsizetype length) {
    length = std::clamp<qsizetype>(length, 0, text.size());
    const bool splits = length > 0 && length < text.size() && text[length - 1].isHighSurrogate() &&
                        text[length].isLowSurrogate();
    return text.left(splits ? length - 1 : length);
}

} // namespace records
