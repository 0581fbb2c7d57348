/*
 * Taps through a file picker opened on a temporary folder, and checks the rows it lists and the
 * paths it hands back. The fixture fills the folder, opens the dialog and runs a frame before it
 * looks for the picker. The callback's result is optional, so a dialog closed without a choice can
 * be told from one that returned an empty list.
 */
#include "ui/widgets/FileBrowser.h"

#include "tests/support/Finger.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Vexa;
using Names = std::vector<std::string>;

class Browsing : public StageTest {
protected:
    Browsing() {
        // The tag in a file name must appear in its row as plain text.
        for (const char* name : {"b.gz", ".hidden.bson", "notes.txt", "games/<b>.bson", "empty/x.txt"})
            folder.Write(name, "");
        Make("<Object><FileBrowser picker='widgets/FilePicker' defaultPath='" + folder.Path().string() + "'/></Object>")
            ->GetComponent<FileBrowser>()
            ->OpenDialog([this](const Names& paths) { chosen = paths; });
        Frame();
        picker = Scene::FindComponent<FilePicker>()->Object();
    }

    Names Rows() const {
        Names names;
        for (const Ref<Text>& label : picker->Find("Rows")->GetComponentsInChildren<Text>())
            names.push_back(label->Content());
        return names;
    }
    void TapRow(int index) { finger.Tap(Ref(picker->Find("Rows")->Child(index))); }

    TemporaryFolder folder;
    Finger finger{*this};
    Ref<SceneObject> picker;
    std::optional<Names> chosen;
};

TEST_F(Browsing, WalksThroughFoldersToAFile) {
    // Folders come before files, hidden files are listed, and notes.txt is left out. For the same
    // reason the folder with only x.txt counts as empty.
    EXPECT_EQ(Rows(), (Names{"empty", "games", ".hidden.bson", "b.gz"}));
    TapRow(0);
    EXPECT_TRUE(picker->Find("Empty")->IsActive());
    finger.Tap(picker->Find("Back"));
    TapRow(1);
    EXPECT_EQ(Rows(), Names{"<b>.bson"});
    TapRow(0);
    EXPECT_EQ(chosen, Names{folder.Path() / "games/<b>.bson"});
    EXPECT_FALSE(picker);
}

TEST_F(Browsing, ClosingChoosesNothing) {
    finger.Tap(picker->Find("Close"));
    EXPECT_FALSE(picker);
    EXPECT_FALSE(chosen);
}

TEST_F(Browsing, EscapeClosesItToo) {
    Keyboard(*this).Press(Key::Escape);
    EXPECT_FALSE(picker);
}

} // namespace
} // namespace Quarrow::Testing
