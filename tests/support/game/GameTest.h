// A test of the whole game. An error that is logged and that the test doesn't take fails it.
#pragma once

#include "tests/support/StageTest.h"
#include "tests/support/game/ScriptedGame.h"

namespace Quarrow::Testing {

using GameTest = TestOn<ScriptedGame>;

} // namespace Quarrow::Testing
