import Velk.App

//! Another feature brings the channels to follow.
FeaturePage {
    readonly property int waiting: count

    tab: "rewards.channels"
}
