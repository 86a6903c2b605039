#pragma once

#include <QString>
#include <functional>
#include <optional>

class QLineEdit;
class QPlainTextEdit;
class TJexGLAccountCombo;

// What the fields need of the layers above them. Unset hooks do nothing.
namespace ControlHooks
{
// The "Lookup Selection" list over a grid procedure. Answers the chosen code, an empty one after Clear, none when
// cancelled.
struct LookupRequest {
    QString Label;        // the field's caption
    QString CurrentValue; // preselected; after "*" the first column of a row
    QString ScreenId;
    QString Caption;
    QString Parameters; // SQL text
    QString Procedure;
    bool MayClear = true;
};
extern std::function<std::optional<QString>(const LookupRequest &)> LookupSelection;

// "Override Default General Ledger Account": writes the chosen index back to the field.
extern std::function<void(TJexGLAccountCombo &)> OverrideGLAccount;

// Checks the spelling of a text box. Set after login, for users who may.
extern std::function<void(QLineEdit &)> CheckSpelling;
extern std::function<void(QPlainTextEdit &)> CheckMemoSpelling;

// Shows a page in the program's own browser window; unset, the person's browser does.
extern std::function<void(const QString &address, const QString &title)> ShowWebPage;

// Opens the manual for the screen with this title.
extern std::function<void(const QString &title)> ShowHelp;
} // namespace ControlHooks
