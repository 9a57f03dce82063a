#pragma once

#include <QString>

#include <exception>

namespace host {

//! The calling thread's stack, one frame a line, without the innermost `skip` frames.
QString currentStackTrace(int skip = 0);

//! The stack that `exception` was thrown from, or an empty text when it is not known any more.
QString throwStackTrace(const std::exception_ptr& exception);

} // namespace host
