#include "Lobby/Startup/LoginBackOff.h"

#include <gtest/gtest.h>

namespace {

using Milliseconds = LoginBackOff::Milliseconds;

ApiOutcome failure(ApiErrorKind kind, int status = 0, std::optional<int> retryAfter = {}) {
    return ApiOutcome::Fail(kind, "failed", status, {}, 0, {}, retryAfter);
}
ApiOutcome http(int status, std::optional<int> retryAfter = {}) {
    return failure(ApiErrorKind::Http, status, retryAfter);
}

//! All waits after the same failure, each of which takes `answerTime`.
QList<int> waits(const ApiOutcome& outcome, float jitter = 1, Milliseconds answerTime = Milliseconds(0)) {
    LoginBackOff backOff([jitter] { return jitter; });
    QList<int> all;
    Milliseconds elapsed = answerTime;
    while (const auto wait = backOff.next(outcome, elapsed)) {
        all.append(int(wait->count()));
        elapsed += *wait + answerTime;
    }
    return all;
}

TEST(LoginBackOff, WaitsByKindOfFailure) {
    const struct {
        const char* what;
        ApiOutcome outcome;
        QList<int> waits;
        float jitter = 1;
        int answerTime = 0;
    } cases[] = {
        {"server error", http(503), {1000, 2000, 4000, 8000}},
        {"jitter", http(503), {1200, 2400, 4800, 9600}, 1.2f},
        {"network", failure(ApiErrorKind::Network), {1000, 2000, 4000, 8000}},
        {"success without a record", ApiOutcome::Ok(), {1000, 2000, 4000, 8000}},
        {"a retry cannot help", http(404), {}},
        {"refused", failure(ApiErrorKind::Auth, 401), {}},
        {"unreadable", failure(ApiErrorKind::Deserialization, 200), {}},
        {"asked to wait", http(429, 3), {3000, 3000, 4000, 8000}},
        {"asked to wait long", http(429, 30), {15000, 15000}},
        {"third time-out ends it", failure(ApiErrorKind::Timeout), {5000, 5000}},
        {"budget of 45 s", http(503), {1000, 2000}, 1, 15000},
    };
    for (const auto& one : cases)
        EXPECT_EQ(waits(one.outcome, one.jitter, Milliseconds(one.answerTime)), one.waits) << one.what;
}

} // namespace
