/*
 * Reads and writes consent by purpose and keeps the user's one stored answer. Get and Set share
 * fieldOf, which picks the field for a purpose. Resolve makes one ConsentSettings from an explicit
 * setting, else the stored answer, else the default for no answer.
 */
#include "Domain/Attribution/ConsentSettings.h"

#include "Host/Preferences/Preferences.h"

static constexpr QLatin1StringView GrantedValue("granted"), DeniedValue("denied");

static ConsentState ConsentSettings::*fieldOf(ConsentPurpose purpose) {
    // There is no default case, so a compiler can warn when a purpose is added without a field. A
    // value outside the enum ends at null: Get then says Unknown and Set does nothing.
    switch (purpose) {
    case ConsentPurpose::Analytics:
        return &ConsentSettings::analytics;
    case ConsentPurpose::Attribution:
        return &ConsentSettings::attribution;
    case ConsentPurpose::Advertising:
        return &ConsentSettings::advertising;
    case ConsentPurpose::Personalization:
        return &ConsentSettings::personalization;
    }
    return nullptr;
}

ConsentState ConsentSettings::Get(ConsentPurpose purpose) const {
    const auto field = fieldOf(purpose);
    return field ? this->*field : ConsentState::Unknown;
}

void ConsentSettings::Set(ConsentPurpose purpose, ConsentState state) {
    if (const auto field = fieldOf(purpose)) this->*field = state;
}

QString ConsentSettings::ToString() const {
    return QStringLiteral("analytics=%1,attribution=%2,advertising=%3,personalization=%4")
        .arg(nameOf(analytics), nameOf(attribution), nameOf(advertising), nameOf(personalization));
}

ConsentSettings VelkAttributionConsentGate::LegacyParityConsent() {
    // Advertising and personalization keep their initial Unknown.
    return {.analytics = ConsentState::Granted, .attribution = ConsentState::Granted};
}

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

ConsentSettings VelkAttributionConsentGate::Resolve(const std::optional<ConsentSettings>& explicitConsent) {
    if (explicitConsent) return *explicitConsent;
    if (!HasStoredDecision()) return LegacyParityConsent();
    const QString stored = host::Preferences::instance().getText(DecisionKey);
    if (stored == GrantedValue) return AllGranted();
    if (stored == DeniedValue) return AllDenied();
    // A stored text that is neither of the two words isn't treated like an empty store: nothing is
    // granted, not even analytics and attribution.
    return Unknown();
}
