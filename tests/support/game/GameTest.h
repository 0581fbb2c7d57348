// A test of the whole game. It fails if an error was logged that it hasn't taken with TakeErrors.
#pragma once

#include "tests/support/StageTest.h"
#include "tests/support/game/ScriptedGame.h"

namespace Quarrow::Testing {

using GameTest = TestOn<ScriptedGame>;

} // namespace Quarrow::Testing
