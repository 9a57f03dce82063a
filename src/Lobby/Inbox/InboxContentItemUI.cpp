#include "Lobby/Inbox/InboxContentItemUI.h"

#include "Core/Device/AppDevice.h"
#include "Host/Tasks/Detach.h"
#include "Lobby/Inbox/InboxImageCache.h"
#include "UI/Popups/PopupManager.h"
#include "UI/Theme/Artwork.h"

//! Kinds of blocks.
enum BlockType { TextBlock = 1, LinkBlock = 2, ImageBlock = 3, BannerBlock = 4 };

void InboxContentItemUI::Setup(const QVariant& block) {
    const auto content = block.value<InboxContentDto>();
    m_view = Nothing;
    m_text = content.value;
    m_image.clear();
    m_imageRatio = 0;
    _currentLink.clear();
    switch (content.type) {
    case TextBlock:
        m_view = Text;
        break;
    case LinkBlock:
        m_view = Link;
        _currentLink = content.link;
        break;
    case ImageBlock:
        m_view = Image;
        _currentLink = content.link;
        host::detach(LoadAndSetImage(this, content.value), "[InboxContentItemUI] Error in SetupImageOrUrl");
        break;
    case BannerBlock:
        host::detach(showBanner(content.value), "[InboxContentItemUI] Error in SetupBanner");
        break;
    default:
        m_view = Text;
        m_text = QStringLiteral("[Unknown Type %1] %2").arg(QString::number(content.type), content.value);
    }
    emit changed();
}

QCoro::Task<> InboxContentItemUI::LoadAndSetImage(QPointer<InboxContentItemUI> self, QString url) {
    const QString image = co_await InboxImageCache::LoadSpriteAsync(url);
    if (!self || image.isEmpty()) co_return;
    const QSizeF size = Artwork::sizeOf(Artwork::pathOf(image));
    self->m_image = image;
    self->m_imageRatio = size.isEmpty() ? 0 : size.height() / size.width();
    emit self->changed();
}

QCoro::Task<> InboxContentItemUI::showBanner(QString url) {
    const QString image = co_await InboxImageCache::LoadSpriteAsync(url);
    if (!image.isEmpty()) PopupManager::Instance()->ShowBanner(image);
}

void InboxContentItemUI::OpenCurrentLink() {
    if (!_currentLink.isEmpty()) appDevice().links->open(_currentLink);
}
