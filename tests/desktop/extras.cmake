target_compile_definitions(${name} PRIVATE PROJECT_FOLDER="${CMAKE_SOURCE_DIR}")
