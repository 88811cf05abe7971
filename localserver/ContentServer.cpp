/*
 * Answers each request with a file found below one folder, or with 404. A file that isn't a .json
 * list goes out as it is; a list first gets the game server's address in place of the mark, then
 * the entries set with change. These are kept in memory and applied anew at each request, so the
 * files on disk stay as they are.
 */
#include "localserver/ContentServer.h"

#include "engine/data/Documents.h"
#include "engine/services/Files.h"

#include <filesystem>

namespace {

/// Stands in the lists where the address of the game server belongs.
constexpr std::string_view gameServerMark = "GAME_SERVER";
constexpr std::string_view languagesFolder = "/LOCAL/";

void replaceAll(std::string& text, std::string_view what, std::string_view by) {
    // The search goes on behind the inserted text, so an address that itself held the mark
    // wouldn't be replaced without end.
    for (size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += by.size())
        text.replace(at, what.size(), by);
}

// Replaces the value wherever the key stands, at any depth: key "a" with 9 turns
// {"a":1,"b":[{"a":2}]} into {"a":9,"b":[{"a":9}]}. It adds no key that is missing, and doesn't
// search the new value.
Value withEntry(const Value& tree, std::string_view key, const Value& value) {
    Value result = tree;
    for (const auto& [name, each] : tree.entries()) result.set(name, name == key ? value : withEntry(each, key, value));
    for (int i = 0; i < std::ssize(tree.items()); ++i) result.set(i, withEntry(tree[i], key, value));
    return result;
}

}  // namespace

ContentServer::ContentServer(std::string_view folder, std::string_view gameServer, uint16_t port)
    : folder_(std::filesystem::absolute(folder)), gameServer_(gameServer), web(port) {
    web.answer("*", [this](const WebServer::Request& request) {
        auto content = file(request.path.substr(0, request.path.find('?')));
        return content ? WebServer::Reply{.body = std::move(*content)} : WebServer::Reply{.status = 404};
    });
}

std::optional<std::string> ContentServer::file(std::string_view path) const {
    if (path.find("/../") != std::string_view::npos) return std::nullopt;
    std::string found = find(std::string(path));
    if (found.empty()) return std::nullopt;
    std::string content = Files::read(found);
    if (!found.ends_with(".json")) return content;
    replaceAll(content, gameServerMark, gameServer_);
    return changed(path, std::move(content));
}

void ContentServer::change(std::string_view list, std::string_view key, Value value) {
    std::lock_guard lock(mutex_);
    changes_.push_back({std::string(list), std::string(key), std::move(value)});
}

std::string ContentServer::changed(std::string_view path, std::string content) const {
    std::lock_guard lock(mutex_);
    for (const Change& change : changes_)
        if (path.ends_with("/" + change.list))
            content = writeJson(withEntry(readJson(content, change.list), change.key, change.value));
    return content;
}

std::string ContentServer::find(std::string path) const {
    // Players of all languages get the same pack.
    if (size_t code = path.find(languagesFolder); code != std::string::npos) {
        code += languagesFolder.size();
        if (size_t end = path.find('/', code); end != std::string::npos) path.replace(code, end - code, "EN");
    }
    // The content servers of the world keep their files in different folders; here all of these lead to the same.
    while (!path.empty()) {
        if (Files::exists(folder_ + path)) return folder_ + path;
        // Drops one leading folder at a time, so the longest path that exists wins: "/x/y/a.json",
        // then "/y/a.json", then "/a.json". After that nothing is left and the loop ends.
        path.erase(0, path.find('/', 1));
    }
    return "";
}
