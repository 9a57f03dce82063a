#pragma once

#include <QString>

namespace Velk::Model {

//! Whether the text is a full web address rather than a relative path or the name of something built in.
inline bool IsHttpUrl(const QString& text) {
    return text.startsWith(QLatin1String("http://"), Qt::CaseInsensitive) ||
           text.startsWith(QLatin1String("https://"), Qt::CaseInsensitive);
}

} // namespace Velk::Model
