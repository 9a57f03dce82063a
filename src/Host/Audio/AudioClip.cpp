/*
 * Gives the mixer one way to read sound by frame and channel, whether it comes from a WAV file or
 * from floats in memory. For a file, `parse` only finds where the samples lie and in which format;
 * `sample` decodes each one when it is asked for. A live clip has no frames, only its reader, so
 * `sample` is not for it.
 */
#include "Host/Audio/AudioClip.h"

#include <QFileInfo>
#include <QtEndian>

#include <algorithm>
#include <cstring>

namespace host {

AudioClipPtr AudioClip::load(const QString& path) {
    auto clip = std::make_shared<AudioClip>();
    clip->m_name = QFileInfo(path).completeBaseName();
    // QFile knows packaged files by a leading colon: "qrc:/a.wav" becomes ":/a.wav".
    clip->m_file.setFileName(path.startsWith("qrc:/") ? path.mid(3) : path);
    if (!clip->m_file.open(QIODevice::ReadOnly)) {
        qWarning("No sound \"%s\"", qPrintable(path));
        return nullptr;
    }
    if (!clip->parse()) {
        qWarning("\"%s\" is no WAV file of 8 to 32 bits", qPrintable(path));
        return nullptr;
    }
    return clip;
}

bool AudioClip::parse() {
    qint64 size = m_file.size();
    const uchar* bytes = m_file.map(0, size);
    if (!bytes) {
        m_bytes = m_file.readAll();
        bytes = reinterpret_cast<const uchar*>(m_bytes.constData());
        size = m_bytes.size();
    }
    if (size < 12 || std::memcmp(bytes, "RIFF", 4) != 0 || std::memcmp(bytes + 8, "WAVE", 4) != 0)
        return false;

    int encoding = 0, bits = 0;
    for (qint64 at = 12; at + 8 <= size;) {
        const uchar* chunk = bytes + at + 8;
        // A length that reaches past the end of the file is cut to what is there, so a file that
        // was broken off plays as far as it goes.
        const qint64 length = std::min<qint64>(qFromLittleEndian<quint32>(bytes + at + 4), size - at - 8);
        if (!std::memcmp(bytes + at, "fmt ", 4) && length >= 16) {
            encoding = qFromLittleEndian<quint16>(chunk);
            m_channels = qFromLittleEndian<quint16>(chunk + 2);
            m_sampleRate = int(std::min<quint32>(qFromLittleEndian<quint32>(chunk + 4), INT_MAX));
            bits = qFromLittleEndian<quint16>(chunk + 14);
            constexpr int extensible = 0xfffe; // the true encoding stands in the extension
            if (encoding == extensible && length >= 26) encoding = qFromLittleEndian<quint16>(chunk + 24);
        } else if (!std::memcmp(bytes + at, "data", 4)) {
            constexpr int integers = 1, floats = 3;
            // Without a "fmt " chunk before the data, `bits` is still 0 and the file is refused.
            // Integers find their format by its place in the enum: 24 bits give 24 / 8 - 1 = 2,
            // Signed24.
            if (encoding == floats && bits == 32)
                m_format = Format::Float32;
            else if (encoding == integers && bits >= 8 && bits <= 32 && bits % 8 == 0)
                m_format = Format(bits / 8 - 1);
            else
                return false;
            if (m_channels < 1 || m_sampleRate < 1) return false;
            m_sampleSize = bits / 8;
            m_data = chunk;
            // A frame that is not complete is left out: 1003 bytes of 16-bit stereo are 250
            // frames.
            m_frames = length / (m_sampleSize * m_channels);
            return true;
        }
        // Chunks begin at even places: one of 5 bytes takes up 8 + 5 + 1 = 14.
        at += 8 + length + length % 2;
    }
    return false;
}

AudioClipPtr AudioClip::fromSamples(const QString& name, int sampleRate, int channels,
                                    std::vector<float> samples) {
    auto clip = std::make_shared<AudioClip>();
    clip->m_name = name;
    clip->m_sampleRate = sampleRate;
    clip->m_channels = std::max(1, channels);
    clip->m_made = std::move(samples);
    // Taken after the move, as it must point into the clip's own vector. Format and sample size
    // stay at their defaults, 4-byte floats.
    clip->m_data = reinterpret_cast<const uchar*>(clip->m_made.data());
    clip->m_frames = qint64(clip->m_made.size()) / clip->m_channels;
    return clip;
}

AudioClipPtr AudioClip::stream(const QString& name, Reader reader) {
    auto clip = std::make_shared<AudioClip>();
    clip->m_name = name;
    clip->m_reader = std::move(reader);
    return clip;
}

float AudioClip::sample(qint64 frame, int channel) const {
    const uchar* at = m_data + (frame * m_channels + channel) * m_sampleSize;
    switch (m_format) {
    case Format::Unsigned8:
        // Eight bits have their silence at 128: 0 gives -1, and 255 gives just under 1.
        return float(*at - 128) / 128;
    case Format::Signed16:
        return float(qFromLittleEndian<qint16>(at)) / 32768;
    case Format::Signed24:
        // The three bytes go to the top of 32 bits, so that their sign bit becomes the sign of the
        // whole: 0x800000 gives -1.
        return float(qint32(quint32(at[0]) << 8 | quint32(at[1]) << 16 | quint32(at[2]) << 24)) /
               2147483648.f;
    case Format::Signed32:
        return float(qFromLittleEndian<qint32>(at)) / 2147483648.f;
    case Format::Float32:
        break;
    }
    float value;
    // Copied, since samples in a file need not be aligned for a float.
    std::memcpy(&value, at, sizeof value);
    return value;
}

std::vector<float> AudioClip::samples() const {
    std::vector<float> all;
    all.reserve(size_t(m_frames * m_channels));
    for (qint64 frame = 0; frame < m_frames; ++frame)
        for (int channel = 0; channel < m_channels; ++channel)
            all.push_back(sample(frame, channel));
    return all;
}

} // namespace host
