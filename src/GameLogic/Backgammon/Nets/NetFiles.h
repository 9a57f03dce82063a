#pragma once

#include <QByteArray>

#include <string>

namespace gamelogic {

//! Where the evaluators look for their network files. Set once at start-up, before the first look-up;
//! an empty folder is one that the platform lacks.
struct NetFolders {
    std::string packaged = ":/assets/packaged"; //!< the read-only files that ship with the program
    std::string applicationData;                //!< searched at any depth during development
    bool withDevelopmentFiles = false;          //!< whether development files anywhere below it count too

    static NetFolders& current();
};

//! The folder of the running program.
std::string programFolder();

bool isFile(const std::string& path);

//! A file's bytes, of the disk or of the program's resources; FileNotFoundError when it cannot be read.
QByteArray readWholeFile(const std::string& path);

} // namespace gamelogic
