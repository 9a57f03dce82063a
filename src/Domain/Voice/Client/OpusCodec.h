#pragma once

#include <QByteArray>

#include <memory>
#include <vector>

struct OpusDecoder;
struct OpusEncoder;
struct AudioPublishOptions;

//! Voice is cut into frames of 20 ms of one channel at the mixer's rate.
constexpr int VoiceFrameSamples = 960;

class VoiceEncoder {
public:
    explicit VoiceEncoder(const AudioPublishOptions& options);
    //! The packet of one frame; empty when there is nothing worth sending.
    QByteArray encode(const float* samples);

private:
    std::unique_ptr<OpusEncoder, void (*)(OpusEncoder*)> m_encoder;
};

class VoiceDecoder {
public:
    VoiceDecoder();
    //! The samples of a packet, and before them those of the one that was lost if `isAfterLoss`. Empty for a
    //! packet that makes no sense.
    std::vector<float> decode(const QByteArray& packet, bool isAfterLoss);

private:
    std::unique_ptr<OpusDecoder, void (*)(OpusDecoder*)> m_decoder;
};
