// A canvas of two pixels to the unit, with a finger and a keyboard.
#pragma once

#include "runtime/controls/EventSystem.h"
#include "tests/support/Finger.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Testing {

// Base for tests of controls. The 640 by 1200 pixels make 320 by 600 units, the measure used in
// the markup.
class ControlsTest : public StageTest {
protected:
    static constexpr float pixelsPerUnit = 2;

    ControlsTest() : StageTest({640, 1200}) {}

    // Each call makes a new canvas, and Find and Get look in that one from then on. Keep a Ref to
    // whatever is still needed from the one before.
    void Show(const std::string& objects) {
        canvas = Make("<Object name='Canvas'> <Canvas mode='overlay'/>" + objects + "</Object>");
        Frame();
    }
    Ref<Runtime::SceneObject> Find(std::string_view name) const { return canvas->Find(name); }
    template <class T>
    Ref<T> Get(std::string_view name) const {
        return Find(name)->GetComponent<T>();
    }
    // Gives an empty string when nothing is selected.
    std::string SelectedName() const {
        const Ref<Runtime::Control> selected = Runtime::EventSystem::Selected();
        return selected ? selected->Object().Name() : "";
    }

    void Note(const std::string& word) { heard += (heard.empty() ? "" : " ") + word; }
    /// What was noted since the last call.
    std::string Heard() { return std::exchange(heard, {}); }

    Ref<Runtime::SceneObject> canvas;
    // Each has its own pointer number, so both can be down at once.
    Finger finger{*this}, second{*this, 1};
    Keyboard keyboard{*this};

private:
    std::string heard;
};

} // namespace Quarrow::Testing
