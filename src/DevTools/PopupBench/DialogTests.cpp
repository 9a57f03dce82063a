/*
 * Fills the bench's list of dialog tests, giving add a name, a caption and a callback for each.
 * Most callbacks build a DialogRequest and pass it to popupManager->ShowDialog inside checkShown,
 * along with a label and the number of requests expected. Button actions run later, when somebody
 * presses them, so whatever they need is copied into them. ShowAll7StylesRoutine is the exception:
 * it is a coroutine that spreads its dialogs over time and does its own counting with
 * requestCount.
 */
#include "DevTools/PopupBench/PopupTestManager.h"

using enum DialogButtonStyle;
using host::Routine;
using host::seconds;

void PopupTestManager::addStyledDialogTests() {
    m_family = "Dialogs";
    struct Button {
        const char* text;
        DialogButtonStyle style;
    };
    struct Styled {
        const char* name;
        const char* label;
        // AddButton is called in this order, so the row fixes the sequence of the buttons. An
        // empty list would give a dialog without buttons, the case TestDialogNoButtons covers.
        std::vector<Button> buttons;
    };
    // Each row becomes one test, and its label is used twice: inside testing() for the caption and
    // as the label of checkShown. The Disable style has no row here; ShowAll7StylesRoutine and
    // TestDialogDisabledButton use it.
    const Styled tests[] = {
        {"TestDialog1ButtonPurple", "Dialog 1 Button Purple", {{"OK", Purple}}},
        {"TestDialog1ButtonGreen", "Dialog 1 Button Green", {{"Great!", Green}}},
        {"TestDialog1ButtonRed", "Dialog 1 Button Red", {{"Close", Red}}},
        {"TestDialog1ButtonBlue", "Dialog 1 Button Blue", {{"Got it", Blue}}},
        {"TestDialog1ButtonYellow", "Test Dialog/Button Yellow", {{"Understood", Yellow}}},
        {"TestDialog1ButtonOrange", "Dialog 1 Button Orange", {{"Okay", Orange}}},
        {"TestDialog2ButtonsGreenRed", "Dialog 2 Buttons Green/Red", {{"Yes", Green}, {"No", Red}}},
        {"TestDialog2ButtonsPurpleRed",
         "Dialog 2 Buttons Purple/Red",
         {{"Continue", Purple}, {"Cancel", Red}}},
        {"TestDialog2ButtonsBlueYellow",
         "Dialog 2 Buttons Blue/Yellow",
         {{"Option A", Blue}, {"Option B", Yellow}}},
        {"TestDialog3ButtonsYellowOrangeBlue",
         "Dialog 3 Buttons Yellow/Orange/Blue",
         {{"Save", Yellow}, {"Don't Save", Orange}, {"Cancel", Blue}}},
        {"TestDialog3ButtonsGreenRedPurple",
         "Dialog 3 Buttons Green/Red/Purple",
         {{"Delete", Red}, {"Archive", Purple}, {"Cancel", Green}}},
        {"TestDialog3ButtonsMixed",
         "Dialog 3 Buttons Mixed",
         {{"Accept", Green}, {"Maybe Later", Yellow}, {"Decline", Red}}},
    };
    // The callback captures test by value because the table is a local array that ends with this
    // method. Copying the struct copies its vector too, and the const char* members stay valid
    // because they point at string literals.
    for (const Styled& test : tests)
        add(test.name, testing(test.label), [this, test] {
            auto dialog = DialogRequest::Create("Button styles", "Check the buttons' colours and texts");
            // The return value of AddButton is dropped, so this loop relies on the call changing
            // dialog itself. For the Green/Red row it runs twice, with the texts "Yes clicked" and
            // "No clicked".
            for (const Button& button : test.buttons)
                dialog.AddButton(button.text, button.style, says(QString(button.text) + " clicked"));
            // The 1 stands for one ShowDialog call, however many buttons the dialog has. The inner
            // lambda borrows dialog by reference, so it must run before this callback returns.
            checkShown(test.label, 1, [&] { popupManager->ShowDialog(dialog); });
        });
    add("TestDialogAll7Styles", "Testing all 7 button styles sequentially...",
        [this] { startRoutine(ShowAll7StylesRoutine()); });
}

