/*
 * Turns a failed invitation call into an error id, a decision about the code entry, or a Persian
 * message. The readers here rest on TryParse, which finds the error record in the answer; without
 * one there is no id, and the decisions fall back to 0.
 */
#include "Lobby/Invites/ReferralErrorParser.h"

#include "Core/Records/Model/Referral.h"
#include "Network/Api/WebApi/ApiV2ErrorParser.h"

using namespace Velk::Model::Referral::InviteErrorCodes;

bool ReferralErrorParser::TryParse(const ApiOutcome& result, std::optional<Response>& error) {
    return ApiV2ErrorParser::TryToResponse(result, error);
}

// Empty when the answer holds no error record, which callers must tell apart from a real id.
std::optional<int> ReferralErrorParser::GetErrorId(const ApiOutcome& result) {
    std::optional<Response> error;
    return TryParse(result, error) ? std::optional<int>(error->id) : std::nullopt;
}

QString ReferralErrorParser::GetErrorTitle(const ApiOutcome& result) {
    std::optional<Response> error;
    return TryParse(result, error) ? error->title : QString();
}

bool ReferralErrorParser::ShouldHideCodeEntryPermanently(const ApiOutcome& result) {
    const int id = GetErrorId(result).value_or(0);
    return id == AlreadyInvited || id == WindowExpired || id == AlreadyPlayed;
}

bool ReferralErrorParser::ShouldKeepInputForRetry(const ApiOutcome& result) {
    const int id = GetErrorId(result).value_or(0);
    return id == UnknownCode || id == SelfReferral || id == InviterUnavailable;
}

QString ReferralErrorParser::ToFa(int code) {
    switch (code) {
    // Both cases share one text, so the user isn't told which of them it was.
    case UnknownCode:
    case InviterUnavailable:
        return "این کد معرفی معتبر نیست.";
    case SelfReferral:
        return "نمیتوانید کد خودتان را وارد کنید.";
    case AlreadyInvited:
        return "برای این حساب قبلاً کد معرفی ثبت شده است.";
    case WindowExpired:
        return "مهلت وارد کردن کد معرفی تمام شده است.";
    case AlreadyPlayed:
        return "بعد از شروع بازی نمیتوان کد معرفی وارد کرد.";
    default:
        return "انجام این عملیات ممکن نشد.";
    }
}

QString ReferralErrorParser::ToFa(const ApiOutcome& result) {
    // Checked before the id: an expired session asks for a new sign-in, whatever error the body
    // names. An answer without an id is reported as a connection problem.
    if (result.HttpStatus() == 401) return "نشست شما منقضی شده. دوباره وارد شوید.";
    if (const auto id = GetErrorId(result)) return ToFa(*id);
    return "خطا در ارتباط با سرور";
}
