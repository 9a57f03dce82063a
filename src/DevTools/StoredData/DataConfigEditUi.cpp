#include "DevTools/StoredData/DataConfigEditUi.h"

#include "Core/App/VelkManager.h"
#include "Host/Files/AppFolders.h"
#include "Host/Files/SettingsAssets.h"
#include "Host/Scene/Scenes.h"
#include "Host/Tasks/MainThread.h"
#include "Logging/VelkInGameConsole.h"
#include "Logging/VelkLog.h"
#include "Logging/VelkLogSystem.h"
#include "Network/NetworkConfig/NetworkConfigAsset.h"

#include <QFile>

#include <filesystem>

void DataConfigEditUi::ClearUserDataButtonClick() {
    QFile::remove(host::persistentFolder() + "/UserData.velk");
}

void DataConfigEditUi::clearUserLoginDataButtonClick() {
    QFile::remove(host::persistentFolder() + "/Token.velk");
}

void DataConfigEditUi::ClearAllDataButtonClick() {
    // Links go, what they lead to stays
    std::error_code error;
    // Other threads go on writing, and a file that they replace meanwhile ends the deletion early
    for (int tries = 0; tries < 5; ++tries) {
        std::filesystem::remove_all(host::persistentFolder().toStdString(), error);
        if (!error) return;
    }
    VelkLog::Error("[DataConfigEditUi] " + QString::fromStdString(error.message()));
}

//! What usually outlives its scene goes too: a second app root would not start beside the first.
static void forgetAppWide(host::Scenes& scenes) {
    for (int i = 0; i < scenes.count(); ++i)
        scenes.rootAt(i)->visit([](const host::SceneObject* object) {
            const_cast<host::SceneObject*>(object)->survivesSceneLoads = false;
        });
    const auto kept = scenes.persistentRoot()->childObjects();
    for (host::SceneObject* object : kept)
        if (!object->component<VelkLogSystem>()) object->remove();
}

void VelkConfigPanel::VelkStartButtonClick() {
    // Not within the click: this panel goes with its scene
    host::MainThread::post([] {
        auto* scenes = host::Scenes::instance();
        if (!scenes) return;
        // The server that was chosen lasts as long as the process
        if (const VelkManager* root = VelkManager::Instance())
            host::SettingsAssets::add<NetworkConfigAsset>(NetworkConfigAsset::AssetName,
                                                          [chosen = root->networkConfig] { return chosen; });
        const auto handedOver =
            qScopeGuard([] { host::SettingsAssets::remove(NetworkConfigAsset::AssetName); });
        forgetAppWide(*scenes);
        if (!scenes->load(scenes->names().first(), host::LoadMode::Single)) return;
        if (auto* console = scenes->find<VelkInGameConsole>(true)) console->showOnStartup = true;
    });
}
