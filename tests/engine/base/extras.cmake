add_test(NAME ${folder}/refused COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 -fsyntax-only -I${CMAKE_SOURCE_DIR}
  ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/refused/WithoutOwner.cpp)
set_tests_properties(${folder}/refused PROPERTIES
  PASS_REGULAR_EXPRESSION "a lambda that captures names the object.*a lambda that captures names the object")
