/*
 * Lets the user view, switch and add server environments in a network configuration. The panel
 * works on the shared configuration object itself, so whatever else holds that object sees the
 * changes. Selecting and adding both end in RefreshView(), which derives the texts anew and emits
 * the signal on which the view reads the buttons again. Without a configuration these actions do
 * nothing.
 */
#include "DevTools/ServerPanel/DebugNetworkConfigPanel.h"

#include "Core/App/VelkManager.h"
#include "Logging/VelkLog.h"

#include <QRandomGenerator>

void DebugNetworkConfigPanel::onStarted() {
    if (const VelkManager* root = VelkManager::Instance(); root && !networkConfig)
        networkConfig = root->networkConfig;
    // RefreshView() uses the configuration unchecked, so its callers have to make sure that there
    // is one.
    if (networkConfig) RefreshView();
}

QVariantList DebugNetworkConfigPanel::serverButtons() const {
    QVariantList buttons;
    if (!networkConfig) return buttons;
    const bool hasActive = networkConfig->ActiveEnvironment();
    for (const ServerEnvironmentConfig& environment : std::as_const(networkConfig->Environments)) {
        // One button is appended per environment, so the number of buttons so far is the index of
        // the current one: with two in the list, this is environment 2.
        const bool isActive = hasActive && buttons.size() == networkConfig->ActiveEnvironmentIndex;
        buttons.append(
            QVariantMap{{"name", environment.Name}, {"color", isActive ? selectedColor : normalColor}});
    }
    return buttons;
}

void DebugNetworkConfigPanel::RefreshView() {
    if (const ServerEnvironmentConfig* active = networkConfig->ActiveEnvironment()) {
        currentServerText = active->Name;
        webApiText = active->WebApi.FullUrl();
        QString url, error;
        // Building the URL also tests the endpoint, so the view shows either the finished URL or
        // the reason why there is none.
        const bool isValid =
            ServerEndpoint::TryBuildWebSocketUrl(active->Socket.FullUrl(), "Echo", url, error);
        socketText = isValid ? url : "INVALID: " + error;
    } else {
        currentServerText = "No environment";
        socketText = "INVALID: no socket endpoint";
    }
    emit changed();
}

void DebugNetworkConfigPanel::SelectServer(int index) {
    if (!networkConfig) return;
    // Must be set before the refresh, which reads the active environment. If the index yields
    // none, the view shows "No environment".
    networkConfig->ActiveEnvironmentIndex = index;
    RefreshView();
    if (const auto* active = networkConfig->ActiveEnvironment()) VelkLog::Log("Server: " + active->Name);
}

ServerEndpoint DebugNetworkConfigPanel::typedEndpoint(const QString& name) const {
    // The name is the prefix of the keys: "webApi" reads "webApiAddress" and "webApiPort". A
    // missing entry gives an empty string.
    return {.Address = inputs.value(name + "Address", "").toString().trimmed(),
            .Port = inputs.value(name + "Port", "").toString().trimmed()};
}

void DebugNetworkConfigPanel::AddNewEnvironment() {
    if (!networkConfig) return;
    const QString name = inputs.value("environmentName").toString().trimmed();
    if (name.isEmpty()) return VelkLog::Warning("Environment name cannot be empty!");
    for (const ServerEnvironmentConfig& known : std::as_const(networkConfig->Environments))
        if (known.Name.compare(name, Qt::CaseInsensitive) == 0)
            return VelkLog::Warning("Environment '" + name + "' already exists!");

    ServerEnvironmentConfig environment;
    environment.Name = name;
    environment.Color = GetRandomColor();
    environment.WebApi = typedEndpoint("webApi");
    environment.Socket = typedEndpoint("socket");
    environment.Asset = typedEndpoint("asset");
    const ServerEndpoint analytics = typedEndpoint("analytics");
    // If the view has no such field, the address that a new environment starts with stays. A field
    // that is there but blank replaces it with an empty one.
    if (inputs.contains("analyticsAddress")) environment.Analytics->Address = analytics.Address;
    environment.Analytics->Port = analytics.Port;
    networkConfig->Environments.append(environment);
    VelkLog::Log("New environment '" + name + "' added!");
    // The new environment is the last, so with three before it, index 3 is selected.
    SelectServer(int(networkConfig->Environments.size()) - 1);
    ClearInputFields();
}

void DebugNetworkConfigPanel::ClearInputFields() {
    // Only the values are emptied. The keys must stay, because AddNewEnvironment() takes a missing
    // key to mean that the view lacks the field.
    for (QVariant& text : inputs)
        text = "";
    emit inputsChanged();
}

void DebugNetworkConfigPanel::ClearDebugData() {
    VelkLog::Warning("[DebugNetworkConfigPanel] Clear data is disabled in release builds.");
}

QColor DebugNetworkConfigPanel::GetRandomColor() {
    static const QColor palette[] = {
        QColor::fromRgbF(1, 0, 0),    QColor::fromRgbF(0, 0, 1),       QColor::fromRgbF(1, 0, 1),
        QColor::fromRgbF(1, 0.5f, 0), QColor::fromRgbF(0.5f, 0, 0.5f), QColor::fromRgbF(0, 1, 1),
        QColor::fromRgb(255, 235, 4),
    };
    // bounded() excludes its limit, so the seven colours give 0 to 6. The size comes from the
    // table, and a colour added there needs no change here.
    return palette[QRandomGenerator::global()->bounded(int(std::size(palette)))];
}
