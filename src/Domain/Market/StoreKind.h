#pragma once

#include "Core/Records/List.h"

#include <QString>

#include <array>

//! The app market that a build is made for. `Fake`: none, or more than one.
enum class StoreKind : qint32 {
    Fake = 0,
    Bazaar = 1,
    Myket = 2,
    GooglePlay = 3,
    AppStore = 4,
    Steam = 5,
    Personal = 6
};

//! The build symbols that name a market; see VELK_STORE_SYMBOLS in src/CMakeLists.txt.
struct StoreSymbols {
    static constexpr std::array<const char*, 6> All = {"STORE_BAZAAR",    "STORE_MYKET", "STORE_GOOGLE_PLAY",
                                                       "STORE_APP_STORE", "STORE_STEAM", "STORE_PERSONAL"};
};

//! Tells the market from the symbols of the build.
struct StoreKindResolver {
    static const QStringList CompiledStoreSymbols;

    //! This build's market.
    static StoreKind Current();
    static StoreKind FromDefines(const List<QString>& defines);
    static StoreKind KindForSymbol(const QString& symbol);
    static QString SymbolFor(StoreKind kind);
};
