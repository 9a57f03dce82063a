#pragma once

#include "Core/Records/Field.h"

#include <string_view>

//! How much one client may send, hold open and leave behind. All that keeps one from filling the memory and
//! the disk, or from holding up the others, is here.
//!
//! A new feature gets the most important limit by itself: no text in a body that its handlers take is longer
//! than AnyText. One that has to hold more, or should hold less, gets a row in Texts.
namespace platform::limits {

//! What becomes of a text that is too long.
enum class TooLong {
    Refuse, //!< with the whole body
    Cut,
    Leave //!< the handler decides
};

struct TextLimit {
    std::string_view field; //!< the key in the JSON
    qsizetype length;       //!< in UTF-16 units
    TooLong then = TooLong::Refuse;
};

inline constexpr qsizetype AnyText = 1000;
inline constexpr qsizetype EventId = 100, EventName = 200;
inline constexpr TextLimit Texts[] = {
    {"deviceGuid", 100},
    {"userAgent", 200, TooLong::Cut},
    {"name", 200},
    {"EventUuid", EventId, TooLong::Leave}, // one bad event must not keep its batch from being taken
    {"EventString", EventName, TooLong::Cut},
    // What people write at length: messages, letters to the support, reports
    {"body", 5000},
    {"newBody", 5000},
    {"Body", 5000},
    {"Text", 5000},
    {"Subject", 5000},
    {"extraData", 5000},
};

//! So many of something within a time, by one user. No person comes near them.
struct Rate {
    int count;
    double seconds;
};
inline constexpr Rate Messages{60, 20}; //!< sent and edited, in chats and at tables
inline constexpr Rate InviteClaims{10, 24 * 3600};
inline constexpr Rate CodesForStrangers{10, 24 * 3600}; //!< that devices new to an account may ask for

//! Of all chats together; one that fills them loses its own. Long messages count as several.
inline constexpr int KeptMessages = 20000, MessageUnit = 256;

inline constexpr int PictureBytes = 4 << 20, PictureSide = 2048;

// Connections. Together they are fewer than the files that a process may usually have open, 1024: the rest is
// for saving.
inline constexpr size_t HttpConnections = 500;
inline constexpr int WebSockets = 400;        //!< of all kinds
inline constexpr int VoiceWithoutTicket = 50; //!< of these, those who may yet show what lets them in

//! The limit of the texts under this key.
constexpr TextLimit ofField(std::string_view field) {
    for (const TextLimit& limit : Texts)
        if (limit.field == field) return limit;
    return {field, AnyText};
}

//! Cuts what is to be cut, in records and all that they hold. False when the whole has to be refused.
template <class T>
bool enforce(T& value, const TextLimit& limit = {{}, AnyText}) {
    if constexpr (std::is_same_v<T, QString>) {
        if (value.size() <= limit.length || limit.then == TooLong::Leave) return true;
        if (limit.then == TooLong::Refuse) return false;
        // Never half a character
        value.truncate(limit.length - int(value[limit.length - 1].isHighSurrogate()));
        return true;
    } else if constexpr (records::isList<T>) {
        if constexpr (std::is_arithmetic_v<typename T::value_type>) return true;
        return std::all_of(value.begin(), value.end(),
                           [&](auto& element) { return enforce(element, limit); });
    } else if constexpr (
        requires { value.has_value(); } || requires { value.use_count(); }) {
        return !value || enforce(*value, limit);
    } else if constexpr (records::IsRecord<T>) {
        bool fits = true;
        records::forEachField<T>([&]<class Field>(Field) {
            if constexpr (std::is_member_object_pointer_v<decltype(Field::member)>)
                fits = fits && enforce(value.*Field::member, ofField(Field::key));
        });
        return fits;
    } else {
        return true;
    }
}

} // namespace platform::limits
