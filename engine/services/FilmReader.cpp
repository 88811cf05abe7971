/*
 * Decodes the pictures of a film with FFmpeg and hands them out in batches as RGBA images with
 * their start times in seconds. The first `read` opens the file and seeks; each later one goes on
 * where the last stopped, as the decoder keeps its position. Pictures that are over by the given
 * time are decoded but not converted. Images come back through `reuse`, and their memory serves
 * later pictures. Both methods change the spare images without a lock, so they must not run at the
 * same time.
 */
#include "engine/services/FilmReader.h"

#include "engine/base/Background.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

#include <algorithm>

namespace {

/// Larger films are reduced: more than the screen shows only costs time and memory.
constexpr int largestWidth = 1920;

template <auto free>
struct Free {
    template <class T>
    void operator()(T* object) const {
        // FFmpeg's functions take the address of a pointer and set it to null; here that is the
        // local copy.
        free(&object);
    }
};

}  // namespace

// Members are destroyed in reverse order, so the codec goes before the file.
struct FilmReader::Decoder {
    std::unique_ptr<AVFormatContext, Free<avformat_close_input>> file;
    std::unique_ptr<AVCodecContext, Free<avcodec_free_context>> codec;
    std::unique_ptr<AVPacket, Free<av_packet_free>> packet{av_packet_alloc()};
    std::unique_ptr<AVFrame, Free<av_frame_free>> frame{av_frame_alloc()};
    // A plain pointer, because `sws_getCachedContext` may free it and return another.
    SwsContext* scaler = nullptr;
    // Belongs to `file` and is not freed on its own.
    AVStream* stream = nullptr;
    double frameSeconds = 0;
    double end = 0;  // of the latest picture

    ~Decoder() { sws_freeContext(scaler); }

    bool open(const std::string& path, double from);
    /// The next picture into `frame`; false at the end, and where the file breaks off.
    bool next();
    double frameStart() const;
    /// The decoded picture, in the memory of an old one if it suits.
    Image image(Image old);
};

bool FilmReader::Decoder::open(const std::string& path, double from) {
    av_log_set_level(AV_LOG_QUIET);
    AVFormatContext* opened = nullptr;
    if (avformat_open_input(&opened, path.c_str(), nullptr, nullptr) < 0) return false;
    // Owned only from here on: when opening fails, FFmpeg has already freed it.
    file.reset(opened);
    if (avformat_find_stream_info(opened, nullptr) < 0) return false;

    const AVCodec* decoder = nullptr;
    const int index = av_find_best_stream(opened, AVMEDIA_TYPE_VIDEO, -1, -1, &decoder, 0);
    if (index < 0) return false;
    // Packets of sound and other streams are not even handed out.
    for (unsigned i = 0; i < opened->nb_streams; ++i)
        if (static_cast<int>(i) != index) opened->streams[i]->discard = AVDISCARD_ALL;
    stream = opened->streams[index];
    codec.reset(avcodec_alloc_context3(decoder));
    if (avcodec_parameters_to_context(codec.get(), stream->codecpar) < 0) return false;
    if (avcodec_open2(codec.get(), decoder, nullptr) < 0) return false;

    const AVRational rate = av_guess_frame_rate(opened, stream, nullptr);
    // The time one picture lasts, or 0.04 s if the rate is unknown.
    frameSeconds = rate.num > 0 ? av_q2d(av_inv_q(rate)) : 1.0 / 25;
    if (from > 0) {
        // To the last full picture before it; `read` drops what lies between.
        const auto time = static_cast<int64_t>(from / av_q2d(stream->time_base));
        // Streams needn't start at 0, so their first timestamp is added. With a time base of
        // 1/90,000, 2 s are 180,000 ticks after it.
        const int64_t first = stream->start_time == AV_NOPTS_VALUE ? 0 : stream->start_time;
        av_seek_frame(opened, index, first + time, AVSEEK_FLAG_BACKWARD);
    }
    return true;
}

bool FilmReader::Decoder::next() {
    for (;;) {
        // Asks for a picture before feeding more, as one packet may yield several or none. EAGAIN
        // means that the decoder needs input, so the packet sent below finds room.
        const int received = avcodec_receive_frame(codec.get(), frame.get());
        if (received == 0) return true;
        if (received != AVERROR(EAGAIN)) return false;
        if (av_read_frame(file.get(), packet.get()) < 0) {
            // Hands out what the decoder still holds.
            if (avcodec_send_packet(codec.get(), nullptr) < 0) return false;
            continue;
        }
        // A damaged packet costs its own picture only.
        if (packet->stream_index == stream->index) avcodec_send_packet(codec.get(), packet.get());
        av_packet_unref(packet.get());
    }
}

