#pragma once

#include "UI/Theme/PictureItem.h"

#include <QPointer>
#include <QSharedPointer>
#include <QVariantMap>

class QQuickItemGrabResult;

namespace Velk::UI {

//! Shows a text, or anything else that Qt Quick draws by itself, as a picture, so that masks can cut it on
//! every backend. The graphic keeps its place and takes touches as before, but is drawn, with all its
//! children, into its layer alone. The picture of that follows a few frames behind.
class GraphicCopy : public PictureItem {
    Q_OBJECT

public:
    //! The graphic's copy, which is shown in its place from now on. Null outside of a QML scene.
    static GraphicCopy* replace(QQuickItem* graphic);
    static bool isReplaced(const QQuickItem* item);
    //! The graphic is drawn as it was before.
    void giveBack();

    QQuickItem* graphic() const { return m_graphic; }

protected:
    QByteArray pictureKey() const override { return {}; }
    Painting painting() const override;

private:
    friend class CopyRounds;

    GraphicCopy(QQuickItem* graphic, QObject* holder);
    QObject* layer() const { return m_graphic->property("layer").value<QObject*>(); }
    //! Asks for the picture of the next frame. False where there will be none.
    bool grab();
    void take(const QImage& picture, const QRectF& area);

    QQuickItem* const m_graphic; //!< owns the copy
    QObject* const m_holder;     //!< a GraphicLayer
    QVariantMap m_layerBefore;   //!< empty while the graphic shows itself
    QSharedPointer<QQuickItemGrabResult> m_grab;
    QSize m_clearedSize; //!< at which the layer is known to have alpha
    QImage m_picture;
};

} // namespace Velk::UI
