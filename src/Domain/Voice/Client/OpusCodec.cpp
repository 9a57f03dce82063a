/*
 * Wraps the Opus encoder and decoder for single-channel voice at the mixer's rate. Both keep state
 * from one packet to the next, so each stream needs its own object and its packets in order. If
 * Opus can't create one, the methods return empty results.
 */
#include "Domain/Voice/Client/OpusCodec.h"

#include "Core/Records/VoiceRoom.h"
#include "Domain/Voice/Client/AudioRoom.h"
#include "Host/Audio/AudioMixer.h"

#include <opus.h>

VoiceEncoder::VoiceEncoder(const AudioPublishOptions& options)
    : m_encoder(opus_encoder_create(host::AudioMixer::sampleRate, 1, OPUS_APPLICATION_VOIP, nullptr),
                &opus_encoder_destroy) {
    if (!m_encoder) return;
    opus_encoder_ctl(m_encoder.get(), OPUS_SET_BITRATE(options.maxBitrate));
    opus_encoder_ctl(m_encoder.get(), OPUS_SET_DTX(options.discontinuousTransmission));
    opus_encoder_ctl(m_encoder.get(), OPUS_SET_INBAND_FEC(options.redundantAudio));
    // The share of loss to be ready for: without one no packet carries redundancy
    opus_encoder_ctl(m_encoder.get(), OPUS_SET_PACKET_LOSS_PERC(options.redundantAudio ? 5 : 0));
}

QByteArray VoiceEncoder::encode(const float* samples) {
    if (!m_encoder) return {};
    // Two bytes stay free for the running number that RelayConnection::sendSound puts in front.
    QByteArray packet(RelayFrame::MostSoundBytes - 2, Qt::Uninitialized);
    // Opus reports errors as negative sizes, which the check below turns into an empty packet as
    // well.
    const int size = opus_encode_float(m_encoder.get(), samples, VoiceFrameSamples,
                                       reinterpret_cast<unsigned char*>(packet.data()), int(packet.size()));
    // Up to two bytes say that nobody speaks
    return size > 2 ? packet.left(size) : QByteArray();
}

VoiceDecoder::VoiceDecoder()
    : m_decoder(opus_decoder_create(host::AudioMixer::sampleRate, 1, nullptr), &opus_decoder_destroy) {}

std::vector<float> VoiceDecoder::decode(const QByteArray& packet, bool isAfterLoss) {
    // 6 × 960 = 5760 samples, or 120 ms, the longest that an Opus packet can last.
    constexpr int longest = 6 * VoiceFrameSamples;
    std::vector<float> samples;
    // Makes room at the end, decodes straight into it and cuts off what wasn't filled; an error
    // adds nothing.
    const auto append = [&](int room, int isRedundancy) {
        const size_t start = samples.size();
        samples.resize(start + size_t(room));
        const int count =
            opus_decode_float(m_decoder.get(), reinterpret_cast<const unsigned char*>(packet.data()),
                              int(packet.size()), samples.data() + start, room, isRedundancy);
        samples.resize(start + size_t(count > 0 ? count : 0));
    };
    if (!m_decoder) return samples;
    // The lost frame has to come first to keep the sound in order. Opus wants the room for it to
    // be exactly the missing duration, here one frame, and conceals the gap if the packet carries
    // no redundancy.
    if (isAfterLoss) append(VoiceFrameSamples, 1);
    append(longest, 0);
    return samples;
}
