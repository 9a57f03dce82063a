#pragma once

#include "UI/OwnedCallback.h"

#include <QString>

#include <algorithm>

class LoadingRequestBuilder;

//! One reason for the loading overlay to be up. Copies stand for the same reason.
//! Prefer LoadingScope, which cannot forget to close it.
struct LoadingRequest {
    explicit LoadingRequest(QString messageText = "Loading...")
        : RequestId(nextId++), MessageText(std::move(messageText)) {}
    static LoadingRequestBuilder Create(QString messageText = "Loading...");

    //! The least time in seconds that the overlay stays, however soon the reason is closed.
    LoadingRequest& SetShowTime(double seconds) {
        ShowTime = std::max(0.0, seconds);
        return *this;
    }
    LoadingRequest& SetMessageText(const QString& text) {
        MessageText = text.isEmpty() ? "Loading..." : text;
        return *this;
    }
    LoadingRequest& SetCancelCallback(OwnedCallback onCancel) {
        OnCancel = std::move(onCancel);
        return *this;
    }
    //! When this reason is closed; the overlay may stay for others.
    LoadingRequest& SetOnHide(OwnedCallback onHide) {
        OnHide = std::move(onHide);
        return *this;
    }
    LoadingRequest& SetCancellable(bool cancellable) {
        IsCancellable = cancellable;
        return *this;
    }

    int RequestId;
    double ShowTime = 0.4;
    QString MessageText;
    OwnedCallback OnCancel, OnHide;
    bool IsCancellable = false;

private:
    static inline int nextId = 0;
};

class LoadingRequestBuilder {
public:
    explicit LoadingRequestBuilder(QString messageText) : m_message(std::move(messageText)) {}

    LoadingRequestBuilder& WithShowTime(double seconds) {
        m_showTime = seconds;
        return *this;
    }
    LoadingRequestBuilder& WithMessage(const QString& text) {
        m_message = text.isEmpty() ? "Loading..." : text;
        return *this;
    }
    LoadingRequestBuilder& WithCancelCallback(OwnedCallback onCancel) {
        m_onCancel = std::move(onCancel);
        return *this;
    }
    LoadingRequestBuilder& WithOnHide(OwnedCallback onHide) {
        m_onHide = std::move(onHide);
        return *this;
    }
    LoadingRequestBuilder& AsCancellable(bool cancellable = true) {
        m_cancellable = cancellable;
        return *this;
    }
    //! A new reason each time.
    LoadingRequest Build() const {
        return LoadingRequest(m_message)
            .SetShowTime(m_showTime)
            .SetCancelCallback(m_onCancel)
            .SetOnHide(m_onHide)
            .SetCancellable(m_cancellable);
    }

private:
    QString m_message;
    double m_showTime = 0.4;
    OwnedCallback m_onCancel, m_onHide;
    bool m_cancellable = false;
};

inline LoadingRequestBuilder LoadingRequest::Create(QString messageText) {
    return LoadingRequestBuilder(std::move(messageText));
}
