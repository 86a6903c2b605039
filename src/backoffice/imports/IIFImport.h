#pragma once

#include "backoffice/imports/InterchangeFile.h"
#include "backoffice/imports/TimecardImportConvert.h"

// A timecard file on its way into timecard batches: read, whatever its layout, checked line by line against the
// database, and imported. The screen shows Lines and lets single ones be mended.
class IIFImport
{
public:
    IIFImport(); // reads the settings

    // What the file gives beyond hours, and whether a rate of 0 counts.
    bool FUseItemForRate, FUseBItemForBillRate, FUseZeroItemForRate, FUseZeroBItemForBillRate, FUseReference,
        FUseInvoiceFields = false;
    bool FIsKronos = false;

    std::vector<ImportLine> Lines; // after a check: bad ones first
    int FErrorCount = 0;

    // Reads and checks a file. The answer is the interchange file that was made of it, or the file itself. Raises
    // Exception with the reason; Lines stay as they were then.
    QString ReadFile(const QString &file);
    void Verify();
    void Save(const QString &file) const;

    struct Result {
        int Imported = 0, NotImported = 0;
    };
    int ImportedBefore() const;
    Result Import(const QString &batchName); // the good lines

    TTimecardBatchImportConvert01 Converter;

private:
    std::vector<struct StagedHours> GoodLines() const;
};
