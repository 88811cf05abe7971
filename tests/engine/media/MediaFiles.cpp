/*
 * Makes a temporary folder, puts it first among the search folders and deletes it at the end.
 */
#include "MediaFiles.h"

#include "engine/services/Files.h"

#include <gtest/gtest.h>
#include <cstdlib>
#include <filesystem>

MediaFiles::MediaFiles() {
    // mkdtemp writes the folder's name over the six X, so the string can't be const.
    std::string pattern = std::filesystem::temp_directory_path() / "media-XXXXXX";
    folder_ = std::string(mkdtemp(pattern.data())) + "/";
    Files::addSearchFolder(folder_, true);
}

MediaFiles::~MediaFiles() {
    Files::setSearchFolders({});
    std::filesystem::remove_all(folder_);
}

void MediaFiles::make(std::string arguments) const {
    for (size_t at; (at = arguments.find("FOLDER/")) != std::string::npos;) arguments.replace(at, 7, folder_);
    const std::string command = "ffmpeg -nostdin -loglevel error -y " + arguments;
    ASSERT_EQ(std::system(command.c_str()), 0) << command;
    // An earlier search may have remembered that the new file was missing.
    Files::forgetLookups();
}

void MediaFiles::write(const std::string& name, const std::string& content) const {
    ASSERT_TRUE(Files::write(path(name), content));
}
