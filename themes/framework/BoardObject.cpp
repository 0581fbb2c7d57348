/*
 * Writes the level into an optional text label. A board without a label accepts the same calls,
 * and they do nothing.
 */
#include "themes/framework/BoardObject.h"

#include "runtime/scene/FieldList.h"
#include "runtime/text/WorldText.h"

namespace Quarrow::Vexa::Theme {

const Registered<BoardObject, SharedBoardObject> registeredBoardObjects;

void SharedBoardObject::Fields(FieldList& f) {
    f("levelLabel", &SharedBoardObject::levelLabel);
}

void SharedBoardObject::SetLevel(int level) {
    if (levelLabel)
        levelLabel->SetContent(std::to_string(level));
}

void SharedBoardObject::HideLevel() {
    // SetLevel doesn't activate the label again, so it stays hidden through later levels.
    if (levelLabel)
        levelLabel->Object().SetActive(false);
}

} // namespace Quarrow::Vexa::Theme
