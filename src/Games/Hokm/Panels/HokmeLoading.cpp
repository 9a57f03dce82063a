#include "Games/Hokm/Panels/HokmeLoading.h"

#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmeNetwork.h"
#include "Games/Hokm/Panels/HokmeTurnPanel.h"

void HokmeLoading::onLoaded() {
    HokmeManager& head = *HokmeManager::_head;
    head.ShowGame();
    if (head.isViewer()) return;
    // The server's news may have come first; in the middle of a round they don't tell everything
    if (!head.network->IsRestart)
        head.turn_panel->object()->setActive(true);
    else if (head.isOnline() && head.network->King < 0)
        head.network->SendReady();
}
