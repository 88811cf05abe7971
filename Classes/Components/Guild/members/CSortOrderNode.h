#pragma once

#include "engine/scene/Node.h"

#include <array>

class Button;

namespace GuildLayer {

/// The drop-down by which guild lists are sorted: two keys, each in both directions. It lies around its position.
class CSortOrderNode : public Node {
public:
    static RefPtr<CSortOrderNode> create();
    CSortOrderNode();
    ~CSortOrderNode() override;
    bool init();

    /// The picture of each entry's words. The first entry is chosen, and the list closed.
    void resetState(const std::array<std::string_view, 4>& pictures);
    /// Also for the entry that was chosen already.
    Callback<void(int entry)> callback;

private:
    void updateState(size_t chosen);
    void didTouchOrderButton(size_t entry);
    bool didBeginTouch(const Touch& touch);

    RefPtr<Button> base_;
    RefPtr<Node> list_;
    std::vector<RefPtr<Button>> entries_;
};

}  // namespace GuildLayer
