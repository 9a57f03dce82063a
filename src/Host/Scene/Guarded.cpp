#include "Host/Scene/Guarded.h"

#include <QDebug>

#include <exception>

namespace host {

void logCurrentException(const char* what, const QObject* context) {
    const char* where = context ? context->metaObject()->className() : "";
    try {
        throw;
    } catch (const std::exception& error) {
        qCritical("%s %s: %s", where, what, error.what());
    } catch (...) {
        qCritical("%s %s: unknown exception", where, what);
    }
}

} // namespace host
