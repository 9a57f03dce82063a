#pragma once

#include "Core/Records/Field.h"

namespace platform {

//! What goes wrong with connections for as long as it is switched on. Two connections may be hit differently
//! only by ending them, see SocketEnd.
struct SocketFaults {
    Q_GADGET
    FIELD(bool, refuse) = false;    //!< new connections are turned away
    FIELD(bool, silent) = false;    //!< new connections open, and then nothing ever comes
    FIELD(bool, drop) = false;      //!< nothing gets through either way while it lasts, and nobody is told
    FIELD(int, delayMs) = 0;        //!< messages to the clients come later
    FIELD(bool, duplicate) = false; //!< they come twice
    FIELD(bool, reorder) = false;   //!< each second one overtakes the one before
};

//! Ends connections now.
struct SocketEnd {
    Q_GADGET
    FIELD(int, user) = 0; //!< 0: all users
    FIELD(QString, kick); //!< the reason that the client is told; null: the connection ends without a word
};

} // namespace platform
