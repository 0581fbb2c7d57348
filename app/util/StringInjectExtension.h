// Fills places such as {name} and {score:N0} by name, in the device's culture. Those without a value stay.
//
//     Inject("{name} has {score:N0}", {{"name", "Ada"}, {"score", 1200}})
#pragma once

#include "app/Names.h"
#include "runtime/format/Format.h"

#include <ranges>
#include <vector>

namespace Quarrow::Vexa::StringInjectExtension {

using Attributes = std::vector<std::pair<std::string, FormatValue>>;

/// In their order, so a later one also fills its places in an earlier one's text. A bad format throws.
std::string Inject(std::string formatString, const Attributes& attributes);

template <std::ranges::range Map>
std::string Inject(std::string formatString, const Map& dictionary) {
    return Inject(std::move(formatString), Attributes(dictionary.begin(), dictionary.end()));
}

/// From an object that lists its values in `Attributes Properties() const`. Null leaves the text as it is.
template <class Object>
std::string Inject(std::string formatString, const Object* injectionObject) {
    return injectionObject ? Inject(std::move(formatString), injectionObject->Properties()) : formatString;
}

} // namespace Quarrow::Vexa::StringInjectExtension
