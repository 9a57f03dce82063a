#include "Domain/Attribution/ConsentSettings.h"

#include "Host/Preferences/Preferences.h"

static constexpr QLatin1StringView GrantedValue("granted"), DeniedValue("denied");

void VelkAttributionConsentGate::SetDecision(bool granted) {
    auto& preferences = host::Preferences::instance();
    preferences.setText(DecisionKey, granted ? GrantedValue : DeniedValue);
    preferences.save();
}

void VelkAttributionConsentGate::ClearDecision() {
    auto& preferences = host::Preferences::instance();
    preferences.remove(DecisionKey);
    preferences.save();
}

bool VelkAttributionConsentGate::HasStoredDecision() {
    return host::Preferences::instance().has(DecisionKey);
}

ConsentSettings VelkAttributionConsentGate::Resolve() {
    const auto all = [](ConsentState state) { return ConsentSettings{state, state, state, state}; };
    if (!HasStoredDecision())
        return {.analytics = ConsentState::Granted, .attribution = ConsentState::Granted};
    const QString stored = host::Preferences::instance().getText(DecisionKey);
    if (stored == GrantedValue) return all(ConsentState::Granted);
    if (stored == DeniedValue) return all(ConsentState::Denied);
    return {};
}
