import QtQuick
import Velk.App
import Velk.Host
import Velk.Invites

//! The user's own code, what invitations earned, and whom they brought.
SceneObject {
    id: page

    readonly property int unread: referral.canClaim ? 1 : 0

    anchors.fill: parent

    onActiveInSceneChanged: if (activeInScene) entrance.restart()

    //! A button that answers a tap with a jump.
    component Jump: SequentialAnimation {
        id: jump
        property Item button
        NumberAnimation { target: jump.button; property: "scale"; to: 1.1; duration: 80; easing.type: Easing.OutQuad }
        NumberAnimation { target: jump.button; property: "scale"; to: 1; duration: 170; easing.type: Easing.OutBack }
    }
    Jump { id: shared; button: share }
    Jump { id: copied; button: copy }
    Jump { id: claimed; button: claim }
    NumberAnimation { id: entrance; target: page; property: "scale"; from: 0.82; to: 1; duration: 350; easing.type: Easing.OutBack }

    ReferralController {
        id: referral
        sumItem: heap
        Component.onCompleted: OnClaimSucceeded.connect(claimed.restart)
    }

    IvoryCard {
        id: own
        width: parent.width
        height: 392
        patterned: true
        Picture { x: 20; y: 0; width: 250; height: 230; source: "rewards/gift-pomegranate" }
        Label {
            anchors { right: parent.right; rightMargin: 44 }
            y: 20
            text: "کد معرف تو"
            size: 38
            color: Theme.inkSoft
        }
        Label {
            objectName: "ownCode"
            anchors { right: parent.right; rightMargin: 44; left: parent.left; leftMargin: 290 }
            y: 78
            text: referral.code
            size: 104
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: 40
            bold: true
            height: 140
        }
        Row {
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 36 }
            layoutDirection: Qt.RightToLeft
            spacing: Theme.gutter
            Button {
                id: share
                objectName: "shareCode"
                width: (own.width - 84 - parent.spacing) * 0.515
                height: 128
                style: Theme.Turquoise
                icon: "ui/share"
                text: "دعوت دوستان"
                onClicked: {
                    shared.restart();
                    referral.ShareReferralCode();
                }
            }
            Button {
                id: copy
                objectName: "copyCode"
                width: (own.width - 84 - parent.spacing) * 0.485
                height: 128
                style: Theme.Purple
                icon: "ui/copy"
                text: "کپی کد"
                onClicked: {
                    copied.restart();
                    referral.CopyReferralCode();
                }
            }
        }
    }
    Surface {
        id: sum
        anchors { top: own.bottom; topMargin: 24 }
        width: parent.width
        height: 190
        radius: Theme.cardRadius
        topColor: "#FFDB7E"
        color: Theme.saffron
        edge: 12
        edgeColor: Theme.saffronDeep
        elevation: 1
        Picture { id: heap; anchors { right: parent.right; rightMargin: 24; verticalCenter: parent.verticalCenter; verticalCenterOffset: -10 } width: 210; height: 190; source: "packs/coins-3" }
        NumberLabel {
            objectName: "claimSum"
            anchors { right: heap.left; rightMargin: 20; verticalCenter: parent.verticalCenter; verticalCenterOffset: -6 }
            value: referral.claimSumText
            size: 76
            color: Theme.inkGold
        }
        Button {
            id: claim
            objectName: "claimInvites"
            anchors { left: parent.left; leftMargin: 28; verticalCenter: parent.verticalCenter; verticalCenterOffset: -6 }
            width: 330
            height: 128
            style: Theme.Green
            text: "دریافت"
            enabled: referral.canClaim
            onClicked: referral.claim()
        }
    }
    Label {
        id: terms
        anchors { top: sum.bottom; topMargin: 20 }
        width: parent.width
        text: "وقتی دوستت یک بازی آنلاین را تمام کند، هر دو سکه می‌گیرید."
        size: Theme.captionSize
        color: Theme.lilac
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
    }
    Button {
        id: enter
        objectName: "enterCode"
        visible: referral.canEnterCode
        y: terms.y + terms.height + 20
        width: parent.width
        height: 128
        style: Theme.Blue
        icon: "ui/edit"
        text: "کد معرف دوستت را وارد کن"
        size: 40
        onClicked: referral.EnterReferralCodeButtonClick()
        SequentialAnimation on scale {
            running: enter.visible
            loops: Animation.Infinite
            NumberAnimation { from: 1; to: 1.03; duration: 550; easing.type: Easing.InOutSine }
            NumberAnimation { from: 1.03; to: 1; duration: 550; easing.type: Easing.InOutSine }
        }
    }
    ListView {
        id: list
        y: enter.visible ? enter.y + enter.height + 28 : enter.y
        width: parent.width
        height: parent.height + 40 - y
        clip: true
        spacing: 16
        boundsBehavior: Flickable.StopAtBounds
        model: referral.payouts
        delegate: PayoutRow { width: list.width }
        footer: Item {
            width: list.width
            height: 100
            Label {
                visible: referral.hasMore
                anchors.fill: parent
                text: "جایزه‌های بیشتری هم منتظرت هستند"
                size: Theme.captionSize
                color: Theme.lilac
                horizontalAlignment: Text.AlignHCenter
            }
        }
    }
    Column {
        visible: referral.isEmpty
        anchors { horizontalCenter: parent.horizontalCenter; top: list.top; topMargin: 40 }
        spacing: 16
        Picture {
            anchors.horizontalCenter: parent.horizontalCenter
            // Leaves the sentence its room above the tabs
            width: Math.min(320, page.height - list.y - 56 - call.height)
            height: width
            source: "rewards/gift-violet"
        }
        Label { id: call; anchors.horizontalCenter: parent.horizontalCenter; text: "دوستانت را دعوت کن تا جایزه بگیری"; color: Theme.lilac }
    }
}
