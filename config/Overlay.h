// Temporarily replaces parts of a record by those of other records.
#pragma once

#include "protocol/Record.h"

#include <algorithm>
#include <vector>

namespace VEXA::Config {

/// Fields of the base record are replaced by the fields of the same name: nested records as a whole, and maps with text
/// keys entry by entry. All other fields stay. An overlay can change only one record at a time.
template <class Base>
class Overlay {
public:
    template <class Part>
    void Lay(const Part& part, Base& base) {
        for (const Field& source : Part::Type.fields) {
            const Field* target = Base::Type.Find(source.name);
            const void* value = source.Get(&part);
            if (!value || !target || target->type != source.type || !IsReplaceable(*source.type))
                continue;
            Save(*target, base);
            if (source.type->kind == Kind::Record)
                target->Copy(&base, source, &part);
            else
                Merge(*target, base, value);
        }
    }

    /// Restores the record as it was before the first part.
    void TakeOff(Base& base) {
        for (const Field* field : replaced)
            field->Copy(&base, *field, &own);
        *this = {};
    }

private:
    static bool IsReplaceable(const ValueType& type) {
        return type.kind == Kind::Record || (type.kind == Kind::Map && type.container->key->kind == Kind::Text);
    }

    static void Merge(const Field& field, Base& base, const void* map) {
        void* target = field.GetMutable(&base);
        field.type->container->merge(target ? target : field.Make(&base), map);
    }

    void Save(const Field& field, const Base& base) {
        if (std::find(replaced.begin(), replaced.end(), &field) != replaced.end())
            return;
        field.Copy(&own, field, &base);
        replaced.push_back(&field);
    }

    Base own; // the original values of the replaced fields
    std::vector<const Field*> replaced;
};

} // namespace VEXA::Config
