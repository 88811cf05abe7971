#pragma once

#include "Classes/common/drawing/Touching.h"
#include "Classes/office/OfficeScreen.h"

/// The finger on the war office: it slides the list layer, or its tap goes to the view. While the attack manager lies
/// over the view, both are the manager's.
class OfficeTouches {
public:
    /// Without a view the touch does nothing.
    void begin(const Touch& touch, OfficeScreen* view);
    void move(const Touch& touch);
    void end(const Touch& touch);

    static Glide RevisionViewLayer(const ListSliding& sliding, int position, const std::vector<int>& moveDeltas);

private:
    bool follows(const Touch& touch) const;

    WeakPtr<OfficeScreen> target_;
    int finger_ = 0;
    ListSliding sliding_;
    Vec2 touchStart_;  // or where the last step of the drag ended
    std::vector<int> moveDeltas_;
    bool dragging_ = false;
};
