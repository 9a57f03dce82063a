#pragma once

#include <QLatin1StringView>

//! Where the markets and the product's own page are on the web. These are settings of the build: a release
//! sets its own.
namespace StoreAddresses {
inline constexpr QLatin1StringView Bazaar("https://bazaar.example");
inline constexpr QLatin1StringView Myket("https://myket.example");
inline constexpr QLatin1StringView Product("https://velk.example");
} // namespace StoreAddresses
