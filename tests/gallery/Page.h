// A page of the gallery: a whole scene in assets/pages/, which the index and the tests find by itself.
//
//     <Object template="gallery/Page">
//       <Page title="Dials" summary="Round and flat" icon="icons/clock" order="50"/>
//       <Object name="Content">
//         <Object template="gallery/Caption"> <Text>A dial</Text> </Object>
//         <Object template="kit/Card"> ... </Object>
//         <Object template="gallery/Stage" size="0 160"> <Object name="World"> ... </Object> </Object>
//       </Object>
//     </Object>
//
// Content is a column that scrolls, 288 wide; each child keeps its own height. The controls are in kit/. A component
// that only a page needs is a source file beside this one.
#pragma once

#include "runtime/drawing/Camera.h"
#include "runtime/drawing/Sprite.h"

namespace Quarrow::Gallery {

/// In pixels, with the proportions that the game is designed for.
Runtime::Vector2 ScreenOfWidth(int width);

class Page : public Runtime::Component {
public:
    static constexpr std::string_view index = "Index";

    std::string title, summary;
    std::shared_ptr<Runtime::Sprite> icon;
    int order = 100;

    static void Fields(Runtime::FieldList& f);

    /// Those of the templates, in their order. One that is broken is logged and left out.
    static std::vector<Ref<Page>> All();
    /// By the name of its file, in the place of the page that is open. Throws when there is none.
    static Ref<Page> Open(std::string_view name);

    const std::string& Name() const { return Object().Name(); }

private:
    void OnCreate() override;
    void FitCamera();
    void LeadTo(std::string_view button, const Page& page);
};

} // namespace Quarrow::Gallery
