#pragma once

#include "Core/Records/Field.h"

// The messages about the voice channel of a game room, and the frames between a client and the audio relay.

//! Names the game room that a request is about.
struct VoiceRoomRequest {
    Q_GADGET
    FIELD(qint64, roomId) = 0;
    // Servers read one or the other
    FIELD_ALIAS(RoomId, roomId);
};

struct IceServerInfo {
    Q_GADGET
    FIELD(List<QString>, urls);
    FIELD(QString, username);
    FIELD(QString, credential);
};

//! The ticket to an audio room.
struct VoiceJoinInfo {
    Q_GADGET
    FIELD(QString, url);
    FIELD(QString, roomName);
    FIELD(QString, token);    //!< a secret
    FIELD(QString, identity); //!< the participant's own in the audio room
    FIELD(bool, canPublish) = false;
    FIELD(bool, canSubscribe) = false;
    FIELD(List<IceServerInfo>, iceServers);
    FIELD(qint64, roomId) = 0; //!< the game room that was asked for; 0 from servers that don't tell
};

//! What the server allows from now on.
struct VoicePolicyNotify {
    Q_GADGET
    FIELD(qint64, roomId) = 0; //!< 0: any room
    FIELD(QString, phase);
    FIELD(bool, canPublish) = false;
    FIELD(bool, canSubscribe) = false;
};

struct VoiceErrorResponse {
    Q_GADGET
    FIELD(QString, error);
    FIELD(QString, code);
};

//! Someone in an audio room.
struct RelayParticipant {
    Q_GADGET
    FIELD(int, number) = 0; //!< marks the sound of this participant
    FIELD(QString, identity);
    FIELD(QString, track); //!< name of the published sound; null without one
};

//! A text frame of the relay. Sound travels in binary frames: the sender's number, which only the relay adds,
//! a running number, both 16 bits with the higher byte first, and one Opus packet.
struct RelayFrame {
    Q_GADGET
public:
    enum Kind : int {
        None = 0,
        Join = 1,      //!< client: `token`
        Publish = 2,   //!< client: `participant.track`; the relay repeats it to everyone in the room
        Unpublish = 3, //!< the same
        Welcome = 10,  //!< the client is in, as `participant`, with `others`
        Entered = 11,  //!< `participant` is new
        Left = 12,
        End = 13, //!< the relay shows the client out, for `reason`: trying again is useless
    };

    FIELD(int, kind) = None;
    FIELD(QString, token);
    FIELD(QString, reason);
    FIELD(std::optional<::RelayParticipant>, participant);
    FIELD(List<::RelayParticipant>, others);

    static constexpr int MostSoundBytes = 1500;
};
