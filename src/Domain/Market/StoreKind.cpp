/*
 * Works out the market of the build from the store symbols defined at compile time: they are
 * gathered in a list, matched against StoreSymbols::All and turned into a StoreKind that is kept
 * after the first call.
 */
#include "Domain/Market/StoreKind.h"

const QStringList StoreKindResolver::CompiledStoreSymbols = {
#ifdef STORE_BAZAAR
    "STORE_BAZAAR",
#endif
#ifdef STORE_MYKET
    "STORE_MYKET",
#endif
#ifdef STORE_GOOGLE_PLAY
    "STORE_GOOGLE_PLAY",
#endif
#ifdef STORE_APP_STORE
    "STORE_APP_STORE",
#endif
#ifdef STORE_STEAM
    "STORE_STEAM",
#endif
#ifdef STORE_PERSONAL
    "STORE_PERSONAL",
#endif
};

StoreKind StoreKindResolver::Current() {
    static const StoreKind CompiledKind = FromDefines(List<QString>(CompiledStoreSymbols));
    return CompiledKind;
}

StoreKind StoreKindResolver::FromDefines(const List<QString>& defines) {
    StoreKind kind = StoreKind::Fake;
    int matches = 0;
    for (const char* symbol : StoreSymbols::All) {
        if (!defines.contains(QString(symbol))) continue;
        ++matches;
        kind = KindForSymbol(symbol);
    }
    // STORE_MYKET together with STORE_STEAM gives two matches and so Fake, not the last one found.
    return matches == 1 ? kind : StoreKind::Fake;
}

StoreKind StoreKindResolver::KindForSymbol(const QString& symbol) {
    // STORE_GOOGLE_PLAY at index 2 gives 3, GooglePlay, so All and the enum must keep the same
    // order.
    for (size_t i = 0; i < StoreSymbols::All.size(); ++i)
        if (symbol == QLatin1String(StoreSymbols::All[i])) return StoreKind(i + 1);
    return StoreKind::Fake;
}

QString StoreKindResolver::SymbolFor(StoreKind kind) {
    // Fake is 0, and 0 - 1 wraps to the largest size_t, which the range check turns into an empty
    // string.
    const auto index = size_t(kind) - 1;
    return index < StoreSymbols::All.size() ? QString(StoreSymbols::All[index]) : QString("");
}
