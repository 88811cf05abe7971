#include "resources/builder/Build.h"

#include "engine/data/Documents.h"

#include <zip.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

/// The client fetches the first version before all others, and then those of its own series.
static constexpr const char* firstVersion = "0_0_1";
static constexpr const char* version = "1_0_0";
static constexpr int picturePack = 1;
static constexpr int soundPack = 2;

namespace {

/// An archive, and what is known of it.
struct Pack {
    std::string digest;
    int64_t kilobytes;
};

std::string dotted(std::string text) {
    std::ranges::replace(text, '_', '.');
    return text;
}

/// A number that changes with the content. The client asks only whether it is another one than before.
int numberOf(const std::string& digest) { return static_cast<int>(std::stoul(digest.substr(0, 7), nullptr, 16)) + 1; }

/// Somebody may be playing: the local server finds the old file until the new one is whole.
template <class Write>
void replace(const fs::path& path, const Write& write) {
    fs::create_directories(path.parent_path());
    fs::path fresh = path;
    fresh += ".new";
    write(fresh);
    fs::rename(fresh, path);
}

void writeText(const fs::path& path, const std::string& text) {
    replace(path, [&](const fs::path& fresh) { std::ofstream(fresh, std::ios::binary) << text; });
}

void writeArchive(const fs::path& path, const BuiltFiles& files) {
    // The library writes no archive without files, so this is what one looks like.
    if (files.empty()) return writeText(path, std::string("PK\5\6", 4) + std::string(18, '\0'));
    int error = 0;
    zip_t* archive = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &error);
    if (!archive) throw std::runtime_error(path.string() + " can't be written");
    for (const auto& [name, file] : files) {
        zip_source_t* source = zip_source_file(archive, file.path.c_str(), 0, -1);
        zip_int64_t index = source ? zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8) : -1;
        if (index < 0) throw std::runtime_error(name + " can't be packed");
        // Pictures, sounds and films are small already.
        bool isText =
            !name.ends_with(".png") && !name.ends_with(".ogg") && !name.ends_with(".mp3") && !name.ends_with(".mp4");
        zip_set_file_compression(archive, static_cast<zip_uint64_t>(index), isText ? ZIP_CM_DEFLATE : ZIP_CM_STORE, 1);
    }
    if (zip_close(archive) != 0) throw std::runtime_error(path.string() + ": " + zip_strerror(archive));
}

/// Writes an archive and its version text, unless they are there already.
Pack writePack(const fs::path& archive, const fs::path& versionText, const BuiltFiles& files) {
    std::string all;
    for (const auto& [name, file] : files) all += name + ' ' + file.digest + '\n';
    std::string digest = digestOf(all);
    if (!fs::exists(archive) || readFile(versionText) != digest) {
        replace(archive, [&](const fs::path& fresh) {
            writeArchive(fresh, files);
            // A build that ends here must not leave the old version beside the new archive.
            fs::remove(versionText);
        });
        writeText(versionText, digest);
    }
    return {std::move(digest), static_cast<int64_t>(fs::file_size(archive) / 1024 + 1)};
}

/// The language pack brings, besides its own files, everything else that ships with the app, so that a device never
/// keeps an old copy of it. Settings and fonts belong to the app alone.
BuiltFiles languageFiles(BuiltFiles files, const BuiltFiles& app) {
    files.insert(app.begin(), app.end());
    std::erase_if(files, [](const auto& entry) {
        const std::string& name = entry.first;
        return name == "deployment.json" || name.ends_with(".ttf") || name.ends_with(".otf");
    });
    return files;
}

struct Packs {
    Pack pictures;
    Pack sounds;
    Pack language;
};

// ---- The lists that the client reads

/// Nothing lies in the first version.
Value firstVersionList() {
    return Value::map({{"ver", dotted(firstVersion)},
                       {"fileCount", 0},
                       {"sizeList", Value::list()},
                       {"sizeListForSound", Value::list()}});
}

