#pragma once

#include <QString>

enum class ConsentState : int { Unknown = 0, Granted = 1, Denied = 2 };

//! What the user's data may be used for.
struct ConsentSettings {
    ConsentState analytics = ConsentState::Unknown;
    ConsentState attribution = ConsentState::Unknown;
    ConsentState advertising = ConsentState::Unknown;
    ConsentState personalization = ConsentState::Unknown;

    bool operator==(const ConsentSettings&) const = default;
};

//! The user's stored answer to the question of consent: one for all purposes.
struct VelkAttributionConsentGate {
    static constexpr QLatin1StringView DecisionKey{"velk.attribution.consent.v1"};

    static void SetDecision(bool granted);
    static void ClearDecision();
    static bool HasStoredDecision();
    //! The stored decision. Without one, analytics and attribution count as granted.
    static ConsentSettings Resolve();
};
