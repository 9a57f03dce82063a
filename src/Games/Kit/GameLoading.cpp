#include "Games/Kit/GameLoading.h"

#include "Core/App/VelkManager.h"
#include "Games/Kit/GameTable.h"
#include "Games/Kit/Table.h"
#include "Host/Tasks/Detach.h"
#include "Storage/FileManager.h"
#include "Storage/FileManagerController.h"

void GameLoading::onStarted() {
    host::detach(GetGameIcon(), "icon of the game");
    startRoutine(load());
}

QCoro::Task<> GameLoading::GetGameIcon() {
    const auto game = Table::game();
    const VelkManager* root = VelkManager::Instance();
    if (!game || game->Icon.isEmpty() || !root->fileManagerController) co_return;
    const QPointer<GameLoading> self(this);
    const QString path = game->Icon;
    const std::shared_ptr<FileManager> files = root->fileManagerController->fileManager;
    const QImage picture = co_await files->images.Load(path);
    const auto file = files->images.PathFor(path);
    if (self && !picture.isNull() && file) set(m_icon, *file);
}

host::Routine GameLoading::load() {
    Table::logEvent(":Loading:Start");
    while (m_value < maximum) {
        set(m_value, m_value + stepSize);
        co_await host::seconds(stepTime);
    }
    if (!isReady()) co_await host::until([this] { return isReady(); });
    const GameTable& table = *object()->componentInParents<GameTable>(true);
    set(m_chatShown, table.isOnline() && !table.isViewer());
    if (endsFirst) Table::logEvent(":Loading:End");
    onLoaded();
    if (!endsFirst) Table::logEvent(":Loading:End");
    object()->setActive(false);
}
