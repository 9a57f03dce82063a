#pragma once

#include "Core/Records/Model/Inbox.h"
#include "Host/Motion/Tween.h"
#include "Host/Tasks/RealTime.h"
#include "UI/Panels/PanelBase.h"

//! The page of one message, above the inbox's list.
class InboxDetailPanel : public host::SceneComponent, public IHardwareBackHandler {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)
    Q_PROPERTY(QString description MEMBER m_description NOTIFY changed)
    Q_PROPERTY(QString date MEMBER m_date NOTIFY changed)
    //! For InboxContentItemUI.
    Q_PROPERTY(QVariantList blocks MEMBER m_blocks NOTIFY changed)
    Q_PROPERTY(double fadeDuration MEMBER fadeDuration CONSTANT)
    Q_PROPERTY(double itemStaggerDelay MEMBER itemStaggerDelay CONSTANT)

public:
    using InboxItemDto = Velk::Model::Inbox::InboxItemDto;
    using SceneComponent::SceneComponent;

    void Show(const InboxItemDto& data, std::function<void()> onBack);
    void Hide();
    Q_INVOKABLE void OnBackClicked();

    int backOrder() const override { return 60; }
    bool TryHandleHardwareBack() override;

    double fadeDuration = 0.3, itemStaggerDelay = 0.05;

signals:
    void changed();

private:
    std::function<void()> _onBack;
    QString m_title, m_description, m_date;
    QVariantList m_blocks;
    host::TweenHandle m_fade, m_scale;
    host::RealTimer m_back;
    bool m_isOpen = false;
};
