#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

//! Encrypts the login tokens for the device's storage. The keys come from the device identifier, so only the
//! device that wrote an envelope opens it.
//!
//! An envelope is "VTK1", a version byte and the record:
//!   version 1: nonce (12 bytes), AES-256-GCM ciphertext, tag (16)
//!   version 2: vector (16), AES-256-CBC ciphertext, HMAC-SHA256 of everything before it (32)
//! Version 2 is for platforms without AES-GCM.
class TokenEnvelope {
public:
    explicit TokenEnvelope(QString deviceIdentity) : m_deviceIdentity(std::move(deviceIdentity)) {}

    //! Encrypts in the best version that the platform has. No two results are alike. Throws StorageError.
    QByteArray EncryptTokenEnvelope(const QByteArray& plain) const;
    QByteArray EncryptTokenAesGcm(const QByteArray& plain) const;
    QByteArray EncryptTokenAesCbcHmac(const QByteArray& plain) const;

    static bool HasTokenMagic(const QByteArray& fileBytes);

    //! The plain text; nothing when the envelope was changed in any way or is another device's.
    std::optional<QByteArray> TryDecryptTokenEnvelope(const QByteArray& fileBytes) const;

private:
    std::optional<QByteArray> DecryptTokenAesGcm(const QByteArray& fileBytes) const;
    std::optional<QByteArray> DecryptTokenAesCbcHmac(const QByteArray& fileBytes) const;
    QByteArray DeriveTokenKey(const char* label) const;
    QByteArray authenticationCode(const QByteArray& body) const;

    QString m_deviceIdentity;
};
