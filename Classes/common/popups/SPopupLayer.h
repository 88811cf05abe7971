#pragma once

#include "Classes/common/popups/Popup.h"

/// A pop-up that draws its frame in code. Put everything on the content node, which grows when it is shown.
///
/// `AlertPopupLayer` and `BrownAlertPopupLayer` come with a frame.
class SPopupLayer : public Popup {
public:
    static RefPtr<SPopupLayer> create();
    SPopupLayer();
    ~SPopupLayer() override;

    enum class Entrance { Growing, AtOnce };
    /// On the running scene, above everything.
    void show(BackCode code, Entrance entrance = Entrance::Growing);
    void show(Node* parent, int z, BackCode code, Entrance entrance = Entrance::Growing);
    static constexpr int topZ = 999'999'998;

    /// As large as the window.
    Node* contentNode() const { return content_; }
    /// The panel or box that a subclass draws on; none here.
    Node* frameNode() const { return frame_; }

    /// Called as it closes, however that happens.
    Callback<void()> closeCallback;

protected:
    virtual bool init() { return initWithOpacity(usualDim); }
    /// A second time, it starts with an empty content node.
    virtual bool initWithOpacity(uint8_t dim);
    void setFrameNode(Node* frame);
    void closing() override;

private:
    RefPtr<Node> content_;
    RefPtr<Node> frame_;
};

/// Whether a frame has the button that closes its pop-up.
enum class CloseButton { No, Yes };
