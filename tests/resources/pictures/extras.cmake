pkg_check_modules(PAINTING REQUIRED IMPORTED_TARGET cairo cairo-ft harfbuzz)
foreach(source Build ContactSheets Content Figures Painter Pictures Portraits Recipe RecipePainter Sheet Sources)
  target_sources(${name} PRIVATE ${CMAKE_SOURCE_DIR}/resources/builder/${source}.cpp)
endforeach()
target_link_libraries(${name} PRIVATE PkgConfig::PAINTING)
target_compile_definitions(${name} PRIVATE PROJECT_FOLDER="${CMAKE_SOURCE_DIR}")
# Some tests look at the finished pack.
add_dependencies(${name} pack)
