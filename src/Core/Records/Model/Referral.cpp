#include "Core/Records/Model/Referral.h"

namespace Velk::Model::Referral {

QString InviteCode::Normalize(const QString& raw) {
    const QString code = raw.trimmed().remove(u' ').toUpper();
    return code.isEmpty() || code.size() > InviteLimits::MaxCodeLength ? QString() : code;
}

QString ReferralShareCopy::FormatMessage(const QString& code) {
    const QString normalized = InviteCode::Normalize(code);
    return MessageTemplate.toString().replace(QLatin1String("{0}"),
                                              normalized.isNull() ? code.trimmed() : normalized);
}

qint64 InviteMeDto::GetAmountForLevel(int level) const {
    for (const InviteLevelDto& row : levels)
        if (row.level == level) return row.amount;
    return 0;
}

QString InvitePayoutItemDto::DisplayName() const {
    return user && !user->name.isEmpty() ? user->name : DisplayUsername();
}

QString InvitePayoutItemDto::DisplayUsername() const {
    return user && !user->username.isEmpty() ? user->username : QStringLiteral("");
}

} // namespace Velk::Model::Referral
