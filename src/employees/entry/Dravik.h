#pragma once

#include "controls/fields/JexxEdit.h"
#include "screens/bases/BaseOKCancelForm.h"

// Applicants fill in their application on a machine of its own, which writes the answers to the response file
// "Dravik.r" on a diskette. It is read into the quick entry, where a recruiter completes it.

void ImportDravikDiskette();
void BuildDravikDiskette(); // starts the program that makes diskettes for applicants

// Asks where the response file is. Ends with OK only when there is one.
class TfrmDravikPath : public TBaseOKCancelForm
{
public:
    TfrmDravikPath();
    const QString &File() const { return FFile; }

    void Design() override;

    TJexxEdit *ePath = Own<TJexxEdit>("ePath");

protected:
    bool MayBeSaved() override;

private:
    void Browse();
    QString FFile;
};
