// A page of the gallery. Each file in assets/pages/ is a whole scene, and the index and the tests list all files there.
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
// Content is a scrolling column, 288 units wide, in which each child keeps its own height. The controls are in kit/. A
// component that only a page needs is a source file beside this one.
#pragma once

#include "runtime/drawing/Camera.h"
#include "runtime/drawing/Sprite.h"

namespace Quarrow::Gallery {

/// The size in pixels of a screen of this width, with the proportions that the game is designed for.
Runtime::Vector2 ScreenOfWidth(int width);

class Page : public Runtime::Component {
public:
    static constexpr std::string_view index = "Index";

    std::string title, summary;
    std::shared_ptr<Runtime::Sprite> icon;
    int order = 100;

    static void Fields(Runtime::FieldList& f);

    /// The pages on their templates, sorted by `order`. A broken page is logged and left out.
    static std::vector<Ref<Page>> All();
    /// Opens the page with this file name, in place of the one that is open. Throws if there is no such page.
    static Ref<Page> Open(std::string_view name);

    const std::string& Name() const { return Object().Name(); }

private:
    void OnCreate() override;
    void FitCamera();
    void LeadTo(std::string_view button, const Page& page);
};

} // namespace Quarrow::Gallery
