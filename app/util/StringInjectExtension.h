// Fills named placeholders such as {name} and {score:N0}, in the device's culture. A placeholder without a value stays.
//
//     Inject("{name} has {score:N0}", {{"name", "Ada"}, {"score", 1200}})
#pragma once

#include "app/Names.h"
#include "runtime/format/Format.h"

#include <ranges>
#include <vector>

namespace Quarrow::Vexa::StringInjectExtension {

using Attributes = std::vector<std::pair<std::string, FormatValue>>;

/// Fills in the attributes in their order, so a later one also replaces its placeholders in an earlier one's text.
/// Throws for an invalid format.
std::string Inject(std::string formatString, const Attributes& attributes);

template <std::ranges::range Map>
std::string Inject(std::string formatString, const Map& dictionary) {
    return Inject(std::move(formatString), Attributes(dictionary.begin(), dictionary.end()));
}

/// Takes the values from an object that lists them in `Attributes Properties() const`. If it is null, the text stays as
/// it is.
template <class Object>
std::string Inject(std::string formatString, const Object* injectionObject) {
    return injectionObject ? Inject(std::move(formatString), injectionObject->Properties()) : formatString;
}

} // namespace Quarrow::Vexa::StringInjectExtension
