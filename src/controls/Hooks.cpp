#include "controls/Hooks.h"

namespace ControlHooks
{
std::function<std::optional<QString>(const LookupRequest &)> LookupSelection;
std::function<void(TJexGLAccountCombo &)> OverrideGLAccount;
std::function<void(QLineEdit &)> CheckSpelling;
std::function<void(QPlainTextEdit &)> CheckMemoSpelling;
std::function<void(const QString &, const QString &)> ShowWebPage;
std::function<void(const QString &)> ShowHelp;
} // namespace ControlHooks
