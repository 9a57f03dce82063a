#pragma once

#include <QFile>
#include <QString>

#include <functional>
#include <memory>
#include <vector>

namespace host {

class AudioClip;
using AudioClipPtr = std::shared_ptr<const AudioClip>;

//! A piece of sound, never changed once made. Packaged WAV files are played from where they lie, without
//! being decoded first.
class AudioClip {
public:
    //! Fills a buffer with one channel at the mixer's rate; called on the audio thread.
    using Reader = std::function<void(float* samples, int count)>;

    //! A WAV file of 8 to 32 bits; a path, ":/..." or "qrc:/...". Null, with a warning, for anything else.
    static AudioClipPtr load(const QString& path);
    //! Interleaved samples.
    static AudioClipPtr fromSamples(const QString& name, int sampleRate, int channels,
                                    std::vector<float> samples);
    //! Live sound: has no length and never ends.
    static AudioClipPtr stream(const QString& name, Reader reader);

    const QString& name() const { return m_name; }
    int sampleRate() const { return m_sampleRate; }
    int channels() const { return m_channels; }
    qint64 frames() const { return m_frames; }
    double length() const { return m_sampleRate > 0 ? double(m_frames) / m_sampleRate : 0; }
    std::vector<float> samples() const;

    //! From -1 to 1. Both indices must exist.
    float sample(qint64 frame, int channel) const;
    const Reader& reader() const { return m_reader; }

private:
    enum class Format { Unsigned8, Signed16, Signed24, Signed32, Float32 };
    bool parse();

    QString m_name;
    QFile m_file;       // keeps the mapping below alive
    QByteArray m_bytes; // of a file that cannot be mapped
    std::vector<float> m_made;
    const uchar* m_data = nullptr;
    Format m_format = Format::Float32;
    int m_sampleRate = 0, m_channels = 1, m_sampleSize = 4;
    qint64 m_frames = 0;
    Reader m_reader;
};

} // namespace host
