#include "Host/Log/StackTrace.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <cstring>
#include <memory>
#include <mutex>
#include <typeinfo>

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

namespace {

constexpr int maxFrames = 48;

struct Frames {
    std::array<void*, maxFrames> addresses;
    int count = 0;
};

QString describe(void* address) {
    Dl_info info{};
    if (!dladdr(address, &info) || !info.dli_fname)
        return QStringLiteral("0x%1").arg(quintptr(address), 0, 16);
    const char* slash = std::strrchr(info.dli_fname, '/');
    const QString module = QString::fromLocal8Bit(slash ? slash + 1 : info.dli_fname);
    const quintptr offset = quintptr(address) - quintptr(info.dli_fbase);
    const QString place = QStringLiteral("%1+0x%2").arg(module).arg(offset, 0, 16);
    if (!info.dli_sname) return place;
    int status = 0;
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &status), &std::free);
    return QStringLiteral("%1 (%2)").arg(QString::fromUtf8(name ? name.get() : info.dli_sname), place);
}

// Sanitizers add frames of their own, so the place to begin is found by its address, not by counting.
Frames framesFrom(const void* returnAddress) {
    Frames all;
    all.count = backtrace(all.addresses.data(), maxFrames);
    const auto end = all.addresses.begin() + all.count;
    const auto first = std::find(all.addresses.begin(), end, returnAddress);
    if (first == end) return all;
    Frames frames;
    frames.count = int(std::copy(first, end, frames.addresses.begin()) - frames.addresses.begin());
    return frames;
}

QString render(const Frames& frames) {
    QString text;
    for (int i = 0; i < frames.count; ++i) {
        if (!text.isEmpty()) text += u'\n';
        text += describe(frames.addresses[size_t(i)]);
    }
    return text;
}

// The stacks of the last throws on any thread. By the time an exception is caught and logged its stack is
// unwound, so it has to be noted when it is thrown.
struct ThrowNotes {
    struct Note {
        void* exception = nullptr;
        Frames frames;
    };
    std::mutex mutex;
    std::array<Note, 16> notes;
    size_t next = 0;

    void add(void* exception, const Frames& frames) {
        const std::lock_guard lock(mutex);
        // The address of a freed exception is soon used again: only its latest throw counts
        for (Note& note : notes)
            if (note.exception == exception) note.exception = nullptr;
        notes[next] = {exception, frames};
        next = (next + 1) % notes.size();
    }
};

ThrowNotes& throwNotes() {
    static auto* notes = new ThrowNotes; // never destroyed: static destructors may throw and log
    return *notes;
}

} // namespace

QString host::currentStackTrace(const void* returnAddress) { return render(framesFrom(returnAddress)); }

QString host::throwStackTrace(const std::exception_ptr& exception) {
    void* object = nullptr;
    static_assert(sizeof(exception) == sizeof(object));
    std::memcpy(&object, static_cast<const void*>(&exception), sizeof(object));
    if (!object) return {};
    Frames frames;
    {
        ThrowNotes& notes = throwNotes();
        const std::lock_guard lock(notes.mutex);
        for (const auto& note : notes.notes)
            if (note.exception == object) frames = note.frames;
    }
    return render(frames);
}

// Takes the place of the runtime's function that every throw calls, and goes on to it. (The compiler knows
// that function under another signature, hence the name of its own here.)
using Destroy = void (*)(void*);
extern "C" [[noreturn]] void noteAndThrow(void* exception, std::type_info* type,
                                          Destroy destroy) __asm__("__cxa_throw");

void noteAndThrow(void* exception, std::type_info* type, Destroy destroy) {
    using Throw = void (*)(void*, std::type_info*, Destroy);
    static const auto next = reinterpret_cast<Throw>(dlsym(RTLD_NEXT, "__cxa_throw"));
    throwNotes().add(exception, framesFrom(__builtin_return_address(0)));
    next(exception, type, destroy);
    std::abort();
}
