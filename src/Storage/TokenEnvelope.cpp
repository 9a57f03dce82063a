#include "Storage/TokenEnvelope.h"

#include "Storage/StoredValue.h"

#include <QCryptographicHash>
#include <QMessageAuthenticationCode>

#include <memory>

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

// Changing any of these makes the tokens on every device unreadable
static const QByteArray TokenMagic = "VTK1";
static const QString TokenKeySalt = QStringLiteral("Velk.Token.Storage1");
static constexpr char CipherKey[] = "enc";
static constexpr char AuthenticationKey[] = "mac";

static constexpr char TokenEnvelopeAesGcm = 1;
static constexpr char TokenEnvelopeAesCbcHmac = 2;
static constexpr qsizetype HeaderSize = 5; // the signature and the version
static constexpr qsizetype NonceSize = 12;
static constexpr qsizetype TagSize = 16;
static constexpr qsizetype VectorSize = 16;
static constexpr qsizetype MacSize = 32;

namespace {

//! One encryption or decryption. Throws StorageError when the library refuses.
class Cipher {
public:
    enum Direction { Decrypt = 0, Encrypt = 1 };

    Cipher(const EVP_CIPHER* cipher, const QByteArray& key, const QByteArray& vector, Direction direction)
        : m_context(EVP_CIPHER_CTX_new()) {
        check(m_context &&
              EVP_CipherInit_ex(m_context.get(), cipher, nullptr, bytes(key), bytes(vector), direction) == 1);
    }

    QByteArray update(const QByteArray& input) {
        QByteArray output(input.size() + EVP_MAX_BLOCK_LENGTH, Qt::Uninitialized);
        int length = 0;
        check(EVP_CipherUpdate(m_context.get(), bytes(output), &length, bytes(input), int(input.size())) ==
              1);
        return output.left(length);
    }

    //! The last bytes, or nothing where tag or padding are wrong.
    std::optional<QByteArray> finish() {
        QByteArray output(EVP_MAX_BLOCK_LENGTH, Qt::Uninitialized);
        int length = 0;
        if (EVP_CipherFinal_ex(m_context.get(), bytes(output), &length) != 1) return std::nullopt;
        return output.left(length);
    }

    QByteArray tag() {
        QByteArray tag(TagSize, Qt::Uninitialized);
        check(EVP_CIPHER_CTX_ctrl(m_context.get(), EVP_CTRL_AEAD_GET_TAG, TagSize, tag.data()) == 1);
        return tag;
    }
    void expectTag(QByteArray tag) {
        check(EVP_CIPHER_CTX_ctrl(m_context.get(), EVP_CTRL_AEAD_SET_TAG, TagSize, tag.data()) == 1);
    }

private:
    static const uchar* bytes(const QByteArray& data) { return reinterpret_cast<const uchar*>(data.data()); }
    static uchar* bytes(QByteArray& data) { return reinterpret_cast<uchar*>(data.data()); }
    static void check(bool done) {
        if (!done) throw StorageError("CryptographicException", QStringLiteral("The cipher failed"));
    }
    struct Free {
        void operator()(EVP_CIPHER_CTX* context) const { EVP_CIPHER_CTX_free(context); }
    };
    std::unique_ptr<EVP_CIPHER_CTX, Free> m_context;
};

QByteArray randomBytes(qsizetype size) {
    QByteArray bytes(size, Qt::Uninitialized);
    if (RAND_bytes(reinterpret_cast<uchar*>(bytes.data()), int(size)) != 1)
        throw StorageError("CryptographicException", QStringLiteral("No random numbers"));
    return bytes;
}

bool hasAesGcm() {
    static const bool supported = [] {
        EVP_CIPHER* cipher = EVP_CIPHER_fetch(nullptr, "AES-256-GCM", nullptr);
        EVP_CIPHER_free(cipher);
        return cipher != nullptr;
    }();
    return supported;
}

} // namespace

QByteArray TokenEnvelope::EncryptTokenEnvelope(const QByteArray& plain) const {
    return hasAesGcm() ? EncryptTokenAesGcm(plain) : EncryptTokenAesCbcHmac(plain);
}

