// Keeps rotating its object about the z axis: <Spinner speed="60"/>
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

class Spinner : public Component {
public:
    /// In degrees per second, counter-clockwise.
    float speed = 0;

    static void Fields(FieldList& f);

protected:
    void OnCreate() override;
    void Update() override;

private:
    float newRotation = 0;
};

} // namespace Quarrow::Vexa
