/*
 * Shows the table before opening the first round, once loading is done.
 */
#include "Games/BeDel/BedelLoading.h"

#include "Games/BeDel/BeDelManager.h"

void BedelLoading::onLoaded() {
    BeDelManager::_head->ShowGame();
    BeDelManager::_head->OpenRound();
}
