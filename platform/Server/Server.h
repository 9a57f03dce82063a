#pragma once

#include "platform/Server/OpenSockets.h"
#include "platform/Server/Router.h"
#include "platform/Server/ServerClock.h"
#include "platform/Server/Settings.h"
#include "platform/Server/Store.h"

#include <QRandomGenerator>

namespace platform {

//! For dice, cards, prizes and what must not be guessed. Nobody can foresee it, unless VELK_PLATFORM_SEED
//! names a number, as it does in tests.
QRandomGenerator newRandom();

//! What every feature works with. A feature is a class whose constructor takes it, and the features it builds
//! on, registers its routes and keeps its state; World.h lists them all. Everything runs on one thread.
struct Server {
    explicit Server(const Settings& settings) : settings(settings), store(settings.dataFolder) {}

    Settings settings;
    ServerClock clock;
    Router routes;
    QRandomGenerator random = newRandom();
    Store store;
    OpenSockets webSockets;
};

} // namespace platform
