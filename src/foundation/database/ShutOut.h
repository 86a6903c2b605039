#pragma once

// What somebody is told whom an administrator has shut out since the login.
inline constexpr char ShutOut[] =
    "You no longer have access to this database.\n\nPlease contact your System Administrator.";
