/*
 * Puts the context's class name before the label, or uses the label alone; it must run inside a
 * catch block.
 */
#include "Host/Scene/Guarded.h"

#include "Host/Log/Log.h"

#include <exception>

namespace host {

void logCurrentException(const char* what, const QObject* context) {
    const QString where =
        context ? QString("%1 %2").arg(context->metaObject()->className(), what) : QString(what);
    logException(std::current_exception(), where, const_cast<QObject*>(context));
}

} // namespace host
