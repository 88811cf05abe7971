# Only what builds tables and texts: the painters and synthesisers take long to compile.
foreach(source Sources TableKeys TableSource Tables Texts)
  target_sources(${name} PRIVATE ${CMAKE_SOURCE_DIR}/resources/builder/${source}.cpp)
endforeach()
target_compile_definitions(${name} PRIVATE RESOURCE_SOURCES="${CMAKE_SOURCE_DIR}/resources")
