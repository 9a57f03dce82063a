#pragma once

#include <QCoro/QCoroTask>

//! Tells the attribution service who is signed in: each user once in a run of the app, and again after a
//! failure.
struct AttributionHandOver {
    static void SyncAttributionForLoggedInUser();
    //! The signed-in user's record gets the id that the token names, where it has none.
    static void EnsureLoggedInUserIdFromToken();
    //! 0 when nobody is signed in.
    static int ResolveLoggedInUserId();

private:
    static QCoro::Task<> SyncAttributionCoreAsync(int userId);
    static inline int attributionSyncedUserId = 0;
};
