/*
 * Opens a new copy of the picker for each request and passes the chosen paths on, unless this
 * component is gone by then.
 */
#include "ui/widgets/FileBrowser.h"

namespace Quarrow::Vexa {

namespace {
const Registered<FileBrowser> registeredFileBrowser;
}

void FileBrowser::OpenDialog(FilePicker::Callback callback) const {
    const Ref<FilePicker> dialog = Instantiate(picker);
    dialog->Open(defaultPath, extensions, [browser = Ref(*this), callback](const std::vector<std::string>& paths) {
        if (browser && callback)
            callback(paths);
    });
}

} // namespace Quarrow::Vexa
