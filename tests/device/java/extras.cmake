# A Java virtual machine inside the test program, and the activity that it runs. Java finds the game's functions among
# the program's own.
find_package(Java REQUIRED COMPONENTS Development)
set(java_source ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/GameActivity.java)
set(java_classes ${CMAKE_CURRENT_BINARY_DIR}/java)
add_custom_command(OUTPUT ${java_classes}/compiled DEPENDS ${java_source}
  COMMAND ${Java_JAVAC_EXECUTABLE} --release 11 -encoding UTF-8 -d ${java_classes} ${java_source}
  COMMAND ${CMAKE_COMMAND} -E touch ${java_classes}/compiled)
target_sources(${name} PRIVATE ${java_classes}/compiled)
target_compile_definitions(${name} PRIVATE JAVA_CLASSES="${java_classes}")
target_link_libraries(${name} PRIVATE JNI::JVM)
set_target_properties(${name} PROPERTIES ENABLE_EXPORTS ON)
