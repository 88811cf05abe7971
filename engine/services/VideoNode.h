#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/Node.h"

#include <memory>
#include <string_view>

/// A film without its sound, stretched to the node's size. It keeps the game's time. A missing or unreadable one shows
/// nothing and never completes.
class VideoNode : public Node {
public:
    static RefPtr<VideoNode> create(Size size);
    VideoNode();
    ~VideoNode() override;

    /// Shows its first picture; `play` sets it going.
    void setFile(std::string_view file);
    void play();
    void pauseFilm();
    /// Back to the start.
    void stop();
    bool isPlaying() const;
    /// Seconds; may be set before and while it plays.
    void seek(float seconds);
    float position() const;
    /// 0 until the film has been opened, which takes a few frames.
    float length() const;

    /// At the film's end. It may set a file again and play it.
    void setCompletedHandler(Callback<void()> completed);

    void draw(Renderer& renderer, const Transform& world) override;

protected:
    void animate(float seconds) override;

private:
    struct Film;

    void readAhead();
    void showPresentPicture();

    std::unique_ptr<Film> film_;
    Callback<void()> completed_;
};
