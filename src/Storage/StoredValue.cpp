#include "Storage/StoredValue.h"

#include <QCryptographicHash>

static const QByteArray Format = "velk1";

static QByteArray digest(const QByteArray& type, const QByteArray& json) {
    return QCryptographicHash::hash(type + '\n' + json, QCryptographicHash::Sha256).toHex();
}

QByteArray StoredValue::toBytes() const {
    const QByteArrayList header = {Format, type, digest(type, json)};
    return header.join(' ') + '\n' + json;
}

StoredValue StoredValue::fromBytes(const QByteArray& bytes) {
    const qsizetype headerEnd = bytes.indexOf('\n');
    const QByteArrayList header = bytes.left(std::max<qsizetype>(headerEnd, 0)).split(' ');
    if (header.size() != 3 || header[0] != Format)
        throw StorageError("SerializationException", QStringLiteral("The file holds no stored value"));
    const StoredValue value = {header[1], bytes.mid(headerEnd + 1)};
    if (header[2] != digest(value.type, value.json))
        throw StorageError("SerializationException", QStringLiteral("The stored value is damaged"));
    return value;
}
