#pragma once

#include <QString>

#include <exception>

namespace host {

//! The calling thread's stack, one frame a line, innermost first. It begins with the frame that
//! `returnAddress` (of __builtin_return_address) lies in.
QString currentStackTrace(const void* returnAddress);

//! The stack that `exception` was thrown from, or an empty text when it is not known any more.
QString throwStackTrace(const std::exception_ptr& exception);

} // namespace host
