#pragma once

#include <QString>
#include <functional>

// Finds the candidates of a match: employees who meet all its required criteria and one at least of each group. Those
// whom the order's customer doesn't want back, or who don't want to return, are left out.

struct TMatchRun {
    QString QuillonKey;
    QString OrderID = {}, CustomerID = {}, DivisionID = {}; // empty for a match without an order
    bool IncludeDNSB = false;
    bool IncludeResponses = false; // also those who have answered an offer of the match before
    bool AddToExisting = false;    // the candidates found earlier stay
};

// Told the share that is done and the step that comes next, the caller answers whether to go on.
using TMatchProgress = std::function<bool(int percent, const QString &step)>;

// False when it was cancelled; the candidates found earlier are untouched then, as they are after an error.
bool ExecuteMatchCriteria(const TMatchRun &run, const TMatchProgress &goOn = {});
