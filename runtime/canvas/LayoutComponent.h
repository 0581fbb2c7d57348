// A base for components that the layout depends on.
#pragma once

#include "runtime/canvas/Layout.h"

namespace Quarrow::Runtime {

/// Requests a new layout when it is enabled, disabled, resized or animated. An override of these hooks calls its base.
class LayoutComponent : public Component {
protected:
    void OnEnable() override { RequestLayout(Object()); }
    void OnDisable() override { RequestLayout(Object()); }
    void OnResized() override { Layout::NoteResized(Object()); }
    void OnAnimated() override { RequestLayout(Object()); }

    /// For setters: requests a new layout if the value differs.
    template <class T>
    void Change(T& field, const T& value) {
        if (field == value)
            return;
        field = value;
        RequestLayout(Object());
    }
};

} // namespace Quarrow::Runtime
