# A Java virtual machine inside the test program, which has nothing of the game itself: the activity loads the library.
java_classes(${name} device/java/GameActivity.java library/PlayingActivity.java)
add_dependencies(${name} library)
target_link_libraries(${name} PRIVATE localserver)
target_compile_definitions(${name} PRIVATE LIBRARY_FOLDER="$<TARGET_FILE_DIR:library>"
  PACK_FOLDER="${CMAKE_SOURCE_DIR}/build/pack")
