#include "Domain/Attribution/AttributionConfig.h"
#include "Host/Files/SettingsAssets.h"

//! The settings that the app ships with. In a release the panel's own token takes the sample's place, and
//! "production" that of "sandbox".
static std::shared_ptr<AttributionConfig> shippedConfig() {
    const auto config = AttributionConfig::CreateRuntimeDefault();
    config->autoInitializeOnStartup = true;
    config->primaryProviderName = "adtrace";
    config->providers = {
        {.providerName = "adtrace",
         .priority = 10,
         .requiredConsent = ConsentPurpose::Attribution,
         .eventMappings = {{"purchase_completed", "velkbuy1"},
                           {"registration_completed", "velkreg1"},
                           {"tutorial_completed", "velktut1"},
                           {"first_match_completed", "velkmat1"},
                           {"test_event", "velktest"}},
         .settings = {{"adtraceAppToken", "velksample01"}, {"adtraceEnvironment", "sandbox"}}},
        {.providerName = "gameanalytics", .requiredConsent = ConsentPurpose::Analytics}};
    return config;
}

void registerShippedAttributionConfig() {
    host::SettingsAssets::add<AttributionConfig>(AttributionConfig::AssetName, shippedConfig);
}
