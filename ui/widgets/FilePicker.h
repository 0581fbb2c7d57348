// A window for choosing a file. It lists the folders inside a folder, and its files with certain extensions, including
// hidden ones.
#pragma once

#include "app/Names.h"
#include "runtime/controls/Button.h"
#include "runtime/controls/ScrollView.h"
#include "runtime/text/Text.h"

#include <filesystem>

namespace Quarrow::Vexa {

/// The component is on the root of the template "widgets/FilePicker", which has a canvas of its own. Choosing a file or
/// closing the window destroys it.
class FilePicker : public Component {
public:
    using Callback = std::function<void(const std::vector<std::string>& paths)>;

    static void Fields(FieldList& f);

    /// Extensions include the dot.
    void Open(std::filesystem::path startFolder, std::vector<std::string> shownExtensions, Callback callback);

private:
    void ShowFolder(std::filesystem::path path);
    void AddRow(const Ref<Button>& sample, const std::filesystem::path& path,
                void (FilePicker::*use)(std::filesystem::path));
    void Choose(std::filesystem::path file);
    void Up() { ShowFolder(folder.parent_path()); }
    void Close() { Object().Destroy(); }

    Ref<Text> pathLabel, emptyLabel;
    Ref<ScrollView> list;
    Ref<Button> folderRow, fileRow;

    std::filesystem::path folder;
    std::vector<std::string> extensions;
    Callback onChosen;
};

} // namespace Quarrow::Vexa
