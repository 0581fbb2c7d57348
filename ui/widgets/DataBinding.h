// Fills a tree of objects with data, by the names of the objects:
//
//     #Score          gets the property "Score"; so does "#Score | any note"
//     #^Winner        gets "Winner", and what is below it is left to its binder
//     #@              gets the data as a whole
#pragma once

#include "app/Names.h"
#include "runtime/format/Format.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa::DataBinding {

struct Property;

/// A number, a text or nothing, or a record of such: {.properties = {{"Name", {"Tess"}}, {"Score", {1200}}}}
struct Value {
    FormatValue plain{};
    std::vector<Property> properties;
};

struct Property {
    std::string name;
    Value value;
};

using Binder = std::function<void(SceneObject& object, const Value& value)>;

/// The binder for certain properties.
struct BindDataAttribute {
    std::vector<std::string> properties;
    Binder method;
};

struct BindingDelegate {
    std::string typeName; // for the log
    std::vector<BindDataAttribute> methods;
};

/// Depth first. An object that names a property which the data lacks is skipped with a warning. Of two methods for one
/// property the later counts, and an error is logged.
void ConfigureGraph(SceneObject& graph, const Value& data, const Binder& defaultHandler,
                    const BindingDelegate& bindingDelegate = {});

/// A binder for labels, on the canvas or in the world. An object without one is left alone.
void BindText(SceneObject& object, const Value& value);

} // namespace Quarrow::Vexa::DataBinding
