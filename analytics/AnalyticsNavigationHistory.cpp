/*
 * Appends names at the back and drops the oldest from the front, so the eleventh name pushes out
 * the first.
 */
#include "analytics/AnalyticsNavigationHistory.h"

namespace Quarrow::Analytics {

constexpr std::size_t mostNames = 10;

void AnalyticsNavigationHistory::AddScreen(std::string name) {
    screenHistory.push_back(std::move(name));
    if (screenHistory.size() > mostNames)
        screenHistory.erase(screenHistory.begin());
}

std::vector<std::string> AnalyticsNavigationHistory::GetMostRecentOrderedList(bool invert) const {
    // After A, B, C, `invert` gives A, B, C; otherwise the result is C, B, A.
    return invert ? screenHistory : std::vector(screenHistory.rbegin(), screenHistory.rend());
}

} // namespace Quarrow::Analytics
