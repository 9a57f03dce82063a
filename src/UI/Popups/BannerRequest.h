/*
 * Describes a banner before it is shown: its picture, texts, callbacks, priority and what closes
 * it. It can be filled through the chained setters of the request itself, or through the builder
 * that Create returns, whose methods pass their values on to those setters. BannerPopup::Setup
 * takes the finished request.
 */
#pragma once

#include "UI/OwnedCallback.h"
#include "UI/Popups/PopupPriority.h"

#include <QString>

// Declared ahead because Create returns the builder, while the builder holds a whole BannerRequest
// and so has to be defined after it.
class BannerRequestBuilder;

//! A picture that can be tapped, with a title and description if wanted.
struct BannerRequest {
    explicit BannerRequest(QString image, OwnedCallback onClick = {})
        : Image(std::move(image)), OnClick(std::move(onClick)) {}
    static BannerRequestBuilder Create(QString image);

    // Returns the request itself for chaining. On a temporary, that reference ends with the
    // statement, so copy the result instead of binding a reference to it.
    BannerRequest& SetTitle(QString title) {
        Title = std::move(title);
        return *this;
    }
    BannerRequest& SetDescription(QString description) {
        Description = std::move(description);
        return *this;
    }
    BannerRequest& SetOnClick(OwnedCallback onClick) {
        OnClick = std::move(onClick);
        return *this;
    }
    //! After it has gone, whatever closed it.
    BannerRequest& SetOnClose(OwnedCallback onClose) {
        OnClose = std::move(onClose);
        return *this;
    }
    BannerRequest& SetPriority(PopupPriority priority) {
        Priority = priority;
        return *this;
    }
    BannerRequest& SetCloseOnClick(bool close) {
        CloseOnClick = close;
        return *this;
    }
    BannerRequest& SetCloseOnBackgroundClick(bool close) {
        CloseOnBackgroundClick = close;
        return *this;
    }

    QString Image; //!< a Picture's source
    QString Title;
    QString Description;
    OwnedCallback OnClick, OnClose;
    PopupPriority Priority = PopupPriority::Normal;
    // A tap on the picture closes the banner unless this is set to false; BannerPopup::tapImage
    // reads it after running OnClick.
    bool CloseOnClick = true;
    bool CloseOnBackgroundClick = true;
};

// Collects the values in a request of its own. What is not set keeps the defaults of
// BannerRequest.
class BannerRequestBuilder {
public:
    explicit BannerRequestBuilder(QString image) : m_request(std::move(image)) {}

    BannerRequestBuilder& WithTitle(QString title) {
        m_request.SetTitle(std::move(title));
        return *this;
    }
    BannerRequestBuilder& WithDescription(QString description) {
        m_request.SetDescription(std::move(description));
        return *this;
    }
    BannerRequestBuilder& WithOnClick(OwnedCallback onClick) {
        m_request.SetOnClick(std::move(onClick));
        return *this;
    }
    BannerRequestBuilder& WithOnClose(OwnedCallback onClose) {
        m_request.SetOnClose(std::move(onClose));
        return *this;
    }
    BannerRequestBuilder& WithPriority(PopupPriority priority) {
        m_request.SetPriority(priority);
        return *this;
    }
    // True is already the default of the request, so it takes CloseAfterClick(false) to keep the
    // banner open after a tap.
    BannerRequestBuilder& CloseAfterClick(bool close = true) {
        m_request.SetCloseOnClick(close);
        return *this;
    }
    BannerRequestBuilder& CloseOnBackground(bool close = true) {
        m_request.SetCloseOnBackgroundClick(close);
        return *this;
    }
    // Returns a copy, so the builder can be changed further and built again.
    BannerRequest Build() const { return m_request; }
    // Lets a chain be passed where a BannerRequest is expected, without calling Build().
    operator BannerRequest() const { return m_request; }

private:
    BannerRequest m_request;
};

// Stands down here because the builder must be a complete type to be constructed, and is inline
// because several sources may include this header.
inline BannerRequestBuilder BannerRequest::Create(QString image) {
    return BannerRequestBuilder(std::move(image));
}
