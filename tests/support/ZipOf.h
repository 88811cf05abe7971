/*
 * Writes the entries to an archive in a temporary folder and returns its bytes, which are read
 * before the folder goes.
 */
#pragma once

#include "engine/services/Files.h"
#include "tests/support/TestFolder.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <zip.h>

#include <cstdint>
#include <string>
#include <vector>

struct ZipEntry {
    std::string name;
    std::string content;
    uint32_t mode = S_IFREG | 0644;
};

/// The bytes of an archive with these files.
inline std::string zipOf(const std::vector<ZipEntry>& entries) {
    TestFolder folder;
    std::string file = folder / "made.zip";
    zip_t* archive = zip_open(file.c_str(), ZIP_CREATE, nullptr);
    for (const ZipEntry& entry : entries) {
        // The archive borrows these bytes and reads them in zip_close, so the entries must live
        // until then.
        auto* source = zip_source_buffer(archive, entry.content.data(), entry.content.size(), 0);
        int64_t index = zip_file_add(archive, entry.name.c_str(), source, ZIP_FL_ENC_UTF_8);
        zip_set_file_compression(archive, index, entry.content.size() < 100 ? ZIP_CM_STORE : ZIP_CM_DEFLATE, 0);
        // The Unix mode sits in the upper 16 bits: 0100644 becomes 0x81A40000.
        zip_file_set_external_attributes(archive, index, 0, ZIP_OPSYS_UNIX, entry.mode << 16);
    }
    EXPECT_EQ(zip_close(archive), 0);
    return Files::read(file);
}
