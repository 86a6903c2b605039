#pragma once

#include "screens/bases/DetailForm.h"
#include "screens/lookups/CodeTree.h"

// Fields that details of customers, divisions and orders have in common.

void DesignComment(TDetailForm &form, Page &page);
// A code of one of the trees, with what it means.
void DesignCode(TDetailForm &form, Page &page, TDialogLookupType type, const char *label, const char *column,
                const char *table, const char *message);
// What an employee must bring along to be assigned.
void DesignRequirement(TDetailForm &form, Page &page);
// How people are hired for good: fees, interviews, offers.
void DesignHiring(TDetailForm &form, Page &page);
