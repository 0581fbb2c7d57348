# The rooms of the client know each other, so they are one library.
set(sources)
foreach(room analytics app backend game realtime themes tournament ui program/start)
  file(GLOB_RECURSE found CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${room}/*.cpp)
  list(APPEND sources ${found})
endforeach()
add_library(client-parts ${sources})
target_link_libraries(client-parts PUBLIC config runtime)
vexa_join_folders(client-parts)
vexa_precompile(client-parts ${CMAKE_SOURCE_DIR}/runtime/scene/FieldList.h ${CMAKE_SOURCE_DIR}/runtime/scene/Scene.h
                <protocol/config.h> <protocol/profile.h>)

# Templates name components that no code does, so a program gets all of them.
add_library(client INTERFACE)
target_link_libraries(client INTERFACE $<LINK_LIBRARY:WHOLE_ARCHIVE,client-parts>)
add_dependencies(client config-file)
