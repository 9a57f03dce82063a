#pragma once

#include "Core/Records/VoiceRoom.h"
#include "Domain/Voice/Client/AudioRoom.h"
#include "Logging/VelkLog.h"

#include <QMetaEnum>
#include <QString>

//! Texts for the log about joining and connecting to audio rooms. None throws, and none tells a secret.
class VoiceDiagnostics {
public:
    static void LogVoiceJoinInfo(const VoiceJoinInfo& info);
    //! The parts of an address, and a hint about what it may be.
    static QString DescribeUrl(const QString& url);
    //! What a token claims, and its length.
    static QString DescribeJoinToken(const QString& token);
    static QString DescribeSyncContext();

    // Of an operation or any other object with properties
    static bool IsYieldError(const AudioRoomOperation* operation);
    static QString DescribeYieldError(const QObject* operation);
    static QString DescribeYieldInstruction(const QObject* operation, int maxChars);
    static QString TryReadMember(const QObject* target, const char* name);

    static bool LooksSensitiveName(const QString& name);
    static bool LooksLikeJwt(const QString& value);
    static QString SanitizeLogValue(const QString& value);

    static QString nameOf(bool value) { return value ? QStringLiteral("True") : QStringLiteral("False"); }
    template <class Enum>
    static QString textOf(Enum value) {
        return QString::fromLatin1(QMetaEnum::fromType<Enum>().valueToKey(int(value)));
    }

    //! An address as clients of audio rooms want it; null for a blank one.
    static QString NormalizeMediaServerUrl(const QString& url);

protected:
    //! The text with the session's token, and whatever else looks like a token, masked.
    static QString masked(QString text);
    //! An address without what may identify a user.
    static QString bare(const QString& url);
    static void setSessionToken(const QString& token);

    using Source = VelkLog::Source;
    static void log(const QString& text, const Source& caller = Source::current()) {
        VelkLog::Log(masked(text), nullptr, caller);
    }
    static void warn(const QString& text, const Source& caller = Source::current()) {
        VelkLog::Warning(masked(text), nullptr, caller);
    }
    static void error(const QString& text, const Source& caller = Source::current()) {
        VelkLog::Error(masked(text), nullptr, caller);
    }
};
