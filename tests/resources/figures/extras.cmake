# The languages of figures, sounds and films are tested on small sources, everything else on the finished pack.
pkg_check_modules(PAINTING REQUIRED IMPORTED_TARGET cairo cairo-ft harfbuzz)
foreach(source Build Figures MediaFile Painter Portraits Recipe RecipePainter Sheet SoundFile SoundSource Sources Synth TableSource)
  target_sources(${name} PRIVATE ${CMAKE_SOURCE_DIR}/resources/builder/${source}.cpp)
endforeach()
target_link_libraries(${name} PRIVATE PkgConfig::PAINTING)
target_compile_definitions(${name} PRIVATE PACK_FOLDER="${CMAKE_SOURCE_DIR}/build/pack")
add_dependencies(${name} pack)
