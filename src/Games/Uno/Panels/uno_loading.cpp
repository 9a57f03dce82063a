#include "Games/Uno/Panels/uno_loading.h"

#include "Games/Uno/Cards/uno_factory.h"
#include "Games/Uno/Panels/uno_startturn.h"
#include "Games/Uno/uno_manager.h"
#include "Games/Uno/uno_network.h"

uno_loading::uno_loading(QObject* parent) : GameLoading(parent) {
    maximum = 1;
    stepSize = stepTime = 0.1;
}

void uno_loading::onLoaded() {
    uno_manager& head = *uno_manager::head;
    head.factory->StartWithMore4User();
    if (head.isViewer()) return head.network->GetGameStateFromServer();
    if (head.isOnline()) showChat();
    // The server may have begun without waiting
    if (!head.gamePanel) head.startturn->object()->setActive(true);
}
