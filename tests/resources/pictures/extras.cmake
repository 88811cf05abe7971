target_link_libraries(${name} PRIVATE resource_building)
target_compile_definitions(${name} PRIVATE PROJECT_FOLDER="${CMAKE_SOURCE_DIR}")
# Some tests look at the finished pack.
add_dependencies(${name} pack)
