#pragma once

#include "Games/Kit/TableWidget.h"
#include "Host/Motion/Tween.h"

//! The speech bubble of a seat: what its player has just said or thrown.
class StickerMessage : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! The chair whose messages it shows, as in Present.
    Q_PROPERTY(int chair MEMBER MyPlayerIndex NOTIFY changed)
    Q_PROPERTY(QString sticker MEMBER m_sticker NOTIFY changed)
    Q_PROPERTY(QString text MEMBER m_text NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! A Picture's source.
    void StartShow(const QString& sticker);
    void StartShowText(const QString& body);
    void StopShow() { object()->setActive(false); }
    //! Whether the seat can be seen: no page lies over it.
    bool isInSight() const;
    static QString TrimPreview(const QString& body, int limit);

    //! All bubbles of a chair in the loaded scenes.
    static std::vector<StickerMessage*> ofChair(int chair);

    int MyPlayerIndex = -1;
    host::Ease Defult_Ease = host::Ease::OutElastic;
    int textPreviewLength = 30;

protected:
    void onStarted() override;

private:
    void show(const QString& sticker, const QString& text);
    host::Routine intro();

    QString m_sticker, m_text;
    host::RoutineHandle m_intro;
};
