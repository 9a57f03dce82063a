#pragma once

#include <QString>

#include <cxxabi.h>
#include <exception>
#include <memory>
#include <typeinfo>

//! The type of an exception, for a log that must not repeat its text.
inline QString exceptionName(const std::exception& error) {
    int status = 0;
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(typeid(error).name(), nullptr, nullptr, &status), &std::free);
    return name ? QString(name.get()) : QString(typeid(error).name());
}
