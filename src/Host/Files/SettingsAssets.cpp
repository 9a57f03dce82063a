#include "Host/Files/SettingsAssets.h"

#include <QHash>

#include <mutex>

namespace host {
namespace {

struct Asset {
    std::function<std::any()> load;
    std::any instance;
};

struct Assets {
    // Loading one asset may ask for another
    std::recursive_mutex mutex;
    QHash<QString, std::shared_ptr<Asset>> byName;
};

Assets& assets() {
    static auto* assets = new Assets; // never destroyed: logging asks for its settings until the end
    return *assets;
}

} // namespace

void SettingsAssets::addAny(const QString& name, std::function<std::any()> load) {
    const std::lock_guard lock(assets().mutex);
    assets().byName.insert(name, std::make_shared<Asset>(Asset{std::move(load), {}}));
}

std::any SettingsAssets::findAny(const QString& name) {
    const std::lock_guard lock(assets().mutex);
    const std::shared_ptr<Asset> asset = assets().byName.value(name);
    if (!asset) return {};
    if (!asset->instance.has_value()) asset->instance = asset->load();
    return asset->instance;
}

void SettingsAssets::remove(const QString& name) {
    const std::lock_guard lock(assets().mutex);
    assets().byName.remove(name);
}

} // namespace host
