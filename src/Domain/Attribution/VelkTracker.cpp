#include "Domain/Attribution/VelkTracker.h"

QCoro::Task<> VelkTracker::SetUserId(QString userId) {
    earlyUserId = userId.trimmed();
    co_return;
}

QCoro::Task<> VelkTracker::SetConsent(ConsentSettings settings) {
    earlyConsent = settings;
    co_return;
}
