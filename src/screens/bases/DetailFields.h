#pragma once

#include "screens/bases/DetailForm.h"
#include "screens/lookups/CodeTree.h"

// Fields that details of customers, divisions and orders have in common.

void DesignComment(Page &page);
// A code of one of the trees, with what it means.
void DesignCode(Page &page, TDialogLookupType type, const char *label, const char *column, const char *table,
                const char *invalid = nullptr);
// A contact of the division; the second with comments and the way to a call report.
Field<TJexxEditKey> DesignContactKey(TDetailForm &form, Page &page, const char *label, const char *column);
void DesignContact(TDetailForm &form, Page &page,
                   const char *missing = "No contact is entered.  Please use the lookup and choose a valid contact.");
// What an employee must bring along to be assigned.
void DesignRequirement(TDetailForm &form, Page &page);
// How people are hired for good: fees, interviews, offers.
void DesignHiring(TDetailForm &form, Page &page);
