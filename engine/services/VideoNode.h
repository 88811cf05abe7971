#pragma once

#include "engine/scene/Node.h"

#include <memory>

/// A film in a rectangle, stretched to its size. A missing or unreadable one shows nothing and never completes.
class VideoNode : public Node {
public:
    static RefPtr<VideoNode> create(Size size);
    VideoNode();
    ~VideoNode() override;

    void setFile(std::string_view file);
    void play();
    void pauseFilm();
    void stop();
    bool isPlaying() const;
    /// Seconds; may be set before and while it plays.
    void seek(float seconds);
    float position() const;
    float length() const;

    /// May set a file again and play it.
    void setCompletedHandler(Callback<void()> completed);

    void draw(Renderer& renderer, const Transform& world) override;

protected:
    void animate(float seconds) override;

private:
    struct Film;
    std::unique_ptr<Film> film_;
    Callback<void()> completed_;
};
