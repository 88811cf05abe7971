target_compile_definitions(${name} PRIVATE PACK_FOLDER="${CMAKE_SOURCE_DIR}/build/pack")
