#pragma once

#include "Classes/data/records/Record.h"

class ByteReader;

/// A crest, an essence or another thing that is counted.
class CResourceItem : public Record {
public:
    void init(int resource, int count = 0, int type = 0);
    /// From the server's packed record.
    void read(ByteReader& reader);
    static constexpr size_t packedSize = 8;

    int resourceId = 0;
    int resourceCount = 0;
    int itemType = 0;

    /// Tells the server its count.
    void updateResource();

    int64_t listKey() const { return resourceId; }
};
