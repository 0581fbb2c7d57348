#!/usr/bin/env bash
# Installs what is missing, then configures the given preset and builds the targets named behind it, or everything.
set -euo pipefail
cd "$(dirname "$0")/.."

cmake/install.sh
preset=$1
shift
cmake --preset "$preset" --log-level=WARNING
cmake --build --preset "$preset" ${1:+--target "$@"}
