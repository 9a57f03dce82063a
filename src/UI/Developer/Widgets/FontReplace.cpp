/*
 * Swaps the font face of the texts in all loaded scenes and under the persistent root. One action
 * takes the texts built on Label, the other takes the remaining ones, so the two never touch the
 * same item. Items created afterwards keep their own font.
 */
#include "UI/Developer/Widgets/FontReplace.h"

#include "Host/Scene/Scenes.h"
#include "Logging/VelkLog.h"

#include <QFont>

static bool isLabel(const QQuickItem* item) {
    // QML adds a changing suffix to generated class names, so the prefix is compared, up through
    // the base types to catch components derived from Label.
    for (const QMetaObject* type = item->metaObject(); type; type = type->superClass())
        if (QByteArray(type->className()).startsWith("Label_QML")) return true;
    return false;
}

static void collectTexts(QQuickItem* item, bool labels, QList<QQuickItem*>& found) {
    if (item->inherits("QQuickText") && isLabel(item) == labels) found.append(item);
    const auto children = item->childItems();
    for (QQuickItem* child : children)
        collectTexts(child, labels, found);
}

static QList<QQuickItem*> textsOfScenes(bool labels) {
    QList<QQuickItem*> found;
    const auto* scenes = host::Scenes::instance();
    for (int i = 0; i < scenes->count(); ++i)
        collectTexts(scenes->rootAt(i), labels, found);
    collectTexts(scenes->persistentRoot(), labels, found);
    return found;
}

static void replaceFace(QQuickItem* text, const QString& face) {
    auto font = text->property("font").value<QFont>();
    // Replaces the whole family list, fallbacks included; size, weight and style stay. The font is
    // a copy and must be written back.
    font.setFamilies({face});
    text->setProperty("font", font);
}

void FontReplaceRtlText::RunAction() {
    const auto texts = textsOfScenes(true);
    VelkLog::Log(QString("%1 right-to-left texts found").arg(texts.size()));
    for (QQuickItem* text : texts) {
        replaceFace(text, candidateFont);
        VelkLog::Log(text->objectName());
    }
    VelkLog::Log("All fonts were replaced");
}

void FontReplaceLegacyText::QuickAction() {
    for (QQuickItem* text : textsOfScenes(false))
        replaceFace(text, candidateFont);
}
