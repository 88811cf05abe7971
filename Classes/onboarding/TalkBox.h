#pragma once

#include "engine/scene/Layer.h"

class RichText;

/// One or two figures over the darkened screen, whose lines are typed into a box. A touch on the box completes the
/// line, the next one goes on.
class TalkBox : public Layer {
public:
    /// So far below its place it still shows two lines, and shades the whole screen.
    static constexpr float deepestDrop = 100;

    /// The pages are the "communications" of an entry in the tutorial's table. `done` runs once, after the last line,
    /// and decides what becomes of the box.
    static RefPtr<TalkBox> create(const Value& pages, Callback<void()> done);

    /// A line as rich text: "_" breaks it, and what stands in square brackets is large and red.
    static std::string markUp(std::string_view line);

private:
    bool init(const Value& pages, Callback<void()> done);
    void drawTalkBoxGuide();
    void drawSpeakers();
    void drawTalkBox();
    void beginLine();
    void type();
    void NextButtonCB();
    const Value& page() const { return pages_[page_]; }

    Value pages_;
    Callback<void()> done_;
    int page_ = 0;
    int line_ = 0;
    std::string words_;
    int typed_ = 0;  // characters
    WeakPtr<RichText> text_;
};
