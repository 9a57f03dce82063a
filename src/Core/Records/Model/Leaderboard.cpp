/*
 * Answers what a ranking display asks of a LeaderboardBundle: which scopes to list, which board to
 * show, and who holds a place. Selection runs from bundle to scope to board and hands out pointers
 * into the bundle, which must therefore outlive them and keep its Games unchanged.
 */
#include "Core/Records/Model/Leaderboard.h"

#include <algorithm>

namespace Velk::Model::Leaderboard {

LeaderboardMovement LeaderboardPlaceChange::Movement(std::optional<int> placeChange) {
    if (!placeChange) return LeaderboardMovement::Hidden;
    if (*placeChange == 0) return LeaderboardMovement::Neutral;
    return *placeChange > 0 ? LeaderboardMovement::Up : LeaderboardMovement::Down;
}

// Copies the profiles, so the result does not depend on the bundle afterwards; of two with the
// same id the later one stays.
QHash<int, LeaderboardProfile> LeaderboardProfiles::Index(const LeaderboardBundle* bundle) {
    QHash<int, LeaderboardProfile> result;
    if (bundle)
        for (const LeaderboardProfile& user : bundle->Users)
            if (user.UserId) result.insert(user.UserId, user); // else it was null
    return result;
}

QString LeaderboardProfiles::DisplayName(const LeaderboardProfile* profile) {
    if (!profile) return {};
    // Trimming serves only the test: a padded name is returned with its blanks.
    if (!profile->Name.trimmed().isEmpty()) return profile->Name;
    return profile->Username.trimmed().isEmpty() ? QString() : profile->Username;
}

static const LeaderboardScope* globalScope(const LeaderboardBundle* bundle) {
    return bundle && bundle->Global ? &*bundle->Global : nullptr;
}

bool LeaderboardSelection::IsUsable(const LeaderboardBundle* bundle) {
    const LeaderboardScope* global = globalScope(bundle);
    return global && global->Season && global->Level;
}

QList<const LeaderboardScope*> LeaderboardSelection::OrderedScopes(const LeaderboardBundle* bundle) {
    QList<const LeaderboardScope*> result;
    if (!bundle) return result;
    for (const LeaderboardScope& scope : bundle->Games)
        if (scope.GameId) result.append(&scope); // else it was null
    // Stable, so scopes of equal DisplayOrder keep the order they have in the bundle.
    std::stable_sort(result.begin(), result.end(), [](const LeaderboardScope* a, const LeaderboardScope* b) {
        return a->DisplayOrder < b->DisplayOrder;
    });
    // Added after sorting, so the global scope comes first whatever its DisplayOrder.
    if (const LeaderboardScope* global = globalScope(bundle)) result.prepend(global);
    return result;
}

const LeaderboardScope* LeaderboardSelection::SelectScope(const LeaderboardBundle* bundle,
                                                          std::optional<int> gameId) {
    if (bundle && gameId)
        for (const LeaderboardScope& scope : bundle->Games)
            if (scope.GameId == gameId) return &scope;
    return globalScope(bundle);
}

const LeaderboardBoard* LeaderboardSelection::SelectBoard(const LeaderboardBundle* bundle,
                                                          std::optional<int> gameId, bool showLevel) {
    const LeaderboardScope* scope = SelectScope(bundle, gameId);
    if (!scope) return nullptr;
    // Must remain a reference: a copy would die on return and leave the caller a dangling pointer.
    const std::optional<LeaderboardBoard>& board = showLevel ? scope->Level : scope->Season;
    // There is no fallback to the global board when the chosen scope lacks this one.
    return board ? &*board : nullptr;
}

} // namespace Velk::Model::Leaderboard