double FilmReader::Decoder::frameStart() const {
    // Without a timestamp the picture follows right after the one before.
    if (frame->best_effort_timestamp == AV_NOPTS_VALUE) return end;
    const int64_t first = stream->start_time == AV_NOPTS_VALUE ? 0 : stream->start_time;
    return static_cast<double>(frame->best_effort_timestamp - first) * av_q2d(stream->time_base);
}

Image FilmReader::Decoder::image(Image old) {
    // A width of 1,920 is kept, 1,921 is halved to 960, and 4,096 is divided by 3 to 1,365.
    const int reduction = 1 + (frame->width - 1) / largestWidth;
    Image image = std::move(old);
    image.width = std::max(1, frame->width / reduction);
    image.height = std::max(1, frame->height / reduction);
    // The scaler writes eight pixels at once. Where a row has no room for them, its last ones would stay black.
    const size_t rowBytes = 4 * static_cast<size_t>(image.width);
    // Rounded up to a multiple of 32: a row of 1,365 pixels has 5,460 bytes and gets 5,472.
    const size_t scaledRowBytes = (rowBytes + 31) / 32 * 32;
    image.pixels.reserve(scaledRowBytes * image.height + 64);
    image.pixels.resize(scaledRowBytes * image.height);

    // Kept while sizes and format are the same, and replaced if they change within the film.
    scaler = sws_getCachedContext(scaler, frame->width, frame->height, static_cast<AVPixelFormat>(frame->format),
                                  image.width, image.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
    if (!scaler) return {};
    // 1.0 in fixed point with 16 binary places, for contrast and saturation.
    constexpr int unchanged = 1 << 16;
    sws_setColorspaceDetails(scaler, sws_getCoefficients(frame->colorspace), frame->color_range == AVCOL_RANGE_JPEG,
                             sws_getCoefficients(SWS_CS_DEFAULT), 1, 0, unchanged, unchanged);
    uint8_t* const rows[] = {image.pixels.data()};
    const int rowLengths[] = {static_cast<int>(scaledRowBytes)};
    sws_scale(scaler, frame->data, frame->linesize, 0, frame->height, rows, rowLengths);
    // Closes the gaps between rows. Going from the top, each row moves towards the front and never
    // over one that is still to be moved.
    if (scaledRowBytes != rowBytes)
        for (int row = 1; row < image.height; ++row)
            std::copy_n(rows[0] + row * scaledRowBytes, rowBytes, rows[0] + row * rowBytes);
    image.pixels.resize(rowBytes * image.height);
    return image;
}

FilmReader::FilmReader(std::string file, double start) : file_(std::move(file)), start_(start) {}
FilmReader::~FilmReader() = default;

FilmReader::Part FilmReader::read(int count, double now) {
    Part part;
    if (!decoder_) {
        decoder_ = std::make_unique<Decoder>();
        part.readable = decoder_->open(file_, start_);
    }
    Decoder& decoder = *decoder_;
    while (part.readable && static_cast<int>(part.pictures.size()) < count && !Background::isEnding()) {
        if (!decoder.next()) {
            part.last = true;
            break;
        }
        const double start = decoder.frameStart();
        // Set before a picture is skipped, since `frameStart` may need it for the next one. With
        // `now` at 1 s and 0.04 s a picture, one from 0.95 s is dropped and one from 0.98 s is
        // kept.
        decoder.end = start + decoder.frameSeconds;
        if (decoder.end <= now) continue;
        Image old;
        if (!spare_.empty()) {
            old = std::move(spare_.back());
            spare_.pop_back();
        }
        // A picture that can't be converted is left out and doesn't count towards the batch.
        if (Image image = decoder.image(std::move(old)); !image.empty())
            part.pictures.push_back({start, std::move(image)});
    }
    // A film without a single picture is none.
    if (decoder.end == 0) part.readable = false;
    // The end of the last picture is exact; until then the file's own statement must do, in
    // microseconds: 12,500,000 are 12.5 s.
    if (part.last)
        part.length = decoder.end;
    else if (part.readable && decoder.file->duration > 0)
        part.length = static_cast<double>(decoder.file->duration) / AV_TIME_BASE;
    return part;
}

void FilmReader::reuse(std::vector<Image> shown) { std::move(shown.begin(), shown.end(), std::back_inserter(spare_)); }
