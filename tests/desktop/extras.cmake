target_compile_definitions(${name} PRIVATE PROJECT_FOLDER="${CMAKE_SOURCE_DIR}")
target_compile_definitions(${name} PRIVATE PLAY_PROGRAM="$<TARGET_FILE:play>")
add_dependencies(${name} play)
