/*
 * Plays a film by reading a few pictures ahead in the background and showing the one that is due
 * by the node's own clock. `seek` makes a new reader and starts the first reading; each finished
 * reading starts the next until enough pictures wait, and `animate` moves the clock, shows what is
 * due and reads on. The reader also serves as a mark: a result from any but the present one is
 * dropped. Pictures that were replaced go back to the reader for reuse.
 */
#include "engine/services/VideoNode.h"

#include "engine/base/Background.h"
#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/services/Files.h"
#include "engine/services/FilmReader.h"

#include <algorithm>
#include <deque>
#include <string>
#include <utility>
#include <vector>

namespace {

/// Pictures read in one go, and how many may be left when the next reading starts: a tenth of a second either way.
constexpr int readAtOnce = 4;
constexpr size_t enoughAhead = 3;

}  // namespace

struct VideoNode::Film {
    std::string name;
    std::string path;
    bool playing = false;
    double position = 0;
    double length = 0;

    /// One for each jump. Whoever reads for an older one reads in vain.
    std::shared_ptr<FilmReader> reader;
    // In the order of their start times, the next one due in front.
    std::deque<FilmReader::Picture> ahead;
    std::vector<Image> shown;
    bool reading = false;
    bool readToEnd = false;
    /// Its time stands still until there is something to see.
    bool started = false;

    RefPtr<Texture> texture;
};

RefPtr<VideoNode> VideoNode::create(Size size) {
    auto node = make<VideoNode>();
    node->setContentSize(size);
    return node;
}

VideoNode::VideoNode() : film_(std::make_unique<Film>()) {}
VideoNode::~VideoNode() = default;

void VideoNode::setFile(std::string_view file) {
    RefPtr<Texture> picture = film_->texture;
    film_ = std::make_unique<Film>();
    film_->name = file;
    film_->path = Files::resolve(file);
    setAnimated(false);
    // The new film is still without a picture here, so a missing file shows nothing instead of the
    // old film.
    if (film_->path.empty()) return reportMissing("film", file);
    // The old picture stays until the new one is there, so that a film in a loop doesn't flicker.
    film_->texture = picture;
    seek(0);
}

void VideoNode::play() {
    if (film_->path.empty()) return;
    // After its end the film starts over; after a pause it goes on where it stood.
    if (film_->readToEnd && film_->position >= film_->length) seek(0);
    film_->playing = true;
    setAnimated(true);
}

void VideoNode::pauseFilm() {
    film_->playing = false;
    setAnimated(false);
}

void VideoNode::stop() {
    pauseFilm();
    seek(0);
}

bool VideoNode::isPlaying() const { return film_->playing; }

void VideoNode::seek(float seconds) {
    Film& film = *film_;
    if (film.path.empty()) return;
    film.position = std::max(0.0f, seconds);
    film.reader = std::make_shared<FilmReader>(film.path, film.position);
    film.ahead.clear();
    // A reading for the old reader may still be under way. It needn't be awaited, since its result
    // will be dropped, so the new one can begin at once. The texture is kept and bridges the gap.
    film.reading = film.readToEnd = film.started = false;
    readAhead();
}

float VideoNode::position() const { return static_cast<float>(film_->position); }
float VideoNode::length() const { return static_cast<float>(film_->length); }

void VideoNode::setCompletedHandler(Callback<void()> completed) { completed_ = std::move(completed); }

void VideoNode::readAhead() {
    Film& film = *film_;
    // One reading at a time, as the reader is used by the worker meanwhile. With 4 pictures
    // waiting nothing is read; once one is shown and 3 are left, the next reading brings up to 7.
    if (film.reading || film.readToEnd || film.ahead.size() > enoughAhead) return;
    film.reading = true;
    film.reader->reuse(std::exchange(film.shown, {}));

    auto work = [reader = film.reader, now = film.position] { return reader->read(readAtOnce, now); };
    Callback<void(FilmReader::Part)> done(this, [this, reader = film.reader](FilmReader::Part part) {
        Film& present = *film_;
        if (reader != present.reader) return;
        present.reading = false;
        if (!part.readable) {
            reportMissing("film", present.name);
            // The empty film has no path, so `play` and `seek` do nothing from now on. `present`
            // refers to the film that has just gone, hence the immediate return.
            film_ = std::make_unique<Film>();
            return setAnimated(false);
        }
        present.readToEnd = part.last;
        present.length = part.length;
        std::move(part.pictures.begin(), part.pictures.end(), std::back_inserter(present.ahead));
        if (!present.started) {
            present.started = true;
            showPresentPicture();
        }
        readAhead();
    });
    Background::run(std::move(work), std::move(done));
}

void VideoNode::showPresentPicture() {
    Film& film = *film_;
    // Catches up after a long frame: at 0.10 seconds, pictures starting at 0.04 and 0.08 are both
    // taken and the later one stays visible, while one at 0.12 waits.
    while (!film.ahead.empty() && film.ahead.front().start <= film.position) {
        Image image = std::move(film.ahead.front().image);
        film.ahead.pop_front();
        if (film.texture)
            film.shown.push_back(film.texture->update(std::move(image)));
        else
            film.texture = Texture::fromImage(std::move(image));
    }
}

void VideoNode::animate(float seconds) {
    if (!film_->started) return;
    film_->position += seconds;
    showPresentPicture();
    readAhead();
    // All three must hold: the reader has nothing more, no picture waits, and the last one has had
    // its time.
    if (!film_->readToEnd || !film_->ahead.empty() || film_->position < film_->length) return;
    film_->position = film_->length;
    pauseFilm();
    // Comes last, after the film was paused, because the handler may set another file or play
    // again, and nothing here may undo that.
    completed_();
}

void VideoNode::draw(Renderer& renderer, const Transform& world) {
    const Size size = contentSize();
    if (!film_->texture || !renderer.isSeen(world, size, displayedOpacity())) return;
    Paint paint;
    paint.texture = film_->texture;
    Vertex* corners = renderer.quads(paint, 1);
    const float slot = renderer.textureSlot();
    const Color4 color = multipliedWithAlpha(Color4(displayedColor(), displayedOpacity()));
    for (int corner = 0; corner < 4; ++corner) {
        const auto right = static_cast<float>(corner % 2);
        const auto up = static_cast<float>(corner / 2);
        const Vec2 place = world.apply(Vec2{size.width * right, size.height * up});
        // The corners run from lower left, lower right and upper left to upper right. The texture
        // counts from the top, so its height is turned round: corner 2 has right 0 and up 1, and
        // takes the texture at 0, 0.
        corners[corner] = {place.x, place.y, right, 1 - up, color, slot};
    }
}
