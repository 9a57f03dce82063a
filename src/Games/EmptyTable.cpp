/*
 * Leaves the table by unloading the last scene, on the back key or when QML calls leave.
 */
#include "Games/EmptyTable.h"

#include "Core/App/VelkManager.h"
#include "Host/Input/Input.h"

void EmptyTable::leave() { VelkManager::Instance()->SceneManage->UnloadLastScene(); }

void EmptyTable::onFrame() {
    if (const auto* input = host::Input::instance(); input && input->wentDown(host::Input::BackKey)) leave();
}
