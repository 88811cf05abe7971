#pragma once

#include "engine/scene/Node.h"

/// How a finger moves the list layer of a view.
struct ListSliding {
    enum class Axis { Horizontal, Vertical };

    /// Along which a touch becomes a drag, and so is no tap.
    Axis axis = Axis::Vertical;
    /// The layer follows the finger and comes to rest on a multiple of this. With 0 it stays: its table scrolls itself.
    int cell = 0;
    int count = 0;
};

/// One view of the war office: its state and its drawing.
///
/// A new one is made each time the view is drawn, and it ends when another is drawn or the office begins to close. So
/// make it the owner of replies, timers and delayed steps, and none of them comes late. It draws onto the office's two
/// layers, not onto itself.
class OfficeScreen : public Node {
public:
    /// Title and resource bar are there. The layers still hold the view before: most begin with `clearLayers`.
    virtual void drawView() {}
    /// After `drawView`, when the office has opened on this view.
    virtual void didOpen() {}

    virtual ListSliding listSliding() const { return {}; }
    /// A touch that no button has taken and that was no drag. For a table, ask `CMyTableView::getTouchTableItemIndex`,
    /// and give it the same `tapReach`.
    virtual void didTap(Vec2) {}
    /// Further than this, a touch is a drag.
    static constexpr float tapReach = 8;

    /// The attack manager or the hire of mercenaries has gone from over this view, and the list layer is empty.
    virtual void didCloseTeamScreen() {}
};
