#pragma once

#include "engine/data/Format.h"
#include "engine/scene/Node.h"

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

/// Screens from layout files. Their format is described in resources/README.md.
namespace Layouts {

/// The node tree of "NAME.layout", new with each call; none when it is missing or broken.
RefPtr<Node> load(std::string_view name);
/// Every tree passes through this before it is returned: the game puts its texts in.
void setTextHook(std::function<void(Node* root)> hook);
/// Forgets the parsed files: after new ones were installed.
void clearCache();

/// A part of a layout that must be there: `Layouts::part<Button>(root, "OKButton")`. When it is missing or of another
/// kind, the answer is an empty widget that shows nothing but can be used, the same each time, and one line in the log.
template <class T>
T* part(Node* root, std::string_view name);
/// The numbered parts "%s_%02d" from 01 on, up to the first that is missing.
template <class T>
std::vector<T*> parts(Node* root, std::string_view name);

/// For `part`: the widget that stands in for a missing one, or none yet.
Node* standIn(Node* root, std::string_view name);
/// Notes the gap, and has a widget stand in for as long as the root lives.
void setStandIn(Node* root, std::string_view name, Node* widget);

}  // namespace Layouts

/// The movements that come with a layout. It belongs to the layout's root, and plays one part at a time.
class Timeline : public Ref {
public:
    /// None when the layout has no timeline.
    static Timeline* of(Node* root);

    /// Plays a named part once from its first frame, as an action of the root; `finished` comes at its last frame.
    /// False when there is no such part. What has reached its last key is not moved any further: a screen may do so
    /// then.
    bool play(std::string_view part, Callback<void()> finished = {});
    void stop();
    bool isPlaying() const;
    /// In seconds; 0 when there is no such part.
    float length(std::string_view part) const;

    struct Data;
    Timeline(Node* root, std::shared_ptr<const Data> data);
    ~Timeline() override;

private:
    WeakPtr<Node> root_;
    RefPtr<Action> playing_;
    std::shared_ptr<const Data> data_;
};

template <class T>
T* Layouts::part(Node* root, std::string_view name) {
    if (T* found = root ? root->findBelow<T>(name) : nullptr) return found;
    if (T* empty = dynamic_cast<T*>(standIn(root, name))) return empty;
    RefPtr<T> empty = make<T>();
    setStandIn(root, name, empty);
    return empty;
}

template <class T>
std::vector<T*> Layouts::parts(Node* root, std::string_view name) {
    std::vector<T*> found;
    while (T* next = root ? root->findBelow<T>(formatted("%s_%02d", name, found.size() + 1)) : nullptr)
        found.push_back(next);
    return found;
}
