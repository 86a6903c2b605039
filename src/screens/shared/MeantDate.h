#pragma once

class QDate;

// A month or year that was mistyped is right in itself, and wrong in the books for long: asks about a day that is more
// than a month away.
bool IsMeant(QDate date);
