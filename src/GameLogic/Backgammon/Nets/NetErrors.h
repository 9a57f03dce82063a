#pragma once

#include <stdexcept>
#include <string>

namespace gamelogic {

//! A network file that cannot be used. All texts are UTF-8.
class InvalidDataError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

class FileNotFoundError : public std::runtime_error {
public:
    FileNotFoundError(const std::string& message, std::string file)
        : std::runtime_error(message), fileName(std::move(file)) {}
    const std::string fileName;
};

//! A field of a network file that is no number.
class NumberFormatError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

} // namespace gamelogic
