#include "Network/Api/WebApiClient/ReferralPendingCode.h"

#include "Core/Records/Model/Referral.h"

void ReferralPendingCode::Set(const QString& code) {
    Value = Velk::Model::Referral::InviteCode::Normalize(code);
}

QString ReferralPendingCode::PeekNormalized() { return Velk::Model::Referral::InviteCode::Normalize(Value); }
