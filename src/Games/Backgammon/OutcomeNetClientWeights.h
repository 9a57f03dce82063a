#pragma once

#include "Host/Frame/Routine.h"

#include <QByteArray>
#include <QString>

#include <functional>

//! Loads the packaged networks of the offline bot. Once loaded they stay for all games of the run.
class OutcomeNetClientWeights {
public:
    static bool Failed;   //!< the last load from the package; the bot then plays without networks
    static QString Error; //!< why

    //! At once, where packaged files can be read like any other. False when that is not so.
    static bool TryLoadFromDisk();
    //! Through the platform's request for packaged files.
    static host::Routine LoadFromPackage();

    static QString DiskPath(const QString& fileName);
    static QString PackageUrl(const QString& fileName);

private:
    using OnBytes = std::function<void(const QByteArray&)>;
    using OnError = std::function<void(const QString&)>;
    static host::Routine Read(QString fileName, OnBytes onBytes, OnError onError);
};
