/*
 * Encodes a sound as Ogg Vorbis: it sets up the codec, feeds it the samples in frames and returns
 * the bytes of the finished file.
 */
#include "resources/builder/Synth.h"

#include "resources/builder/MediaFile.h"

#include <algorithm>

std::string Sound::encoded() const {
    // Equal channels are stored once, as mono.
    const bool isStereo = left_ != right_;
    MediaFile file("ogg");
    AVCodecContext& codec = file.addStream("libvorbis");
    codec.sample_rate = soundRate;
    codec.sample_fmt = AV_SAMPLE_FMT_FLTP;
    av_channel_layout_default(&codec.ch_layout, isStereo ? 2 : 1);
    codec.time_base = {1, soundRate};
    codec.flags |= AV_CODEC_FLAG_QSCALE;
    codec.global_quality = static_cast<int>((isStereo ? 2.0 : 3.0) * FF_QP2LAMBDA);
    file.begin();

    // A codec that takes frames of any size says 0. The last frame may be shorter.
    const size_t largest = codec.frame_size > 0 ? static_cast<size_t>(codec.frame_size) : 1024;
    for (size_t at = 0; at < frames(); at += largest) {
        const size_t count = std::min(largest, frames() - at);
        AVFrame& frame = file.newFrame();
        frame.nb_samples = static_cast<int>(count);
        frame.format = codec.sample_fmt;
        frame.sample_rate = soundRate;
        av_channel_layout_copy(&frame.ch_layout, &codec.ch_layout);
        file.allocate(frame);
        // The format is planar, so each channel has its own block of floats.
        std::copy_n(left_.data() + at, count, reinterpret_cast<float*>(frame.data[0]));
        if (isStereo) std::copy_n(right_.data() + at, count, reinterpret_cast<float*>(frame.data[1]));
        // Counted in samples, which fits the time base of 1 / soundRate.
        frame.pts = static_cast<int64_t>(at);
        file.write(frame);
    }
    return file.finish();
}
