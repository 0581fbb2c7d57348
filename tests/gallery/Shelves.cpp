// Components that fill a page with copies of a sample: one for each page, for each sprite, or for each kind of cell.
#include "runtime/canvas/Image.h"
#include "runtime/controls/Button.h"
#include "runtime/text/Text.h"
#include "tests/gallery/BuiltBundles.h"
#include "tests/gallery/Page.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

// Fills pages with copies of one sample object. The base class holds the sample and gives its
// subclasses two tools, one that puts a named copy under the shelf's object and one that sets the
// text of a named child. Each subclass walks through its own source in OnCreate and finds the
// parts of a copy by name, so its sample must have all the names it asks for.
class Shelf : public Component {
public:
    static void Fields(FieldList& f) { f("sample", &Shelf::sample); }

protected:
    SceneObject& AddCopy(std::string name) {
        SceneObject& copy = *sample->Instantiate(Object());
        copy.SetName(std::move(name));
        return copy;
    }
    static void Write(SceneObject& copy, std::string_view label, std::string_view text) {
        copy.Find(label)->GetComponent<Text>()->SetContent(text);
    }

private:
    Ref<SceneObject> sample;
};

class PageShelf : public Shelf {
    void OnCreate() override {
        // The index itself gets no copy.
        for (const Ref<Page>& page : Page::All())
            if (page->Name() != Page::index)
                Add(*page);
    }

    void Add(const Page& page) {
        SceneObject& copy = AddCopy(page.Name());
        Write(copy, "Title", page.title);
        Write(copy, "Summary", page.summary);
        copy.Find("Icon")->GetComponent<Image>()->SetSprite(page.icon);
        // The handler runs long after Add has returned, so it keeps a copy of the name and opens
        // the page by that.
        copy.GetComponent<Button>()->OnClick.Add([name = page.Name()] { Page::Open(name); });
    }
};

class SpriteShelf : public Shelf {
public:
    // This hides the function of the base class, so it has to call that one, or the field "sample"
    // would be lost.
    static void Fields(FieldList& f) {
        Shelf::Fields(f);
        f("folder", &SpriteShelf::folder);
    }

private:
    void OnCreate() override {
        for (const std::string& path : Resources::List("sprites/" + folder, ".svg")) {
            // Keeps what follows the last slash. Without a slash, rfind gives npos, and npos + 1
            // is 0, so the whole path remains.
            const std::string name = path.substr(path.rfind('/') + 1);
            SceneObject& copy = AddCopy(name);
            Write(copy, "Name", name);
            copy.Find("Picture")->GetComponent<Image>()->SetSprite(Resources::Require<Sprite>(folder + "/" + name));
        }
    }

    std::string folder;
};

/// Shows the sprites that only bundles have, at each "Picture" of the sample.
class BundleShelf : public Shelf {
    void OnCreate() override {
        // The bundles come before the first request for one of their sprites, and stay until
        // OnDestroy.
        bundles.emplace();
        for (const std::string& path : BuiltBundles::Sprites()) {
            SceneObject& copy = AddCopy(path);
            // Drops only the first part of the path: "a/b/c" is shown as "b/c".
            Write(copy, "Name", path.substr(path.find('/') + 1));
            for (const Ref<Image>& image : copy.GetComponentsInChildren<Image>())
                if (image->Object().Name() == "Picture")
                    image->SetSprite(Resources::Require<Sprite>(AssetBundle::Place(path)));
        }
    }
    void OnDestroy() override { bundles.reset(); }

    std::optional<BuiltBundles> bundles;
};

struct CellKind {
    char letter;
    std::string_view words, ghostColor;
};

constexpr CellKind cellKinds[] = {
    {'I', "coral, bar", "piece-i"},    {'O', "jade, ring", "piece-o"},     {'S', "rose, diamond", "piece-s"},
    {'Z', "cobalt, cross", "ghost-z"}, {'L', "plum, two bars", "ghost-l"}, {'J', "milk, three dots", "piece-j"},
    {'T', "sun, triangle", "piece-t"}, {'G', "stone, grooves", "piece-g"}, {'U', "slate, keyhole", "ghost-u"},
};

/// The sample must have images in and below its objects Rest, Ghost and Flash.
class CellShelf : public Shelf {
    void OnCreate() override {
        for (const CellKind& kind : cellKinds) {
            // The braces make a string of one character from the letter.
            SceneObject& copy = AddCopy({kind.letter});
            Write(copy, "Letter", copy.Name());
            Write(copy, "Words", kind.words);
            // Sprite paths use the small letter, so 'I' leads to cells/base/i and
            // cells/base-flash/i. The cast is needed because tolower returns an int, which braces
            // would not narrow to char.
            const std::string letter{char(std::tolower(kind.letter))};
            Paint(*copy.Find("Rest"), "cells/base/" + letter, Color::White());
            // All kinds share one ghost sprite and differ only in its color, while Rest and Flash
            // have a sprite for each letter.
            Paint(*copy.Find("Ghost"), "cells/ghost", Parse<Color>(kind.ghostColor));
            Paint(*copy.Find("Flash"), "cells/base-flash/" + letter, Color::White());
        }
    }

    static void Paint(const SceneObject& object, const std::string& sprite, Color color) {
        for (const Ref<Image>& image : object.GetComponentsInChildren<Image>()) {
            image->SetSprite(Resources::Require<Sprite>(sprite));
            image->color = color;
        }
    }
};

const Registered<PageShelf, SpriteShelf, BundleShelf, CellShelf> registeredShelves;

} // namespace
} // namespace Quarrow::Gallery
