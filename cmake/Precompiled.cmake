# Most of the time that a small source file takes to compile goes into these headers.
function(vexa_precompile target)
  target_precompile_headers(${target} PRIVATE <algorithm> <chrono> <filesystem> <functional> <map> <memory> <mutex>
                            <optional> <set> <span> <string> <unordered_map> <vector> ${ARGN})
endfunction()
