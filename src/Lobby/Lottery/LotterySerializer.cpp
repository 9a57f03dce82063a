/*
 * Rewrites JSON text so that object keys begin with a small letter at every depth, while values
 * stay as they are. The ordered JSON type keeps members in their order.
 */
#include "Lobby/Lottery/LotterySerializer.h"

#include <nlohmann/json.hpp>

#include <cctype>

using Json = nlohmann::ordered_json;

static Json renamed(const Json& value) {
    if (!value.is_structured()) return value;
    Json result = value.is_array() ? Json::array() : Json::object();
    for (const auto& [key, member] : value.items()) {
        if (value.is_array()) {
            result.push_back(renamed(member));
            continue;
        }
        std::string name = key;
        // Only the first letter changes: "PrizeId" becomes "prizeId".
        if (!name.empty()) name[0] = char(std::tolower(static_cast<unsigned char>(name[0])));
        result[name] = renamed(member);
    }
    return result;
}

QString LotterySerializer::withSmallKeys(const QByteArray& json) {
    return QString::fromStdString(renamed(Json::parse(json.begin(), json.end())).dump());
}
