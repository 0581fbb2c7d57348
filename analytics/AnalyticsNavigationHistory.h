// The names of the last ten views that the player entered.
#pragma once

#include <string>
#include <vector>

namespace Quarrow::Analytics {

class AnalyticsNavigationHistory {
public:
    void AddScreen(std::string name);
    /// Empty before the first view.
    std::string GetMostRecentScreen() const { return screenHistory.empty() ? "" : screenHistory.back(); }
    /// The names from the most recent to the oldest, or in the opposite order if `invert` is set.
    std::vector<std::string> GetMostRecentOrderedList(bool invert) const;

private:
    std::vector<std::string> screenHistory; // oldest first
};

} // namespace Quarrow::Analytics
