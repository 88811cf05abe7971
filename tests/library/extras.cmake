# A Java virtual machine inside the test program, which has nothing of the game itself: the activity loads the library.
java_classes(${name} library/GameActivity.java)
add_dependencies(${name} library)
target_link_libraries(${name} PRIVATE localserver)
target_compile_definitions(${name} PRIVATE LIBRARY_FOLDER="$<TARGET_FILE_DIR:library>"
  PACK_FOLDER="${CMAKE_SOURCE_DIR}/build/pack")

# Whoever builds the library for a phone has none of the packages that only the rest needs.
add_test(NAME library/alone COMMAND ${CMAKE_COMMAND} -G Ninja -S ${CMAKE_SOURCE_DIR}
  -B ${CMAKE_CURRENT_BINARY_DIR}/library/alone -DLIBRARY_ONLY=ON -DCMAKE_DISABLE_FIND_PACKAGE_GTest=ON
  -DCMAKE_DISABLE_FIND_PACKAGE_benchmark=ON -DCMAKE_DISABLE_FIND_PACKAGE_Java=ON)
