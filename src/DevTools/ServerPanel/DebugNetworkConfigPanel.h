#pragma once

#include "Host/Scene/SceneComponent.h"
#include "Network/NetworkConfig/NetworkConfigAsset.h"

#include <QVariantList>

//! Shows the server environments, makes one the active one and adds others. All of it lasts until the app
//! ends. Requests go there from the next one on; a connection that is open stays.
class DebugNetworkConfigPanel : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! One for each environment, with `name` and `color`.
    Q_PROPERTY(QVariantList serverButtons READ serverButtons NOTIFY changed)
    Q_PROPERTY(QString currentServerText MEMBER currentServerText NOTIFY changed)
    Q_PROPERTY(QString webApiText MEMBER webApiText NOTIFY changed)
    Q_PROPERTY(QString socketText MEMBER socketText NOTIFY changed)
    Q_PROPERTY(QColor selectedColor MEMBER selectedColor NOTIFY changed)
    Q_PROPERTY(QColor normalColor MEMBER normalColor NOTIFY changed)
    //! What is typed, by the names of the fields: "environmentName", then "webApi", "socket", "asset" and
    //! "analytics", each with "Address" and "Port". A field that the view lacks has no entry.
    Q_PROPERTY(QVariantMap inputs MEMBER inputs NOTIFY inputsChanged)

public:
    using SceneComponent::SceneComponent;

    Q_INVOKABLE void SelectServer(int index);
    Q_INVOKABLE void AddNewEnvironment();
    Q_INVOKABLE void ClearDebugData();

    QVariantList serverButtons() const;

    std::shared_ptr<NetworkConfigAsset> networkConfig; //!< the app root's unless it is set before the start
    QString currentServerText, webApiText, socketText;
    QColor selectedColor = QColor::fromRgbF(0, 1, 0), normalColor = QColor::fromRgbF(1, 1, 1);
    QVariantMap inputs;

signals:
    void changed();
    void inputsChanged();

protected:
    void onStarted() override;

private:
    void RefreshView();
    void ClearInputFields();
    static QColor GetRandomColor();
    ServerEndpoint typedEndpoint(const QString& name) const;
};
