#pragma once

#include "Core/Records/Model/Sticker.h"

#include <map>

//! The stickers of a pack that was looked at.
struct StickerPackCards {
    Q_GADGET
    FIELD(int, packId) = 0;
    FIELD(List<::Velk::Model::Sticker::StickerCard>, stickers);
};

//! What the file of a mode holds.
struct StickerCatalogFile {
    Q_GADGET
    FIELD(List<::Velk::Model::Sticker::StickerPackSummary>, packs);
    FIELD(List<::Velk::Model::Sticker::StickerCard>, recents);
    FIELD(List<::Velk::Model::Sticker::StickerCard>, favorites);
    FIELD(List<::StickerPackCards>, packStickers);
};

//! The sticker catalogue of each mode, in a file, for the next run of the app.
class StickerCatalogStore {
public:
    using Cards = List<Velk::Model::Sticker::StickerCard>;
    using Packs = List<Velk::Model::Sticker::StickerPackSummary>;

    static QString PathFor(const QString& mode);
    //! Nothing when there is no file that can be read.
    static std::optional<StickerCatalogFile> TryLoad(const QString& mode);
    static void Save(const QString& mode, const Packs& packs, const Cards& recents, const Cards& favorites,
                     const std::map<int, Cards>& packStickers);
    //! What is owned, liked and sent belongs to one user: drops the files of another.
    static void keepFor(int userId);
};
