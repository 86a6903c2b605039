#pragma once

#include <QString>
#include <functional>

// What other areas ask of the matching: candidates for orders, and searches through what people have written.

void LoadQuillonOrderForm(const QString &orderId); // the match of an order; one without chooses it first
void LoadQuillonOrderFromDeskTop(const QString &match, const QString &orderId = {});
// The order's match, or the choice among all matches when it has none yet.
void QuillonLibraryOrLookup(const QString &orderId);

void LoadFennickCriteriaForm(const QString &searchKey = {}, bool advanced = false); // a search, or a new one
void LoadFennickLibraryForm();
// The results of a search that has run; read anew when they are open already.
void LoadResultsScreen(const QString &searchKey, bool refresh = false);

// Services that call candidates are reached from elsewhere. What is empty is disabled.
namespace MatchingHooks
{
struct TCallService {
    QString Service; // "C05": Call-Em-All, "I01": InstaStaff
    QString Match;
    QString ExportID, File, Description = {}; // of a list to send; without a file the results are fetched
};
extern std::function<bool(const TCallService &)> CallService; // asks for the login; true when it is done
} // namespace MatchingHooks
