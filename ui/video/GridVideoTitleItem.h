// A tile with the title of a video in capitals, which looks different while that video plays.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/Image.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class GridVideoTitleItem : public Component {
public:
    /// A template may leave out titleText.
    static void Fields(FieldList& f);

    void SetTitle(const std::string& title);
    void SetTitleActive(bool active);

private:
    Color activeBackgroundColor, inactiveBackgroundColor;
    Ref<Image> background;
    Ref<Text> titleText;
    Ref<SceneObject> activeContainer;
};

} // namespace Quarrow::Vexa
