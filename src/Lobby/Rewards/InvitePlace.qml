import Velk.App

//! Another feature brings the invitations.
FeaturePage {
    readonly property int waiting: count

    tab: "rewards.invite"
}
