#pragma once

#include <QString>

enum class ToastType : qint32 { Default = 0, Success = 1, Error = 2, Warning = 3, Info = 4 };

//! A short message that comes and goes by itself.
struct ToastRequest {
    explicit ToastRequest(QString message, double duration = 2.0)
        : Message(std::move(message)), Duration(duration) {}

    static ToastRequest Success(QString message, double duration = 2.0) {
        return ToastRequest(std::move(message), duration).SetType(ToastType::Success);
    }
    static ToastRequest Error(QString message, double duration = 2.0) {
        return ToastRequest(std::move(message), duration).SetType(ToastType::Error);
    }
    static ToastRequest Warning(QString message, double duration = 2.0) {
        return ToastRequest(std::move(message), duration).SetType(ToastType::Warning);
    }
    static ToastRequest Info(QString message, double duration = 2.0) {
        return ToastRequest(std::move(message), duration).SetType(ToastType::Info);
    }

    ToastRequest& SetType(ToastType type) {
        Type = type;
        return *this;
    }
    ToastRequest& SetDuration(double seconds) {
        Duration = seconds;
        return *this;
    }
    //! A picture in place of the type's own.
    ToastRequest& SetIcon(QString icon) {
        CustomIcon = std::move(icon);
        return *this;
    }

    QString Message;
    double Duration; //!< seconds, from the start of its slide-in
    ToastType Type = ToastType::Default;
    QString CustomIcon; //!< a Picture's source
};
