#include "matching/search/Searches.h"

#include "foundation/database/Database.h"
#include "foundation/database/FullText.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/values/Dates.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"

#include <QRegularExpression>

namespace
{
// The server's own numbers for a search that it refuses.
enum FullTextError { NoFullTextIndex = 7601, SyntaxError = 7603, OnlyIgnoredWords = 7619 };

struct ScopePart {
    const char *Text;
    bool TSearchScope::*In;
};
constexpr ScopePart Places[] = {{"/ACTRES/", &TSearchScope::ActiveResumes},
                                {"/ARCRES/", &TSearchScope::ArchivedResumes},
                                {"/BIO/", &TSearchScope::Biographies},
                                {"/COM/", &TSearchScope::Comments},
                                {"/ATT/", &TSearchScope::Attachments}};

void SetForm(TStoredProcedure &procedure, TQueryForm form)
{
    procedure.ParamByName("FreeTextQuery").SetAsInteger(form == TQueryForm::FreeText);
    procedure.ParamByName("AdvancedQuery").SetAsInteger(form != TQueryForm::Basic);
}

TFennickSearch Read(TStoredProcedure &procedure)
{
    procedure.Execute();
    const auto text = [&](const char *name) { return procedure.ParamByName(name).GetAsString().trimmed(); };
    const auto flag = [&](const char *name) { return procedure.ParamByName(name).GetAsInteger() == 1; };
    return {.LibraryKey = text("LibraryKey"),
            .PrettySearchText = text("PrettySearchText"),
            .BooleanSearchText = text("BooleanSearchText"),
            .SearchType = text("SearchType"),
            .Form = flag("FreeTextQuery")   ? TQueryForm::FreeText
                    : flag("AdvancedQuery") ? TQueryForm::Advanced
                                            : TQueryForm::Basic};
}

void Tell(const QString &text)
{
    ShowMessageBox({.Text = text});
}

// The server takes no words that it ignores; as a free text it does.
bool RunAsFreeText(const QString &searchKey)
{
    const char *const unsupported = "Microsoft does not support this type of search at this time. ";
    if (GetFennickCriteria(searchKey).Form == TQueryForm::FreeText) {
        Tell(QString(unsupported) + "Please enter a different search. ");
        return false;
    }
    if (ShowMessageBox({.Text = QString(unsupported) + "Would you like to run this as a Free Text search ?",
                        .Type = TMsgType::Confirmation,
                        .Buttons = mbYes | mbNo | mbCancel}) != mrYes)
        return false;
    db1->ExecuteCommand(Sql("UPDATE FennickRecentSearches "
                            "SET FreeTextQuery = 1, AdvancedQuery = 1, PrettySearchText = BooleanSearchText "
                            "WHERE SearchKey = ?",
                            searchKey));
    return ExecuteSearch(searchKey);
}
} // namespace

TSearchScope TSearchScope::FromText(const QString &text)
{
    static const QRegularExpression applied("/APPDATE:(NULL|'[^']*'):(NULL|'[^']*')/"), status("/STATUS='([^']*)'/");
    TSearchScope scope;
    for (const ScopePart &part : Places)
        scope.*part.In = text.contains(part.Text);
    const auto day = [](const QString &literal) { return JexStrToDate(QString(literal).remove('\'')); };
    if (const auto range = applied.match(text); range.hasMatch()) {
        scope.ByApplication = true;
        scope.AppliedFrom = day(range.captured(1));
        scope.AppliedTo = day(range.captured(2));
    }
    scope.Status = status.match(text).captured(1).trimmed();
    return scope;
}

QString TSearchScope::Text() const
{
    QString text;
    for (const ScopePart &part : Places)
        if (this->*part.In)
            text += part.Text;
    const auto literal = [](QDate day) { return day.isValid() ? day.toString("''MM/dd/yyyy''") : QString("NULL"); };
    if (ByApplication)
        text += "/APPDATE:" + literal(AppliedFrom) + ':' + literal(AppliedTo) + '/';
    if (!Status.isEmpty())
        text += Sql("/STATUS=?/", Status);
    return text;
}

QString AddUpdateRecentSearch(const TFennickSearch &search)
{
    if (search.PrettySearchText.trimmed().isEmpty()) {
        Tell("This search is not valid. Please use the Search Tips for help.");
        return {};
    }
    const QString condition = BooleanSearchText(search.PrettySearchText, search.Form);
    if (condition.isEmpty()) {
        Tell("This search contains only ignored words. Please use the Search Tips for help.");
        return {};
    }
    TStoredProcedure store("JexUS_ADDUPDATE_RECENTSEARCH");
    store.ParamByName("UserID").SetAsString(db1->FUserName);
    store.ParamByName("LibraryKey").SetAsString(search.LibraryKey);
    store.ParamByName("BooleanSearch").SetAsString(condition);
    store.ParamByName("PrettySearchText").SetAsString(search.PrettySearchText);
    store.ParamByName("SearchType").SetAsString(search.SearchType);
    SetForm(store, search.Form);
    store.Execute();
    return store.ParamByName("ReturnKey").GetAsString().trimmed();
}

