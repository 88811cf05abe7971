#pragma once

#include "engine/data/Bytes.h"

/// A number of crests or essences of one kind: a gain or a total, as its reply says.
struct CCrestInfo {
    int resourceId = 0;
    int count = 0;

    void read(ByteReader& reader) {
        resourceId = reader.read<int32_t>();
        count = reader.read<int32_t>();
    }
};
