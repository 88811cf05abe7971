/*
 * Encodes one stream with FFmpeg and wraps it in a container that is kept in memory. The order of
 * calls is fixed: `addStream`, the caller's settings, `begin`, then `newFrame` and `write` for
 * each frame, and `finish` once. Frames go into the encoder, and the packets that come out go on
 * to the container.
 */
#include "resources/builder/MediaFile.h"

#include <stdexcept>

// The library reports errors as negative numbers; zero and above are results.
static int check(int result, const char* step) {
    if (result >= 0) return result;
    char reason[AV_ERROR_MAX_STRING_SIZE] = "";
    av_strerror(result, reason, sizeof reason);
    throw std::runtime_error(std::string(step) + " failed: " + reason);
}

MediaFile::MediaFile(const char* format) : packet_(av_packet_alloc()), frame_(av_frame_alloc()) {
    av_log_set_level(AV_LOG_ERROR);
    check(avformat_alloc_output_context2(&file_, nullptr, format, nullptr), format);
    check(avio_open_dyn_buf(&file_->pb), "opening a file in memory");
    // The same content gives the same bytes, whenever it is built.
    file_->flags |= AVFMT_FLAG_BITEXACT;
}

MediaFile::~MediaFile() {
    // The buffer is still open here only when `finish` didn't close it.
    if (file_ && file_->pb) {
        uint8_t* bytes = nullptr;
        avio_close_dyn_buf(file_->pb, &bytes);
        av_free(bytes);
    }
    avformat_free_context(file_);
    avcodec_free_context(&codec_);
    av_packet_free(&packet_);
    av_frame_free(&frame_);
}

AVCodecContext& MediaFile::addStream(const char* encoder) {
    const AVCodec* codec = avcodec_find_encoder_by_name(encoder);
    if (!codec) throw std::runtime_error(std::string("there is no encoder ") + encoder);
    stream_ = avformat_new_stream(file_, codec);
    codec_ = avcodec_alloc_context3(codec);
    codec_->flags |= AV_CODEC_FLAG_BITEXACT;
    // Some encoders divide the work by the number of threads, which changes the bytes.
    codec_->thread_count = 1;
    if (file_->oformat->flags & AVFMT_GLOBALHEADER) codec_->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    return *codec_;
}

void MediaFile::begin() {
    check(avcodec_open2(codec_, nullptr, nullptr), "opening the encoder");
    check(avcodec_parameters_from_context(stream_->codecpar, codec_), "setting up the stream");
    // Writing the header may change this time base, so `writePackets` converts each packet's
    // times.
    stream_->time_base = codec_->time_base;
    check(avformat_write_header(file_, nullptr), "writing the header");
}

AVFrame& MediaFile::newFrame() {
    // This clears the settings too: format, size and time must be set again for each frame.
    av_frame_unref(frame_);
    return *frame_;
}

void MediaFile::allocate(AVFrame& frame) { check(av_frame_get_buffer(&frame, 0), "making a frame"); }

void MediaFile::write(const AVFrame& frame) {
    check(avcodec_send_frame(codec_, &frame), "encoding");
    writePackets();
}

void MediaFile::writePackets() {
    // One frame may give no packet and the next one several.
    while (avcodec_receive_packet(codec_, packet_) == 0) {
        av_packet_rescale_ts(packet_, codec_->time_base, stream_->time_base);
        packet_->stream_index = stream_->index;
        check(av_interleaved_write_frame(file_, packet_), "writing");
    }
}

std::string MediaFile::finish() {
    // A null frame ends the input, and the encoder gives out the packets it held back.
    check(avcodec_send_frame(codec_, nullptr), "encoding the end");
    writePackets();
    check(av_write_trailer(file_), "writing the end");
    uint8_t* bytes = nullptr;
    const int size = avio_close_dyn_buf(file_->pb, &bytes);
    // Otherwise the destructor would close the buffer a second time.
    file_->pb = nullptr;
    std::string content(reinterpret_cast<char*>(bytes), static_cast<size_t>(size));
    av_free(bytes);
    return content;
}
