#include "engine/DravixEngine.h"

#include <gtest/gtest.h>
