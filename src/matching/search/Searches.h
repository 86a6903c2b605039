#pragma once

#include "matching/search/QueryLanguage.h"

#include <QDate>

// Full-text searches: every one that is run is kept among the user's recent ones, and the server stores its hits under
// the search's key until its results are closed. Those worth keeping go into the user's library.

// Where a search looks, and at whom.
struct TSearchScope {
    bool ActiveResumes = false, ArchivedResumes = false, Biographies = false, Comments = false, Attachments = false;
    bool ByApplication = false; // only applicants of a time; either day may be missing
    QDate AppliedFrom = {}, AppliedTo = {};
    QString Status = {}; // only employees of that status

    static TSearchScope FromText(const QString &text);
    QString Text() const; // "/ACTRES//BIO//APPDATE:'01/01/2024':'06/30/2024'//STATUS='A'/"
    bool IsEmpty() const { return !(ActiveResumes || ArchivedResumes || Biographies || Comments || Attachments); }
    bool IsMixed() const { return ArchivedResumes || Comments || Attachments; } // not only people are found
};

struct TFennickSearch {
    QString LibraryKey;        // the entry of the library that it came from, or was saved as
    QString PrettySearchText;  // as it was typed
    QString BooleanSearchText; // as the server gets it
    QString SearchType;        // its scope
    TQueryForm Form = TQueryForm::Basic;
};

// Keeps a search among the recent ones of the user who is logged on. Its key; empty when there is nothing to look for,
// which the user has been told then.
QString AddUpdateRecentSearch(const TFennickSearch &search);
TFennickSearch GetFennickCriteria(const QString &searchKey);
TFennickSearch GetCriteriaFromLibrary(const QString &libraryKey);
// As a new entry with a description, or in place of the one it came from. The entry's key.
QString AddUpdateSearchLibrary(const QString &searchKey, const TFennickSearch &search, bool saveAs,
                               const QString &description = {});

bool ExecuteSearch(const QString &searchKey); // false after telling why it failed
void AdjustRecentSearches();                  // the oldest of the user's go
void DeleteSearchCriteria(const QString &searchKey);

// After a basic search without a hit: says how words are combined, if somebody has tried to.
void TellOfOperators(const QString &typed);
// Keeps the search and runs it. The key when it has results; one that fails is forgotten again.
QString RunNewSearch(const TFennickSearch &search);
