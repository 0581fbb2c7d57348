/*
 * Lists a folder as rows of buttons and reports the file that is clicked. Open stores the
 * extensions and the callback, then shows the first folder. A click on a folder row leads back
 * into ShowFolder, which rebuilds the list; one on a file row leads to Choose, which closes the
 * window and calls back.
 */
#include "ui/widgets/FilePicker.h"

#include <set>

namespace Quarrow::Vexa {

namespace {

namespace fs = std::filesystem;

const Registered<FilePicker> registeredFilePicker;

struct Listing {
    // A directory is read in no particular order; the sets sort the rows by path.
    std::set<fs::path> folders, files;
    std::error_code failure;
};

Listing ListFolder(const fs::path& folder, const std::vector<std::string>& extensions) {
    Listing listing;
    // These forms report an error in `failure` instead of throwing. An error also turns the
    // iterator into the end, so the loop stops with what it has found.
    for (fs::directory_iterator entry(folder, listing.failure); entry != end(entry); entry.increment(listing.failure)) {
        std::error_code unreadable;
        // Files are compared by their last extension, case included: "a.bson.gz" counts as ".gz",
        // and "a.GZ" doesn't.
        if (entry->is_directory(unreadable))
            listing.folders.insert(*entry);
        else if (std::ranges::count(extensions, entry->path().extension().string()))
            listing.files.insert(*entry);
    }
    return listing;
}

} // namespace

void FilePicker::Fields(FieldList& f) {
    f("pathLabel", &FilePicker::pathLabel)("emptyLabel", &FilePicker::emptyLabel)("list", &FilePicker::list);
    f("folderRow", &FilePicker::folderRow)("fileRow", &FilePicker::fileRow);
    // Up at the root lists the root again, since that is its own parent path.
    f.Operation("Up", &FilePicker::Up).Operation("Close", &FilePicker::Close);
}

void FilePicker::Open(fs::path startFolder, std::vector<std::string> shownExtensions, Callback callback) {
    extensions = std::move(shownExtensions);
    onChosen = std::move(callback);
    ShowFolder(std::move(startFolder));
}

// The path comes by value, because a row's handler may be the caller, and the rows are destroyed
// here along with the paths they hold.
void FilePicker::ShowFolder(fs::path path) {
    folder = std::move(path);
    for (const Ref<SceneObject>& row : list->content->Children())
        row->Destroy();
    const Listing listing = ListFolder(folder, extensions);
    for (const fs::path& inner : listing.folders)
        AddRow(folderRow, inner, &FilePicker::ShowFolder);
    for (const fs::path& file : listing.files)
        AddRow(fileRow, file, &FilePicker::Choose);
    list->SetNormalizedPosition(Vertical, 1);
    pathLabel->SetContent(folder.string());
    emptyLabel->SetContent(listing.failure ? listing.failure.message() : "Nothing to pick here");
    emptyLabel->Object().SetActive(listing.folders.empty() && listing.files.empty());
}

void FilePicker::AddRow(const Ref<Button>& sample, const fs::path& path, void (FilePicker::*use)(fs::path)) {
    const Ref<Button> row = Instantiate(sample, list->content);
    row->Object().GetComponentInChildren<Text>()->SetContent(path.filename().string());
    row->OnClick.Add(this, [this, use, path] { (this->*use)(path); });
}

void FilePicker::Choose(fs::path file) {
    Close();
    // The callback is moved out before it is called, so another click can't report a second file.
    if (const Callback callback = std::exchange(onChosen, {}))
        callback({file.string()});
}

} // namespace Quarrow::Vexa