Value versionList(const Packs& packs) {
    const int64_t pictures = packs.pictures.kilobytes, sounds = packs.sounds.kilobytes;
    return Value::map({{"ver", dotted(version)},
                       {"fileCount", soundPack},
                       {"sizeList", Value::list({Value::map({{"s", pictures}}), Value::map({{"s", sounds}})})},
                       {"sizeListForSound", Value::list({Value::map({{"num", soundPack}, {"ogg_s", sounds}})})}});
}

Value languageList(const Pack& language) {
    Value sizes = Value::list();
    for (const char* code : {"EN", "KR", "JA", "CH", "SP", "PO", "IN", "DE", "FR"})
        sizes.add(Value::map({{"language", code}, {"s", language.kilobytes}}));
    return Value::map({{"sizeList", sizes}});
}

/// Where the game server is, and which packs go with it.
Value serverEntry(const Packs& packs) {
    Value division = Value::map({{"os", "android"},
                                 {"version", dotted(version)},
                                 {"forcePatchVer", ""},
                                 {"isShowNotice", false},
                                 {"isCoupon", true},
                                 {"isReviewServer", false}});
    Value soundVersion = Value::map({{"ver", dotted(version) + '.' + std::to_string(soundPack)}});
    return Value::map({{"division", Value::list({division})},
                       {"server_addr", "GAME_SERVER"},
                       {"localVer", numberOf(packs.language.digest)},
                       {"initVer", numberOf(digestOf(packs.pictures.digest + packs.sounds.digest))},
                       {"soundResVerList", Value::list({soundVersion})},
                       {"verList", Value::list({Value::map({{"ver", dotted(firstVersion)}}),
                                                Value::map({{"ver", dotted(version)}})})}});
}

/// Whether a server is closed for maintenance: it isn't.
Value maintenanceEntry(const char* server) {
    return Value::map({{"checkOn", false},
                       {"checkTxt", ""},
                       {"isRegularCheck", true},
                       {"checkTime", ""},
                       {"checkTime_android", ""},
                       {"checkTime_onestore", ""},
                       {"checkTime_google", ""},
                       {"clientVer_onestore", ""},
                       {"clientVer_google", ""},
                       {"clientVer_apple", ""},
                       {"server", server}});
}

Value serverList(const Packs& packs) {
    Value server = serverEntry(packs);
    return Value::map({{"division", Value::list({Value::map({{"os", "android"}, {"qaVer", 0}})})},
                       {"check", Value::list({maintenanceEntry("live"), maintenanceEntry("qa")})},
                       {"server_live", server},
                       {"server_qa", server}});
}

void writeList(const fs::path& path, const Value& list) { writeText(path, writeJson(list)); }

}  // namespace

void writeContent(const BuildResult& result, const BuildOptions& options) {
    auto filesOf = [&result](Place place) {
        auto found = result.files.find(place);
        return found == result.files.end() ? BuiltFiles{} : found->second;
    };
    const fs::path root = fs::path(options.pack) / "content";
    const fs::path folder = root / ("VER_" + std::string(version));
    auto versioned = [&](int number, const char* ending, Place place) {
        std::string name = std::string(version) + '_' + std::to_string(number) + ending;
        return writePack(folder / ("resource_" + name + ".zip"), folder / ("version_" + name + ".txt"), filesOf(place));
    };
    const Packs packs{.pictures = versioned(picturePack, "", Place::Pack),
                      .sounds = versioned(soundPack, "_ogg", Place::Sound),
                      .language = writePack(root / "LOCAL/EN/res.zip", root / "LOCAL/EN/version.txt",
                                            languageFiles(filesOf(Place::Language), filesOf(Place::App)))};

    writeList(root / ("VER_" + std::string(firstVersion)) / "list.json", firstVersionList());
    writeList(folder / "list.json", versionList(packs));
    writeList(root / "LOCAL/LOCAL_RES.json", languageList(packs.language));
    writeList(root / "PLQ_CDN_CHECK.json", serverList(packs));
    writeList(root / "PLQ_CDN_WHITE_LIST.json", Value::map({{"whiteList", Value::list()}}));
}
