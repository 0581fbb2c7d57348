// Fetches a JSON document and decodes it as a T, which needs a from_json function:
//
//     StartRoutine(GetJson<Feed>(url, [](std::optional<Feed> feed, bool success) { ... }));
#pragma once

#include "app/Names.h"
#include "runtime/scene/Routine.h"

#include <nlohmann/json.hpp>

#include <optional>

namespace Quarrow::Vexa {

/// Calls `read` with the document if one arrives, and then `finish` in any case. An exception that `read` throws is
/// logged.
Routine ReadJson(std::string url, std::function<void(const nlohmann::json&)> read, Action finish);

/// The value is set exactly when `success` is true. A request that fails isn't repeated.
template <class T>
Routine GetJson(std::string url, std::function<void(std::optional<T> value, bool success)> onFinish) {
    const auto value = std::make_shared<std::optional<T>>();
    const auto read = [value](const nlohmann::json& document) { value->emplace(document.get<T>()); };
    return ReadJson(std::move(url), read, [value, onFinish] {
        const bool success = value->has_value();
        if (onFinish)
            onFinish(std::move(*value), success);
    });
}

} // namespace Quarrow::Vexa
