// One row of a list of videos, which can be pressed.
#pragma once

#include "app/Names.h"
#include "backend/video/QuarrowAssets.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {
class Button;
class Text;
} // namespace Quarrow::Runtime

namespace Quarrow::Vexa {

class VideoTitleController : public Component {
public:
    using ClickHandler = std::function<void(Ref<VideoTitleController>)>;

    /// A template may leave out titleText, for a row that is only a dot.
    static void Fields(FieldList& f);

    void Setup(const Vexa::StoryMedia& video, ClickHandler handler);
    /// Removes the click handler. The row keeps its title.
    void TearDown() { onTitleClicked = nullptr; }
    const Vexa::StoryMedia& StoryMedia() const { return storyMedia; }

private:
    void OnCreate() override;

    Ref<Text> titleText;
    Ref<Button> button;
    Vexa::StoryMedia storyMedia;
    ClickHandler onTitleClicked;
};

} // namespace Quarrow::Vexa
