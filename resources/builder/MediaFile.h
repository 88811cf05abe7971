#pragma once

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

#include <string>

/// A sound or a film being written, in memory. Choose the stream's settings between `addStream` and `begin`.
class MediaFile {
public:
    explicit MediaFile(const char* format);
    ~MediaFile();
    MediaFile(const MediaFile&) = delete;
    MediaFile& operator=(const MediaFile&) = delete;

    AVCodecContext& addStream(const char* encoder);
    void begin();

    /// The frame to fill and write next.
    AVFrame& newFrame();
    void allocate(AVFrame& frame);
    void write(const AVFrame& frame);

    std::string finish();

private:
    void writePackets();

    AVFormatContext* file_ = nullptr;
    AVCodecContext* codec_ = nullptr;
    AVStream* stream_ = nullptr;
    AVPacket* packet_;
    AVFrame* frame_;
};
