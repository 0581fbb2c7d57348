/*
 * Keeps the table that maps class names to component types, and derives those names from the
 * compiler's type information.
 */
#include "runtime/scene/ComponentType.h"

#include "runtime/scene/FieldList.h"

#include <cxxabi.h>

#include <cstdlib>
#include <map>

namespace Quarrow::Runtime {

namespace {
// A local static exists from its first use, so global Registered objects can register whatever
// order the source files are initialized in.
std::map<std::string, const ComponentType*, std::less<>>& Registry() {
    static std::map<std::string, const ComponentType*, std::less<>> registry;
    return registry;
}
} // namespace

std::string NameOfType(const std::type_info& type) {
    const std::unique_ptr<char, void (*)(void*)> full(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                      std::free);
    std::string_view name = full ? full.get() : type.name();
    // Template arguments go first, as they may contain colons themselves: a::Box<b::C> becomes
    // Box.
    name = name.substr(0, name.find('<'));
    return std::string(name.substr(name.rfind(':') + 1));
}

ComponentType::ComponentType(const std::type_info& type, Make make, void (*describe)(FieldList&), bool updates,
                             bool lateUpdates)
    : name(NameOfType(type)),
      make(make),
      fields(std::make_unique<FieldList>(FieldList::Kind::Component)),
      updates(updates),
      lateUpdates(lateUpdates) {
    describe(*fields);
}

ComponentType::~ComponentType() = default;

const ComponentType* ComponentType::Find(std::string_view name) {
    const auto found = Registry().find(name);
    return found == Registry().end() ? nullptr : found->second;
}

void ComponentType::Register(const ComponentType& type) {
    // An existing entry is left in place, so registering the same type twice is harmless, while a
    // second type of that name throws.
    if (Registry().emplace(type.name, &type).first->second != &type)
        throw Exception("Two classes of components are called " + type.name);
}

} // namespace Quarrow::Runtime
