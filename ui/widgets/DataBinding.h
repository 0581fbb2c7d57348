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

/// A number, a text, nothing, or a record of such values: {.properties = {{"Name", {"Tess"}}, {"Score", {1200}}}}
struct Value {
    FormatValue plain{};
    std::vector<Property> properties;
};

struct Property {
    std::string name;
    Value value;
};

using Binder = std::function<void(SceneObject& object, const Value& value)>;

/// A binder for certain properties, which replaces the default one.
struct BindDataAttribute {
    std::vector<std::string> properties;
    Binder method;
};

struct BindingDelegate {
    std::string typeName; // for the log
    std::vector<BindDataAttribute> methods;
};

/// Binds the objects, depth first. If the data lacks the property that an object names, the object is skipped with a
/// warning. If there are two methods for a property, the later one is used and an error is logged.
void ConfigureGraph(SceneObject& graph, const Value& data, const Binder& defaultHandler,
                    const BindingDelegate& bindingDelegate = {});

/// A binder that writes the value to the object's label, on the canvas or in the world. It skips an object without a
/// label.
void BindText(SceneObject& object, const Value& value);

} // namespace Quarrow::Vexa::DataBinding
