#pragma once

#include "engine/scene/Node.h"

#include <string_view>

class Label;
class Shapes;

/// A turning wheel with a text, over everything.
class BusyIndicator : public Node {
public:
    static RefPtr<BusyIndicator> create();
    BusyIndicator();

    void setText(std::string_view text);

private:
    WeakPtr<Shapes> panel_;
    WeakPtr<Label> label_;
};

/// How far a download has come, near the lower edge of the screen.
class DownloadBar : public Node {
public:
    static RefPtr<DownloadBar> create();
    DownloadBar();

    /// Below 0 the download has failed.
    void show(std::string_view text, int percent);

private:
    WeakPtr<Shapes> filling_;
    WeakPtr<Label> label_;
};
