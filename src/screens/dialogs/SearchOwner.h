#pragma once

#include <QString>
#include <optional>

// Who takes over saved matches, or whatever the title says. Nothing when the user gave up.
std::optional<QString> AskNewOwner(const QString &title = "Quillon - Change User Owner");
