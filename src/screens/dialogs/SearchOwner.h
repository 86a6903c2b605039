#pragma once

#include <QString>
#include <optional>

// "Quillon - Change User Owner": who takes over saved matches. Nothing when the user gave up.
std::optional<QString> AskSearchOwner();
