# The languages of figures, sounds and films are tested on small sources, everything else on the finished pack.
target_link_libraries(${name} PRIVATE resource_building)
target_compile_definitions(${name} PRIVATE PACK_FOLDER="${CMAKE_SOURCE_DIR}/build/pack")
add_dependencies(${name} pack)
