#pragma once

#include "engine/scene/Node.h"

/// The row of chapters above the stage map. The very first chapter is not among them.
class ExploreChapterNode : public Node {
public:
    static RefPtr<ExploreChapterNode> createWithChapter(int chapter);

    enum class Notify { No, Yes };
    void setChapter(int chapter, Notify notify);
    Callback<void(int chapter)> chapterChangedCallback;

private:
    bool initWithChapter(int chapter);
    void drawChapterIcons();
    /// If it is one that the player may choose.
    void goToChapter(int chapter);
    /// Also back from one that isn't open yet, which only the lord's book can show.
    void preChapter();
    void nextChapter() { goToChapter(chapter_ + 1); }
    void ButtonChapterIcon(Node* icon) { goToChapter(icon->tag()); }

    int chapter_ = 0;
    RefPtr<Node> chapterIcons_ = Node::create();
};
