// An element of an authored XML file, as a plain value.
#pragma once

#include "base/Exception.h"

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Quarrow::Runtime {

/// An error in an authored file. The message begins with the file and the line.
class MarkupException : public Exception {
public:
    using Exception::Exception;
};

struct Markup {
    std::string name;
    std::vector<std::pair<std::string, std::string>> attributes;
    std::vector<Markup> children;
    std::string text;  // without the white space around it
    std::string place; // "file:line"

    /// The root element of a document.
    static Markup Parse(std::string_view xml, std::string_view fileName);

    std::optional<std::string_view> Attribute(std::string_view attribute) const;

    /// Runs a step of reading this element. The message of an exception gets the element's place in front.
    template <class Step>
    void Reading(Step&& step) const {
        try {
            step();
        } catch (const MarkupException&) {
            throw;
        } catch (const std::exception& exception) {
            throw MarkupException(place + ": " + exception.what());
        }
    }
};

} // namespace Quarrow::Runtime
