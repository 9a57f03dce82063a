/*
 * Looks the controller up among the host's scenes, null without them; join and leave requests
 * change nothing.
 */
#include "Lobby/Voice/MediaStreamController.h"

MediaStreamController* MediaStreamController::Resolve() {
    auto* scenes = host::Scenes::instance();
    return scenes ? scenes->find<MediaStreamController>(true) : nullptr;
}

void MediaStreamController::RequestJoin(qint64, int) {}
void MediaStreamController::EnsureLeft() {}
