#pragma once

#include "Host/Frame/Routine.h"

#include <QString>

class QQuickItem;

//! Whether the user sees this page and is free for it: it is shown, nothing that takes touches lies over its
//! middle, and no dialog, banner, loading overlay or tutorial is up, be it coming or going. What belongs to
//! the page itself doesn't cover it.
bool isInSight(const QQuickItem* page);

//! Whether a finger is down. It would finish its tap under whatever came now.
bool isUserTouching();

//! Whether the user is writing, or has left something in a field that is shown.
bool isUserWriting();

//! Starts a page's own tutorial after some seconds, or as soon after that as the page is in sight and
//! `isReady`. To be run by the page, so that it ends when the user leaves.
host::Routine pageTutorial(const QQuickItem* page, QString id, double delay,
                           std::function<bool()> isReady = {});
