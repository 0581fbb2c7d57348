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
# A folder that has been renamed or moved since is configured anew.
cache=build/$preset/CMakeCache.txt
fresh=()
if [[ -e $cache && ! $(sed -n 's/^CMAKE_CACHEFILE_DIR:INTERNAL=//p' "$cache") -ef build/$preset ]]; then
    fresh=(--fresh)
fi
cmake --preset "$preset" --log-level=WARNING "${fresh[@]}"
# In a folder that another compiler has built, CMake has now forgotten the preset's other settings.
if grep -q '^CMAKE_BUILD_TYPE:STRING=$' "$cache"; then
    cmake --preset "$preset" --log-level=WARNING
fi
# After an update of the system, its headers and those of the compiler may be dated before the precompiled ones, which no
# longer fit them.
find "build/$preset" -name '*.pch' | while read -r header; do
    if [[ $(find /usr/include /usr/lib/llvm-*/lib/clang -type f -cnewer "$header" -print -quit) ]]; then
        rm "$header"
    fi
done
cmake --build --preset "$preset" ${1:+--target "$@"}
