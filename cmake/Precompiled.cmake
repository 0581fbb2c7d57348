# Most of the time that a small source file takes to compile goes into these headers.
function(vexa_precompile target)
  target_precompile_headers(${target} PRIVATE <algorithm> <chrono> <filesystem> <functional> <map> <memory> <mutex>
                            <optional> <set> <span> <string> <unordered_map> <vector> ${ARGN})
endfunction()

# The rest goes into the templates that every file instantiates anew, so the files of a folder are compiled as one. What
# a file keeps to itself therefore needs a name that is unique in its folder. A second argument is the most files that are
# joined: a whole build takes longer then, but a small change less.
function(vexa_join_folders target)
  set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
  get_target_property(sources ${target} SOURCES)
  foreach(source IN LISTS sources)
    cmake_path(ABSOLUTE_PATH source OUTPUT_VARIABLE folder)
    cmake_path(GET folder PARENT_PATH folder)
    cmake_path(RELATIVE_PATH folder BASE_DIRECTORY ${CMAKE_SOURCE_DIR})
    string(MAKE_C_IDENTIFIER ${folder} group)
    if(ARGC GREATER 1)
      math(EXPR part "0${files_in_${group}} / ${ARGV1}")
      math(EXPR files_in_${group} "0${files_in_${group}} + 1")
      string(APPEND group _${part})
    endif()
    set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${group})
  endforeach()
endfunction()
