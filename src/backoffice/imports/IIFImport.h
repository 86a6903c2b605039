#pragma once

#include "backoffice/imports/HoursStaging.h"
#include "backoffice/imports/TimecardImportConvert.h"

// The interchange format, and all layouts that are turned into it.
class IIFImport : public HoursFile
{
public:
    IIFImport(); // reads the settings

    // What the file gives beyond hours, and whether a rate of 0 counts.
    bool FUseItemForRate, FUseBItemForBillRate, FUseZeroItemForRate, FUseZeroBItemForBillRate, FUseReference,
        FUseInvoiceFields = false;

    QString ReadFile(const QString &file) override;
    void Verify() override;
    void Save(const QString &file) const override;
    QString ErrorOf(const ImportLine &line) const override { return line[COL_ERROR]; }

    TTimecardBatchImportConvert01 Converter;

private:
    void ReadSettings();

protected:
    std::vector<StagedHours> GoodLines() const override;
};
