#include "MoveDecision.h"

namespace VelkPlyNet {

std::string MoveDecision::Describe() const {
    if (!HasMove) return "حرکت قانونی وجود ندارد.";
    std::string text;
    for (const CheckerClick& click : Clicks) {
        if (!text.empty()) text += " | ";
        text += "تاس " + std::to_string(click.Die) + ": خانه " +
                (click.From == 0 ? "بار" : std::to_string(click.From)) + " -> " +
                (click.To < 0 ? "بیرون" : std::to_string(click.To));
    }
    return text;
}

} // namespace VelkPlyNet
