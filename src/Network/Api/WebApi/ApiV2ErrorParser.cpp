/*
 * Finds the server's error id and title in a failed result. The code already in the result comes
 * first, then a body in the v2 shape, then one in the shape of Response; the first id other than 0
 * wins. The area parsers build their texts for the user on that id.
 */
#include "Network/Api/WebApi/ApiV2ErrorParser.h"

#include "Core/Records/Serializer.h"

bool ApiV2ErrorParser::TryParse(const ApiOutcome& result, std::optional<ApiV2ErrorBody>& error) {
    error.reset();
    if (result.IsSuccess() || result.RawResponse().isEmpty()) return false;
    error = Serializer::TryDeserialize<ApiV2ErrorBody>(result.RawResponse());
    // A body can parse without holding any of these fields, so at least one must be set.
    return error && (error->code != 0 || error->status != 0 || !error->msg.isEmpty());
}

static Response makeResponse(int id, const QString& title) {
    Response response;
    response.id = id;
    response.title = title;
    return response;
}

bool ApiV2ErrorParser::TryToResponse(const ApiOutcome& result, std::optional<Response>& error) {
    error.reset();
    if (result.IsSuccess()) return false;
    if (result.ErrorCode() != 0) {
        error = makeResponse(result.ErrorCode(), result.Error());
        return true;
    }
    // A body with only a status or a message passes TryParse but has no id to translate, so the
    // next shape is tried.
    if (std::optional<ApiV2ErrorBody> body; TryParse(result, body) && body->code != 0) {
        error = makeResponse(body->code, body->msg.isEmpty() ? result.Error() : body->msg);
        return true;
    }
    if (result.RawResponse().isEmpty()) return false;
    error = Serializer::TryDeserialize<Response>(result.RawResponse());
    // A record with id 0 stays in `error` despite the false, so callers must go by the return
    // value.
    return error && error->id != 0;
}

std::optional<int> AreaErrorParser::GetErrorId(const ApiOutcome& result) {
    std::optional<Response> error;
    return TryParse(result, error) ? std::optional<int>(error->id) : std::nullopt;
}

QString AreaErrorParser::GetErrorTitle(const ApiOutcome& result) {
    std::optional<Response> error;
    return TryParse(result, error) ? error->title : QString();
}

QString AreaErrorParser::textFor(const ApiOutcome& result, QString (*textOf)(int code)) {
    // Checked before any code, so a 401 gives the same text in each area, whatever its body says.
    if (result.HttpStatus() == 401) return QStringLiteral("نشست شما منقضی شده. دوباره وارد شوید.");
    const std::optional<int> id = GetErrorId(result);
    return id ? textOf(*id) : QStringLiteral("خطا در ارتباط با سرور");
}
