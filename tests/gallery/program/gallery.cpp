// Shows the pages of the gallery in a window, or writes pictures of them.
#include "runtime/controls/ScrollView.h"
#include "runtime/device/DesktopHost.h"
#include "runtime/scene/FieldList.h"
#include "tests/gallery/GalleryStage.h"
#include "tests/gallery/Page.h"

#include <cmath>
#include <iostream>

namespace {

using namespace Quarrow;
using namespace Runtime;
using Gallery::GalleryStage;
using Gallery::Page;

// Reads the command line, then either runs a page in a window or saves pictures. Giving a folder
// chooses the pictures: of one page if it is named, otherwise of all pages and then of the sheets.
// The picture functions drive a GalleryStage and report whether it gathered errors, which main
// turns into the exit code.
constexpr const char* usage = "usage: gallery [PAGE] [--screenshots FOLDER [--width PIXELS]]";
constexpr double secondsBeforePicture = 1.35;

struct Options {
    std::string page;
    std::filesystem::path folder;
    int width = 480;
};

Options ReadOptions(std::span<char*> words) {
    Options options;
    for (std::size_t i = 0; i < words.size(); ++i) {
        const std::string_view word = words[i];
        // An option that is the last word has no value, so it falls through to the exception, as
        // does a second page name.
        if (word == "--screenshots" && i + 1 < words.size())
            options.folder = words[++i];
        else if (word == "--width" && i + 1 < words.size())
            options.width = std::clamp(ParseNumber<int>(words[++i]), 160, 1600);
        else if (!word.starts_with('-') && options.page.empty())
            options.page = word;
        else
            throw Exception(usage);
    }
    return options;
}

void Show(std::string_view page) {
    // Locals are destroyed in reverse order, so the clock and the host outlive the loop, and the
    // loop outlives the window.
    const SystemClock clock;
    DesktopHost host;
    const Loop loop({.clock = clock, .host = host, .resourceFolders = GalleryStage::ResourceFolders()});
    Window window("Vexa gallery");
    Page::Open(page);
    window.Run();
}

/// Saves one picture of the page, or several if the page scrolls.
void PhotographPage(GalleryStage& stage, const std::string& name, const std::filesystem::path& folder) {
    const Ref<ScrollView> view = Page::Open(name)->Object().GetComponentInChildren<ScrollView>();
    stage.Play(secondsBeforePicture);
    stage.Screenshot().Save(folder / (name + ".png"));
    // Content 2000 high in a view of 800 fills 2.5 views, rounded up to 3, so 2 more pictures
    // follow. Content that fits needs none.
    const int more = view ? int(std::ceil(view->content->Size().y / view->Object().Size().y)) - 1 : 0;
    for (int step = 1; step <= more; ++step) {
        // In that example the positions are 0.5 and 0, the bottom, and the files end in -2 and -3.
        view->SetNormalizedPosition(Vertical, 1 - float(step) / float(more));
        stage.Frame();
        stage.Screenshot().Save(folder / (name + "-" + std::to_string(step + 1) + ".png"));
    }
}

bool PhotographPages(const Options& options) {
    GalleryStage stage(Gallery::ScreenOfWidth(options.width));
    if (!options.page.empty())
        PhotographPage(stage, options.page, options.folder);
    else
        for (const Ref<Page>& page : Page::All())
            PhotographPage(stage, page->Name(), options.folder);
    // Errors are looked at only here, so a page that reports some does not keep the others from
    // being saved.
    return stage.TakeErrors().empty();
}

/// Saves a picture of each sheet at two pixels per unit. Sheets are wider than a phone.
bool PhotographSheets(const std::filesystem::path& folder) {
    GalleryStage stage;
    for (const std::string& path : Resources::List("sheets", ".xml")) {
        const Ref<SceneObject> sheet = Resources::LoadTemplate(path)->Instantiate();
        stage.Resize(sheet->Size() * 2.0f);
        stage.Frames(2);
        stage.Screenshot().Save(folder / (path + ".png"));
        // Otherwise this sheet would still be there in the picture of the next one.
        sheet->Destroy();
    }
    return stage.TakeErrors().empty();
}

} // namespace

int main(int count, char** words) {
    try {
        const Options options = ReadOptions({words + 1, words + count});
        // The sheets are left out if a page is named, and also if the pages had errors, since the
        // && stops there.
        if (!options.folder.empty())
            return PhotographPages(options) && (!options.page.empty() || PhotographSheets(options.folder)) ? 0 : 1;
        Show(options.page.empty() ? Page::index : options.page);
    } catch (const std::exception& exception) {
        std::cerr << exception.what() << '\n';
        return 1;
    }
}
