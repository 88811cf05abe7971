target_link_libraries(${name} PRIVATE resource_building)
target_compile_definitions(${name} PRIVATE RESOURCE_SOURCES="${CMAKE_SOURCE_DIR}/resources")
