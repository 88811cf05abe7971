#pragma once

#include "Classes/app/BackKeyTarget.h"
#include "Classes/common/popups/Popup.h"

#include <array>

class Button;
class CGuildEmblemPartsTableView;
class GuildEmblemNode;

/// The editor of a guild's emblem: a tab each for frames, backgrounds and marks. While a guild is founded, the back
/// key confirms like its button; the office's own view of it is left without saving.
class GuildEmblemLayer : public Popup, public BackKeyTarget {
public:
    static RefPtr<GuildEmblemLayer> create();
    GuildEmblemLayer();
    ~GuildEmblemLayer() override;
    bool init();

    /// For a new guild the choice is only handed back; a change goes to the server first.
    enum class EViewState : int { Change = 1, Founding = 2 };
    void setViewState(EViewState state);
    void setEmblemWithData(int frame, int background, int mark);
    /// The editor closes after it. A part that was never chosen is `GuildEmblemNode::notSet`.
    Callback<void(int frame, int background, int mark)> resultCallback;

    void didTouchConfirmButton();
    void didTouchCancelButton() override { didTouchConfirmButton(); }
    void didPressBackKey() override { didTouchConfirmButton(); }
    void onTouchEnded(Touch& touch) override;

private:
    void drawEmblem();
    void showTab(int kind);
    void selectSlot(int slot);
    void didChangePart(int kind, int id);
    void updateEmblemStateToServer();
    void finish();

    EViewState viewState_ = EViewState::Founding;
    int currentTab_ = 0;
    RefPtr<Node> root_;
    RefPtr<Button> confirmButton_;
    RefPtr<GuildEmblemNode> emblem_;
    std::array<RefPtr<CGuildEmblemPartsTableView>, 3> grids_;
};
