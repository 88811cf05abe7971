target_sources(${name} PRIVATE Classes/net/replies/ReplyTest.cpp Classes/net/replies/Packed.cpp)
