#!/usr/bin/env bash
# Installs what is missing, then configures the given preset and builds the targets named behind it, or everything.
set -euo pipefail
cd "$(dirname "$0")/.."

cmake/install.sh
preset=$1
shift
mkdir -p build
exec 9>"build/$preset.lock" # two builds in one folder would spoil it
flock 9
cmake --preset "$preset" --log-level=WARNING
# In a folder that another compiler has built, CMake has now forgotten the preset's other settings.
if grep -q '^CMAKE_BUILD_TYPE:STRING=$' "build/$preset/CMakeCache.txt"; then
    cmake --preset "$preset" --log-level=WARNING
fi
cmake --build --preset "$preset" ${1:+--target "$@"}
