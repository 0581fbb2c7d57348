// Fetches a JSON document as a T, for which there is a from_json:
//
//     StartRoutine(GetJson<Feed>(url, [](std::optional<Feed> feed, bool success) { ... }));
#pragma once

#include "app/Names.h"
#include "runtime/scene/Routine.h"

#include <nlohmann/json.hpp>

#include <optional>

namespace Quarrow::Vexa {

/// `read` gets the document, if one comes. What it throws is logged as a document that can't be decoded. `finish`
/// follows in every case.
Routine ReadJson(std::string url, std::function<void(const nlohmann::json&)> read, Action finish);

/// There is a value exactly when there is success. Nothing is tried twice.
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
