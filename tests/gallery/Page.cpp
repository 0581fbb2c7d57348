/*
 * Finds, opens and links the pages of the gallery. A page is a template that is looked up by path;
 * Open puts a copy of it in place of the open one. When the copy is created, it fits its camera to
 * the screen, finds its own place in the sorted list of all pages and sets up its title, its place
 * and its buttons. The buttons call Open again, so only names pass from one page to the next.
 */
#include "tests/gallery/Page.h"

#include "runtime/controls/Button.h"
#include "runtime/core/Log.h"
#include "runtime/core/Screen.h"
#include "runtime/scene/Scene.h"
#include "runtime/text/Text.h"

namespace Quarrow::Gallery {

using namespace Runtime;

namespace {

const Registered<Page> registeredPage;

const Vector2 designedSize{320, 692};

Ref<Page> TemplateAt(const std::string& path) {
    const Ref<SceneObject> root = Resources::LoadTemplate(path);
    if (!root || !root->GetComponent<Page>())
        throw Exception("There is no page " + path);
    return root->GetComponent<Page>();
}

} // namespace

Vector2 ScreenOfWidth(int width) {
    // A width of 480 is one and a half times 320, so the height is 1038.
    return glm::round(designedSize * float(width) / designedSize.x);
}

void Page::Fields(FieldList& f) {
    f("title", &Page::title)("summary", &Page::summary)("icon", &Page::icon)("order", &Page::order);
}

std::vector<Ref<Page>> Page::All() {
    std::vector<Ref<Page>> pages;
    // Each page is loaded under its own guard, so that one failure does not end the list.
    for (const std::string& path : Resources::List("pages", ".xml"))
        Guarded("a page", [&] { pages.push_back(TemplateAt(path)); });
    std::ranges::stable_sort(pages, {}, [](const Ref<Page>& page) { return page->order; });
    return pages;
}

Ref<Page> Page::Open(std::string_view name) {
    // Looked up before the open page is removed, so that an unknown name throws and leaves that
    // page as it is.
    const Ref<Page> original = TemplateAt("pages/" + std::string(name));
    if (const Ref<Page> open = Scene::FindComponent<Page>()) {
        open->Object().SetActive(false);
        open->Object().Destroy();
    }
    return Instantiate(original);
}

void Page::OnCreate() {
    FitCamera();
    Screen::Current().OnResized.Add(this, [this] { FitCamera(); });

    const std::vector<Ref<Page>> pages = All();
    // The search goes by name, so the object of a page must be called like its file. The index is
    // expected to sort first: as number 0 it is not counted, and the fourth of ten pages reads "3
    // of 9".
    const auto place = std::size_t(std::ranges::find(pages, Name(), &Page::Name) - pages.begin());
    Object().Find("TitleBar/Title")->GetComponent<Text>()->SetContent(title);
    Object()
        .Find("Footer/Place")
        ->GetComponent<Text>()
        ->SetContent(std::to_string(place) + " of " + std::to_string(pages.size() - 1));
    Object().Find("TitleBar/Back")->GetComponent<Button>()->OnClick.Add([] { Open(index); });
    // Adds the size before taking one away, because the place is unsigned and 0 - 1 would not lead
    // to the last page.
    LeadTo("Footer/Previous", *pages[(place + pages.size() - 1) % pages.size()]);
    LeadTo("Footer/Next", *pages[(place + 1) % pages.size()]);
}

/// A cell of the world is as large as 24 units of the canvas.
void Page::FitCamera() {
    // The canvas is always 320 wide, and the camera wants half its height in cells. On 480 by 1038
    // that is 692 / 24 / 2, about 14.4.
    const float canvasHeight = designedSize.x * Screen::Size().y / Screen::Size().x;
    Object().GetComponentInChildren<Camera>()->orthographicSize = canvasHeight / Sprite::unitsPerWorldUnit / 2;
}

void Page::LeadTo(std::string_view button, const Page& page) {
    const Ref<SceneObject> object = Object().Find(button);
    object->Find("Label")->GetComponent<Text>()->SetContent(page.title);
    // Keeps a copy of the name, so the button does not depend on the page object later.
    object->GetComponent<Button>()->OnClick.Add([name = page.Name()] { Open(name); });
}

} // namespace Quarrow::Gallery
