/*
 * Hands out one shared settings object by name, and registers a default-built one when the first
 * search finds none.
 */
#include "UI/Panels/ApplicationSetting.h"

#include "Host/Files/SettingsAssets.h"

std::shared_ptr<ApplicationSetting> ApplicationSetting::Shipped() {
    const QString name = QStringLiteral("ApplicationSetting");
    if (auto known = host::SettingsAssets::find<ApplicationSetting>(name)) return known;
    host::SettingsAssets::add<ApplicationSetting>(name,
                                                  [] { return std::make_shared<ApplicationSetting>(); });
    return host::SettingsAssets::find<ApplicationSetting>(name);
}
