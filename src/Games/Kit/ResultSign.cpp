#include "Games/Kit/ResultSign.h"

#include <algorithm>
#include <vector>

static std::vector<const ResultSign*> s_signs;

ResultSign::ResultSign(QQuickItem* parent) : QQuickItem(parent) { s_signs.push_back(this); }

ResultSign::~ResultSign() { std::erase(s_signs, this); }

bool ResultSign::isAnyShown() {
    return std::ranges::any_of(s_signs,
                               [](const ResultSign* sign) { return sign->window() && sign->isVisible(); });
}