QByteArray TokenEnvelope::EncryptTokenAesGcm(const QByteArray& plain) const {
    const QByteArray nonce = randomBytes(NonceSize);
    Cipher cipher(EVP_aes_256_gcm(), DeriveTokenKey(CipherKey), nonce, Cipher::Encrypt);
    QByteArray ciphertext = cipher.update(plain);
    ciphertext += cipher.finish().value();
    return TokenMagic + TokenEnvelopeAesGcm + nonce + ciphertext + cipher.tag();
}

QByteArray TokenEnvelope::EncryptTokenAesCbcHmac(const QByteArray& plain) const {
    const QByteArray vector = randomBytes(VectorSize);
    Cipher cipher(EVP_aes_256_cbc(), DeriveTokenKey(CipherKey), vector, Cipher::Encrypt);
    QByteArray ciphertext = cipher.update(plain);
    ciphertext += cipher.finish().value();
    const QByteArray body = TokenMagic + TokenEnvelopeAesCbcHmac + vector + ciphertext;
    return body + authenticationCode(body);
}

bool TokenEnvelope::HasTokenMagic(const QByteArray& fileBytes) {
    return fileBytes.size() >= HeaderSize && fileBytes.startsWith(TokenMagic);
}

std::optional<QByteArray> TokenEnvelope::TryDecryptTokenEnvelope(const QByteArray& fileBytes) const {
    if (!HasTokenMagic(fileBytes)) return std::nullopt;
    switch (fileBytes[HeaderSize - 1]) {
    case TokenEnvelopeAesGcm:
        return DecryptTokenAesGcm(fileBytes);
    case TokenEnvelopeAesCbcHmac:
        return DecryptTokenAesCbcHmac(fileBytes);
    default:
        return std::nullopt;
    }
}

std::optional<QByteArray> TokenEnvelope::DecryptTokenAesGcm(const QByteArray& fileBytes) const {
    if (!hasAesGcm() || fileBytes.size() < HeaderSize + NonceSize + TagSize) return std::nullopt;
    const QByteArray nonce = fileBytes.mid(HeaderSize, NonceSize);
    Cipher cipher(EVP_aes_256_gcm(), DeriveTokenKey(CipherKey), nonce, Cipher::Decrypt);
    cipher.expectTag(fileBytes.last(TagSize));
    const QByteArray plain = cipher.update(fileBytes.mid(HeaderSize + NonceSize).chopped(TagSize));
    // Nothing of it counts before the tag is confirmed
    const auto rest = cipher.finish();
    return rest ? std::optional(plain + *rest) : std::nullopt;
}

std::optional<QByteArray> TokenEnvelope::DecryptTokenAesCbcHmac(const QByteArray& fileBytes) const {
    if (fileBytes.size() < HeaderSize + VectorSize + MacSize) return std::nullopt;
    const QByteArray body = fileBytes.chopped(MacSize);
    if (CRYPTO_memcmp(fileBytes.last(MacSize).constData(), authenticationCode(body).constData(), MacSize) !=
        0)
        return std::nullopt;
    const QByteArray vector = body.mid(HeaderSize, VectorSize);
    Cipher cipher(EVP_aes_256_cbc(), DeriveTokenKey(CipherKey), vector, Cipher::Decrypt);
    const QByteArray plain = cipher.update(body.mid(HeaderSize + VectorSize));
    const auto rest = cipher.finish();
    if (!rest) throw StorageError("CryptographicException", QStringLiteral("The padding is wrong"));
    return plain + *rest;
}

QByteArray TokenEnvelope::DeriveTokenKey(const char* label) const {
    const QString text = m_deviceIdentity + TokenKeySalt + QLatin1String(label);
    return QCryptographicHash::hash(text.toUtf8(), QCryptographicHash::Sha256);
}

QByteArray TokenEnvelope::authenticationCode(const QByteArray& body) const {
    return QMessageAuthenticationCode::hash(body, DeriveTokenKey(AuthenticationKey),
                                            QCryptographicHash::Sha256);
}
