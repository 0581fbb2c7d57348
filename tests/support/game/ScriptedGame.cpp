#include "tests/support/game/ScriptedGame.h"
