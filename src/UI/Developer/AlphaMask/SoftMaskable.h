#pragma once

#include "UI/Developer/AlphaMask/AlphaMask.h"

#include <QTransform>

#include <vector>

namespace Velk::UI {

//! Cuts one picture by the masks above it. AlphaMask gives one to each picture that it masks.
class SoftMaskable : public QObject {
    Q_OBJECT

public:
    explicit SoftMaskable(PictureItem* picture);
    static SoftMaskable* of(PictureItem* picture);

    //! Cuts the picture anew if a mask, its shape or its place has changed since.
    void Refresh();

private:
    //! A mask as it acts on the picture.
    struct Cut {
        host::Ref<AlphaMask> mask;
        QTransform toMask; //!< from the picture's pixels to those of the mask's graphic
        qint64 shape = 0;
        float threshold = 0, softness = 0;
        bool reverse = false, isSoft = false;
        bool operator==(const Cut& other) const;
    };
    std::vector<Cut> ResolveMasks() const;
    void cut(QImage& picture) const;

    PictureItem* const m_picture;
    std::vector<Cut> m_cuts;
};

} // namespace Velk::UI
