// Lets a developer pick a recorded file.
#pragma once

#include "ui/widgets/FilePicker.h"

namespace Quarrow::Vexa {

/// <FileBrowser picker="widgets/FilePicker"/>
class FileBrowser : public Component {
public:
    static void Fields(FieldList& f) {
        f("picker", &FileBrowser::picker)("defaultPath", &FileBrowser::defaultPath);
        f("extensions", &FileBrowser::extensions);
    }

    /// Opens a picker, and calls back with the path that was chosen. There is no callback when the picker is closed
    /// without a choice.
    void OpenDialog(FilePicker::Callback callback) const;

private:
    Ref<FilePicker> picker;
    std::string defaultPath = "/";
    std::vector<std::string> extensions{".bson", ".gz"};
};

} // namespace Quarrow::Vexa
