#pragma once

#include <QString>
#include <QUrl>

namespace host {

//! The folder that holds all of this app instance's own files: $VELK_DATA_DIR, or else the platform's place
//! for application data. An instance that is given its own folder shares nothing with another.
QString dataRoot();
//! Replaces it for the rest of the run. To be called before anything is read or stored.
void setDataRoot(const QString& path);

//! The folder for the app's stored files, made when it is missing; without a separator at its end. Deleting
//! it deletes everything the app keeps except the preferences, which lie beside it.
QString persistentFolder();

//! The folder with the files that the app was built with. It is read-only, and lies in the program itself
//! unless it is set to another place.
QString packagedFolder();
void setPackagedFolder(const QString& path);

//! The path of a packaged file by its name, which may hold folders and may lack its extension. Empty if there
//! is none, or if the name leads out of the packaged folder.
QString packagedFile(const QString& name);
//! The same as a URL for QML; empty likewise.
QUrl packagedUrl(const QString& name);

} // namespace host
