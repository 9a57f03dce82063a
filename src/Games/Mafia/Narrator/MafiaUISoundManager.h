#pragma once

#include "Games/Kit/TableWidget.h"
#include "Host/Audio/AudioClip.h"

#include <functional>

namespace host {
class AudioSource;
}

//! Speaks for the narrator, and shows what he says as a line on the screen. It keeps time by the frame clock,
//! so the game's pace is the same whether or not anything is heard.
class MafiaUISoundManager : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! Empty between announcements.
    Q_PROPERTY(QString caption MEMBER m_caption NOTIFY changed)

public:
    using Clips = std::vector<host::AudioClipPtr>;
    using TableWidget::TableWidget;

    //! One after the other, then the callback; missing ones are passed over. Lists are not queued: a second
    //! one sounds over the first, and each has its own callback.
    void PlaySound(Clips clips, std::function<void()> callback = {});
    //! Once, over whatever plays.
    void PlaySound(const host::AudioClipPtr& clip);
    //! In place of the one before, and at least for as long as it takes to read it.
    void ShowCaption(const QString& text, double seconds);

    host::AudioSource* audioSource = nullptr;

protected:
    void onCreated() override;

private:
    host::Routine play(Clips clips, std::function<void()> callback);
    host::Routine hideCaption(double seconds);

    QString m_caption;
    host::RoutineHandle m_captionRun;
};
