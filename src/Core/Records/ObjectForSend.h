#pragma once

#include "Core/Records/MessageCodes.h"
#include "Core/Records/PayloadList.h"
#include "Core/Records/Response.h"
#include "Core/Records/Serializer.h"

//! The envelope of the real-time protocol: every text frame, in both directions, is one of these. It also
//! serves as the acknowledgement of a message, which `receivedDateTime` marks.
//!
//! Write it with ToJson: on the wire its null members are written. Copies share the payload lists and the
//! response (see PayloadList), Snapshot() has its own.
struct ObjectForSend {
    Q_GADGET
public:
    using TodoEnum = MessageCodes::TodoEnum;
    using StateEnum = MessageCodes::StateEnum;

    //! Stamped with the current time.
    ObjectForSend() : sendDateTime(DateTime::utcNow()) {}
    //! Stamped only when it is sent.
    explicit ObjectForSend(int todo) : todo(todo) {}
    explicit ObjectForSend(TodoEnum todo) : todo(int(todo)) {}

    FIELD(List<int>, state); //!< StateEnum codes of the sender; requests carry exactly one
    FIELD(int, todo) = 0;    //!< TodoEnum code
    FIELD(DateTime, sendDateTime);
    FIELD(PayloadList, objectDataType); //!< type name of each payload
    FIELD(PayloadList, objectData);     //!< payloads, each the JSON text of one record
    FIELD(std::shared_ptr<::Response>, response);
    FIELD(std::optional<DateTime>, receivedDateTime); //!< set in acknowledgements only
    FIELD(int, requestIndex) = 0; //!< number given by the sender; 0: not to be acknowledged
    // Both codes travel twice; of two that differ, the later in the text counts
    FIELD_ALIAS(todoEnum, todo);
    FIELD_ALIAS(stateEnum, state);

    TodoEnum code() const { return TodoEnum(todo); }
    bool isAcknowledgement() const { return receivedDateTime.has_value(); }

    //! Appends a record, or an int, as one more payload; its null members are written.
    template <class T>
    ObjectForSend& addData(const T& data) {
        addPayload(Serializer::Serialize(data, Serializer::Nulls::Written), typeName<T>());
        return *this;
    }
    //! Appends a payload that is JSON already.
    void addPayload(const QString& json, const QString& typeName);

    ObjectForSend Copy() const { return *this; }
    ObjectForSend Snapshot() const;

    QString ToJson() const { return Serializer::Serialize(*this, Serializer::Nulls::Written); }

    //! The name by which payloads of type T are announced: that of the record, without its namespace.
    template <class T>
    static QString typeName() {
        if constexpr (std::is_same_v<T, int>)
            return QStringLiteral("int");
        else
            return shortName(T::staticMetaObject.className());
    }

private:
    static QString shortName(const char* className);
};
