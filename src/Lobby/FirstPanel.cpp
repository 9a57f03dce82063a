#include "Lobby/FirstPanel.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"

void FirstPanel::openTable() {
    host::detach(VelkManager::Instance()->SceneManage->loadSceneAsync("Empty Game"), "open table");
}
