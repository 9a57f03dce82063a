#pragma once

#include "Core/Records/Model/Inbox.h"

#include <QCoro/QCoroTask>
#include <QObject>
#include <QPointer>
#include <QtQml/qqmlregistration.h>

//! One block of a message: text, a link, a picture that may lead somewhere, or a banner over the page.
class InboxContentItemUI : public QObject {
    Q_OBJECT
    QML_NAMED_ELEMENT(InboxContent)
    Q_PROPERTY(View view MEMBER m_view NOTIFY changed)
    Q_PROPERTY(QString text MEMBER m_text NOTIFY changed)
    //! A Picture's source; empty until it is there.
    Q_PROPERTY(QString image MEMBER m_image NOTIFY changed)
    //! Height by width of the picture; 0 while there is none.
    Q_PROPERTY(double imageRatio MEMBER m_imageRatio NOTIFY changed)

public:
    enum View { Nothing, Text, Link, Image };
    Q_ENUM(View)

    using QObject::QObject;

    //! Takes an InboxContentDto.
    Q_INVOKABLE void Setup(const QVariant& block);
    Q_INVOKABLE void OpenCurrentLink();

signals:
    void changed();

private:
    using InboxContentDto = Velk::Model::Inbox::InboxContentDto;

    static QCoro::Task<> LoadAndSetImage(QPointer<InboxContentItemUI> self, QString url);
    static QCoro::Task<> showBanner(QString url);

    View m_view = Nothing;
    QString m_text, m_image;
    double m_imageRatio = 0;
    QString _currentLink;
};
