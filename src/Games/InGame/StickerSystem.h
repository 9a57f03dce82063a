#pragma once

#include "Core/Records/Message.h"
#include "Games/Kit/TableWidget.h"
#include "UI/Panels/PanelBase.h"

//! The stickers that can be thrown at every table, and the panel that offers them.
class StickerSystem : public TableWidget, public IHardwareBackHandler {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool open MEMBER stickerInGamePanel NOTIFY changed)
    //! Pictures, in the order of the buttons.
    Q_PROPERTY(QStringList pictures READ pictures CONSTANT)

public:
    struct Sticker {
        qint64 Id = 0;
        int IdGameContent = 0;
        int Priority = 0; //!< lower comes first
        quint8 State = 1; //!< 1 can be thrown
        QString Name;
        QString sprite; //!< a Picture's source
    };

    explicit StickerSystem(QObject* parent = nullptr);

    Q_INVOKABLE void OpenStickerPanelButtonClick() { set(stickerInGamePanel, true); }
    Q_INVOKABLE void CloseButtonClick() { set(stickerInGamePanel, false); }
    //! `position` is the place among the buttons.
    Q_INVOKABLE void StickerButtonClick(int position);

    int backOrder() const override { return 50; }
    bool TryHandleHardwareBack() override;

    void setStickers(QList<Sticker> stickers);
    const QList<Sticker>& stickers() const { return sticker; }

protected:
    void onShown() override { CloseButtonClick(); }

private:
    QStringList pictures() const;

    QList<Sticker> sticker;
    bool stickerInGamePanel = false;
};

//! Shows the stickers that others throw, over their seats.
class Sticker_Manager : public host::SceneComponent {
    Q_OBJECT
    QML_NAMED_ELEMENT(StickerManager)
    Q_PROPERTY(StickerSystem* system MEMBER stickerSystem)

public:
    using SceneComponent::SceneComponent;
    void ShowSticker(const StickerAction& action);

    StickerSystem* stickerSystem = nullptr;

protected:
    void onCreated() override;
};
