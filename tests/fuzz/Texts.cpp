#include "engine/base/Log.h"
#include "engine/data/Bytes.h"
#include "engine/data/Format.h"
#include "engine/data/Utf.h"
#include "engine/data/Value.h"

#include <cstdlib>

// Broken texts, patterns and records: lengths and cuts agree with each other, and nothing reads past the end.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    setLogSink([](std::string_view) {});
    std::string_view text(reinterpret_cast<const char*>(data), size);
    auto check = [](bool holds) {
        if (!holds) std::abort();
    };

    formatted(text, 1, "text", 2.5, ~0ull, -3);
    formatted(text, 2.5f, 2.5, "text");
    Value value(text);
    check(value.toBool() || value.toDouble() == 0);
    value.toInt();
    value.toFloat();

    std::string whole = Utf::fromUtf16(Utf::toUtf16(text));
    check(Utf::length(whole) == Utf::length(text));
    check(Utf::fromUtf16(Utf::toUtf16(whole)) == whole);
    if (size == 0) return 0;
    size_t cut = data[0];
    std::string_view start = Utf::fitting(whole, cut);
    check(start.size() <= cut && (whole.size() <= cut || start.size() + 4 > cut));
    check(Utf::firstCharacters(whole, Utf::length(start)) == start);

    ByteReader reader(text);
    while (reader.ok() && reader.remaining()) {
        switch (reader.read<uint8_t>() % 5) {
            case 0:
                reader.read<int64_t>();
                break;
            case 1:
                reader.text(reader.read<uint8_t>());
                break;
            case 2:
                reader.text16(reader.read<uint16_t>());
                break;
            case 3:
                reader.bytes(reader.read<uint32_t>());
                break;
            default:
                reader.skip(reader.read<uint64_t>());
                break;
        }
    }
    ByteWriter writer;
    writer.text(text, cut);
    writer.text16(text, cut);
    check(writer.size() == cut * 3);
    return 0;
}
