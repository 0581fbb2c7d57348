// Times frames, and prints how long they took.
#pragma once

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <numeric>
#include <utility>
#include <vector>

namespace Quarrow {

class FrameTimes {
public:
    static constexpr int framesPerSecond = 60;

    template <class Work>
    void Measure(Work work) {
        const auto begin = std::chrono::steady_clock::now();
        work();
        times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count());
    }

    /// Returns the times that were measured since the last call of Take or Print, in milliseconds.
    std::vector<double> Take() { return std::exchange(times, {}); }
    /// Prints a summary of the times that were measured since the last call of Take or Print.
    void Print(const char* title) {
        constexpr double wanted = 5, withVideo = 8, frameBudget = 16.7, stall = 50; // milliseconds
        std::vector<double> sorted = std::exchange(times, {});
        const auto longest = std::ranges::max_element(sorted) - sorted.begin();
        const auto count = double(sorted.size());
        std::printf("%s: %.0f frames, mean %.2f ms, longest at %.1f s\n", title, count,
                    std::reduce(sorted.begin(), sorted.end()) / count, double(longest) / framesPerSecond);
        std::ranges::sort(sorted);
        for (const double percent : {50.0, 90.0, 99.0, 99.9, 100.0})
            std::printf("%6.1f %% within %6.2f ms\n", percent,
                        sorted[std::min(sorted.size() - 1, std::size_t(count * percent / 100))]);
        for (const double limit : {wanted, withVideo, frameBudget, stall}) {
            const auto over = sorted.end() - std::ranges::upper_bound(sorted, limit);
            std::printf("%6td over %.1f ms, %.2f %% within\n", over, limit, 100 - 100 * double(over) / count);
        }
    }

private:
    std::vector<double> times; // in milliseconds
};

} // namespace Quarrow
