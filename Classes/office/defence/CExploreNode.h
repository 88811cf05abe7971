#pragma once

#include "Classes/office/defence/Exploration.h"
#include "engine/scene/Node.h"

#include <optional>

class CLeadTimer;
class Label;

/// The panel of one civilisation's exploration: who is on it, how long yet, and the button for the next step.
class CExploreNode : public Node {
public:
    static RefPtr<CExploreNode> createWithCivil(int civil);
    CExploreNode();
    ~CExploreNode() override;
    bool initWithCivil(int civil);

    /// Draws it anew if its status has changed.
    void updateViewState();
    /// The player or the clock has changed something, which may concern the other panels too.
    Callback<void()> statusCallback;
    /// The player goes to the shop.
    Callback<void()> leaveCallback;

private:
    void drawHero();
    void drawLayoutWithStatus();
    void drawButton();
    void drawPrice(Node* button);
    void showTime(int secondsLeft);
    int instantPrice() const;

    void onButton();
    void showChoiceHero();
    void startExplore(CHeroData* hero);
    void instantComplete();
    void complete();

    int civil_ = -1;
    std::optional<Exploration::Status> status_;
    int shownSeconds_ = -1;
    RefPtr<Node> heroHolder_, buttonHolder_, countdown_;
    RefPtr<Label> timeLabel_;
    RefPtr<CLeadTimer> leadTimer_;
};
