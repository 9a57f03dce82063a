#pragma once

#include <QSaveFile>

#include <stdexcept>
#include <string>

namespace trainer {

//! Replaces the file as a whole, or throws and leaves it as it was.
inline void writeFile(const std::string& path, const QByteArray& data) {
    QSaveFile file(QString::fromStdString(path));
    if (!file.open(QIODevice::WriteOnly) || file.write(data) != data.size() || !file.commit())
        throw std::runtime_error("Could not write " + path);
}

} // namespace trainer