// Requests one dialog per style, two seconds apart, without waiting for anyone to press a button.
// The styles array lives in the coroutine's frame, so the references taken from it stay valid
// across each co_await.
Routine PopupTestManager::ShowAll7StylesRoutine() {
    const std::pair<const char*, DialogButtonStyle> styles[] = {
        {"Purple", Purple}, {"Green", Green},   {"Red", Red},        {"Blue", Blue},
        {"Yellow", Yellow}, {"Orange", Orange}, {"Disable", Disable}};
    int taken = 0;
    // In this binding, style is the text and value is the enum constant.
    for (const auto& [style, value] : styles) {
        const QString name = style;
        // Reading the count before and after ShowDialog, with no co_await between, ties the
        // difference to this one call. Seven dialogs that each add 1 give 7; if one added nothing,
        // the sum would be 6 and the check would fail with "got 6".
        const int waiting = requestCount();
        popupManager->ShowDialog(
            DialogRequest::Create("Style: " + name, "This button uses " + name + " style")
                .AddButton(name + " Button", value, says(name + " clicked")));
        taken += requestCount() - waiting;
        co_await seconds(2);
    }
    // The 7 here and in the message must match the number of rows in styles.
    check("Dialog All 7 Styles", taken == 7, QString("Expected 7 dialogs, got %1").arg(taken));
}

