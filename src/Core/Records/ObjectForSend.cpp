#include "Core/Records/ObjectForSend.h"

void ObjectForSend::addPayload(const QString& json, const QString& typeName) {
    objectData.append(json);
    objectDataType.append(typeName);
}

ObjectForSend ObjectForSend::Snapshot() const {
    ObjectForSend result = *this;
    result.objectDataType = objectDataType.snapshot();
    result.objectData = objectData.snapshot();
    return result;
}

QString ObjectForSend::shortName(const char* className) {
    const QString name = QString::fromLatin1(className);
    return name.mid(name.lastIndexOf(u':') + 1);
}
