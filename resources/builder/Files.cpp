/*
 * Makes one task for each font and each shader source. A file's content is read only when its
 * task's function runs, and what it writes goes to the app's own files, not to the pack.
 */
#include "resources/builder/Builder.h"

/// The game's fonts by the names that it knows them by. They come from the packages in tools/packages.txt.
static constexpr std::pair<const char*, const char*> fonts[] = {
    {"RixHeadGulimEB.ttf", "/usr/share/fonts/truetype/nanum/NanumSquareRoundEB.ttf"},
    {"NotoSansCJKsc-Bold.otf", "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc"},
};

std::vector<Task> fileTasks() {
    std::vector<Task> tasks;
    for (auto [name, file] : fonts) {
        tasks.push_back({std::string("font ") + name, {}, [name, file](Output& output) {
                             // The captured pointers outlive this function, since they point to
                             // string literals.
                             const std::string font = readFile(file);
                             // Empty content counts as missing, so no font of zero bytes gets
                             // through.
                             if (font.empty()) throw std::runtime_error(std::string(file) + " is missing");
                             output.write(Place::App, name, font);
                         }});
    }
    const std::string folder = "shaders/";
    for (const std::string& file : sourcesIn(folder, "sh")) {
        tasks.push_back({file, {file}, [file, folder](Output& output) {
                             // Cuts off the folder's 8 characters: "shaders/sky.sh" is written as
                             // "sky.sh".
                             output.write(Place::App, file.substr(folder.size()), readSource(file));
                         }});
    }
    return tasks;
}