// Unlike addStyledDialogTests, this method does not set m_family, so the value on entry stays in
// force and the order in which the two are called matters.
void PopupTestManager::addDialogTests() {
    // Shared by the single-dialog tests below. They capture it by value, because this local is
    // gone once the method returns.
    const auto show = [this](const char* label, const DialogRequest& request) {
        checkShown(label, 1, [&] { popupManager->ShowDialog(request); });
    };
    add("TestDialogBackgroundCloseDefault", "Testing that background clicks close by default...",
        [this, show] {
            const DialogRequest request =
                DialogRequest::Create("Background", "Builder default should allow background close")
                    .AddButton("OK", Purple);
            // The request never calls SetCloseOnBackground, so the flag still holds the builder's
            // default. If that is false, the failure is logged and the dialog is not shown at all.
            if (!request.CloseOnBackgroundClick)
                LogFailure("Background Close Default", "Builder default was false; expected true");
            else
                show("Dialog Background Close Default (Builder=true)", request);
        });
    add("TestDialogBackgroundCloseEnabled", "Testing background click enabled...", [show] {
        show("Dialog Background Close Enabled",
             DialogRequest::Create("Background", "You can click outside to close")
                 .AddButton("Or Click Here", Purple)
                 .SetCloseOnBackground(true));
    });
    add("TestDialogCancelSound", "Testing confirm and cancel sounds...", [this, show] {
        show("Dialog Cancel Sound (manual listen)",
             DialogRequest::Create("Sounds", "Green=confirm sound, Red=cancel sound")
                 .AddButton("Confirm", Green, says("Confirm clicked (confirm sound)"))
                 .AddButton("Cancel", Red, says("Cancel clicked (cancel sound)")));
    });
    add("TestDialogBackgroundCloseDisabled", "Testing background click disabled...", [show] {
        show("Dialog Background Close Disabled",
             DialogRequest::Create("Background", "Background click is disabled")
                 .AddButton("Close", Red)
                 .SetCloseOnBackground(false));
    });
    add("TestDialogBackgroundCustomAction", "Testing background custom action...", [this, show] {
        show("Dialog Background Custom Action",
             DialogRequest::Create("Background", "Click outside triggers custom action")
                 .AddButton("Or Click Here", Blue)
                 .SetCloseOnBackground(true)
                 .SetBackgroundAction(says("Custom background action executed!")));
    });
    struct Priority {
        const char* name;
        const char* label;
        DialogButtonStyle style;
        PopupPriority priority;
    };
    const Priority priorities[] = {
        {"TestDialogPriorityLow", "Dialog Priority Low", Blue, PopupPriority::Low},
        {"TestDialogPriorityNormal", "Dialog Priority Normal", Purple, PopupPriority::Normal},
        {"TestDialogPriorityHigh", "Dialog Priority High", Red, PopupPriority::High},
    };
    // The same label serves as caption, check label and dialog message, so the dialog on screen
    // names the priority it was given.
    for (const Priority& test : priorities)
        add(test.name, testing(test.label), [test, show] {
            show(test.label, DialogRequest::Create("Priority", test.label)
                                 .AddButton("OK", test.style)
                                 .SetPriority(test.priority));
        });
    // The requests go in with the lowest priority first, the reverse of the order their texts
    // announce: HIGH, NORMAL, LOW. checkShown receives only the count of 3, so the order has to be
    // watched on screen.
    add("TestDialogPriorityQueue", "Testing priority queue (Low → Normal → High)...", [this] {
        const DialogRequest low = DialogRequest::Create("LOW", "I was added first but show last")
                                      .AddButton("OK", Blue)
                                      .SetPriority(PopupPriority::Low);
        const DialogRequest normal = DialogRequest::Create("NORMAL", "I was added second")
                                         .AddButton("OK", Purple)
                                         .SetPriority(PopupPriority::Normal);
        const DialogRequest high = DialogRequest::Create("HIGH", "I was added last but show first")
                                       .AddButton("OK", Red)
                                       .SetPriority(PopupPriority::High);
        checkShown("Dialog Priority Queue", 3, [&] {
            for (const DialogRequest& request : {low, normal, high})
                popupManager->ShowDialog(request);
        });
    });
    add("TestDialogNullCallbackSafe", "Testing buttons without callbacks...", [show] {
        show("Dialog Null Callback Safe",
             DialogRequest::Create("No callbacks", "Clicking buttons should not crash")
                 .AddButton("Button 1", Green)
                 .AddButton("Button 2", Red));
    });
    add("TestDialogCloseOnClickFalse", "Testing a button that keeps the dialog open...", [this, show] {
        // The counter is shared because the clicks come after this callback has returned. Each run
        // of the test makes a new one, and the increment precedes the log, so the first click
        // reports 1.
        const auto clicks = std::make_shared<int>(0);
        const OwnedCallback count{this, [this, clicks] { Log(QString("Clicked %1 times!").arg(++*clicks)); }};
        // The trailing false is what sets "Click Me!" apart from the other buttons. The dialog
        // also gets an ordinary Close button, so there is still a way out of it.
        show("Dialog CloseOnClick False", DialogRequest::Create("Stays open", "Button won't close dialog")
                                              .AddButton("Click Me!", Yellow, count, false)
                                              .AddButton("Close", Red));
    });
    // The disabled button is given a callback on purpose: if a press got through, its text would
    // give that away.
    add("TestDialogDisabledButton", "Testing a disabled button...", [this, show] {
        show("Dialog Disabled Button",
             DialogRequest::Create("Disabled button", "Only one of these can be pressed")
                 .AddButton("Active", Green, says("Active clicked"))
                 .AddButton("Disabled", Disable, says("This should not print")));
    });
    add("TestDialogNoButtons", "Testing a dialog without buttons...", [show] {
        show("Dialog No Buttons (Default Added)",
             DialogRequest::Create("No Buttons Defined", "A default OK button should appear"));
    });
    add("TestDialogLegacyAlert", "Testing the alert shortcut...", [this, show] {
        show("Dialog Legacy Alert", DialogRequest::Alert("Legacy Alert", "Only the button closes this",
                                                         "Got it", says("Legacy alert confirmed")));
    });
    add("TestDialogLegacyConfirm", "Testing the confirm shortcut...", [this, show] {
        // Confirm takes both callbacks first and the button texts last. The full constructor in
        // the next test takes the texts before the callbacks, so arguments cannot be moved from
        // one to the other unchanged.
        show("Dialog Legacy Confirm",
             DialogRequest::Confirm("Legacy Confirm", "Yes or no?", says("Legacy confirmed"),
                                    says("Legacy cancelled"), "Yes", "No"));
    });
    add("TestDialogLegacyConstructor", "Testing the full constructor...", [this, show] {
        show("Dialog Legacy Constructor",
             DialogRequest("Legacy Constructor", "Accept or decline?", "Accept", "Decline",
                           says("Legacy constructor confirm"), says("Legacy constructor cancel"), true, true,
                           PopupPriority::Normal));
    });
    add("TestDialogLegacySimpleConstructor", "Testing the simple constructor...", [show] {
        show("Dialog Legacy Simple Constructor", DialogRequest("Simple Title", "Simple Message"));
    });
    add("TestDialogCallbacks", "Testing the buttons' callbacks...", [this, show] {
        show("Dialog Callbacks Setup", DialogRequest::Create("Callbacks", "Each button runs its own")
                                           .AddButton("Green", Green, says("✓ Green callback executed"))
                                           .AddButton("Yellow", Yellow, says("✓ Yellow callback executed"))
                                           .AddButton("Red", Red, says("✓ Red callback executed")));
    });
    add("TestDialogChainActions", "Testing a dialog that opens another...", [this, show] {
        // The second dialog is built up front and copied into the button's lambda, because the
        // press comes after this callback has ended. The check covers the first dialog only; the
        // second and its toast appear if someone clicks through.
        const DialogRequest second =
            DialogRequest::Create("Second Dialog", "This was triggered by first dialog")
                .AddButton("Show Toast", Green, toasts(ToastRequest::Success("Chain completed!", 2)));
        show("Dialog Chain Actions",
             DialogRequest::Create("First Dialog", "Confirm to show another dialog")
                 .AddButton("Show Next", Purple, {this, [this, second] { popupManager->ShowDialog(second); }})
                 .AddButton("Cancel", Red));
    });
}
