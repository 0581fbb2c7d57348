// Shows its children only in certain versions of the app:
//
//     <VersionEnable version="1.4" operation="LessThanEqual"/>     from version 1.4.0 on
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

class VersionEnable : public Component {
public:
    /// How the given version must compare with the app's. With None, the children never show.
    enum class Operation { None, GreaterThan, GreaterThanEqual, Equal, LessThanEqual, LessThan };

    /// Template fields: version, operation. Without a version, the children stay as they are.
    static void Fields(FieldList& f);

protected:
    void OnCreate() override;

private:
    std::string version;
    Operation operation = Operation::None;
};

} // namespace Quarrow::Vexa