TFennickSearch GetFennickCriteria(const QString &searchKey)
{
    TStoredProcedure get("JexUS_GET_CRITERIA");
    get.ParamByName("SearchKey").SetAsString(searchKey);
    return Read(get);
}

TFennickSearch GetCriteriaFromLibrary(const QString &libraryKey)
{
    TStoredProcedure get("JexUS_GET_LIBRARY_CRITERIA");
    get.ParamByName("LibraryKey").SetAsString(libraryKey);
    return Read(get);
}

QString AddUpdateSearchLibrary(const QString &searchKey, const TFennickSearch &search, bool saveAs,
                               const QString &description)
{
    TStoredProcedure store("JexUS_ADDUPDATE_FENNICK_LIBRARY");
    store.ParamByName("SearchKey").SetAsString(searchKey);
    store.ParamByName("LibraryKey").SetAsString(search.LibraryKey);
    store.ParamByName("SaveAs").SetAsInteger(saveAs);
    store.ParamByName("UserID").SetAsString(db1->FUserName);
    store.ParamByName("Description").SetAsString(description);
    store.ParamByName("BooleanSearch").SetAsString(search.BooleanSearchText);
    store.ParamByName("PrettySearchText").SetAsString(search.PrettySearchText);
    store.ParamByName("SearchType").SetAsString(search.SearchType);
    SetForm(store, search.Form);
    store.Execute();
    return store.ParamByName("ReturnKey").GetAsString().trimmed();
}

bool ExecuteSearch(const QString &searchKey)
{
    HistoryStartJob("2");
    ResumeStartJob("2");
    BiographyStartJob("2");
    TMessageList errors;
    try {
        const WaitCursor wait;
        const QuietErrors told(*db1); // here, and better
        db1->ExecuteCommandGetErrors(Sql("EXECUTE JexUS_EXEC_CRITERIA ?", searchKey), errors);
        return true;
    } catch (const ESQLError &) {
        // What went wrong stands in the errors.
    }
    bool found = false;
    for (const TMessageRecord &error : errors)
        switch (error.Number) {
        case OnlyIgnoredWords:
            found = RunAsFreeText(searchKey);
            break;
        case SyntaxError:
            Tell("This search is not valid. Please use the search tips for help.");
            break;
        case NoFullTextIndex:
            Tell(
                "The SQL Server Full Text Search Engine has not been enabled or the Full Text Catalog is missing or incorrect. Please contact your system administrator.");
            break;
        default:
            Tell(error.MessageString);
        }
    return found;
}

void AdjustRecentSearches()
{
    try {
        TStoredProcedure adjust("JexUS_AdjustRecentSearches");
        adjust.ParamByName("UserID").SetAsString(db1->FUserName);
        adjust.Execute();
    } catch (const EAbort &) { // the list is only longer than it should be, and the user has seen why
    }
}

void DeleteSearchCriteria(const QString &searchKey)
{
    db1->ExecuteCommand(Sql("DELETE FROM FennickRecentSearches WHERE SearchKey = ?", searchKey));
    db1->ExecuteCommand(Sql("DELETE FROM WORK_FennickResults WHERE SearchKey = ?", searchKey));
}

void TellOfOperators(const QString &typed)
{
    static const QRegularExpression phrase("\"[^\"]*\""),
        operators("\\b(or|not)\\b|[()]", QRegularExpression::CaseInsensitiveOption);
    if (QString(typed).remove(phrase).contains(operators))
        Tell("Nothing was found: this looks for all of the words together.\n\n"
             "To combine words with OR, NOT or parentheses, please choose Advanced.");
}

QString RunNewSearch(const TFennickSearch &search)
{
    const QString searchKey = AddUpdateRecentSearch(search);
    if (searchKey.isEmpty())
        return {};
    if (!ExecuteSearch(searchKey)) {
        DeleteSearchCriteria(searchKey);
        return {};
    }
    AdjustRecentSearches();
    if (search.Form == TQueryForm::Basic &&
        !db1->DoesTableRowExist("WORK_FennickResults", Sql("SearchKey = ?", searchKey)))
        TellOfOperators(search.PrettySearchText);
    return searchKey;
}
