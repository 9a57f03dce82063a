#pragma once

#include "Domain/Attribution/AttributionEnums.h"

#include <optional>

//! What the user's data may be used for.
struct ConsentSettings {
    ConsentState analytics = ConsentState::Unknown;
    ConsentState attribution = ConsentState::Unknown;
    ConsentState advertising = ConsentState::Unknown;
    ConsentState personalization = ConsentState::Unknown;

    static ConsentSettings all(ConsentState state) { return {state, state, state, state}; }

    //! `Unknown` for a purpose that there isn't.
    ConsentState Get(ConsentPurpose purpose) const;
    void Set(ConsentPurpose purpose, ConsentState state);
    bool IsGranted(ConsentPurpose purpose) const { return Get(purpose) == ConsentState::Granted; }
    bool IsDenied(ConsentPurpose purpose) const { return Get(purpose) == ConsentState::Denied; }
    bool IsUnknown(ConsentPurpose purpose) const { return Get(purpose) == ConsentState::Unknown; }
    //! "analytics=Granted,attribution=Denied,..."
    QString ToString() const;

    bool operator==(const ConsentSettings&) const = default;
};

//! The user's stored answer to the question of consent: one for all purposes.
struct VelkAttributionConsentGate {
    static constexpr QLatin1StringView DecisionKey{"velk.attribution.consent.v1"};

    //! What counts while no decision is stored: analytics and attribution are granted.
    static ConsentSettings LegacyParityConsent();
    static ConsentSettings AllGranted() { return ConsentSettings::all(ConsentState::Granted); }
    static ConsentSettings AllDenied() { return ConsentSettings::all(ConsentState::Denied); }
    static ConsentSettings Unknown() { return {}; }

    static void SetDecision(bool granted);
    static void ClearDecision();
    static bool HasStoredDecision();
    //! The given settings, else what the stored decision means.
    static ConsentSettings Resolve(const std::optional<ConsentSettings>& explicitConsent = {});
};
