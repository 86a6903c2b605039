#pragma once

#include <QStringList>
#include <array>

class TJexDatabase;

// The segments of a ledger account number. Lookups go by these numbers.
enum TEnumGLSegmentType { stCorporation, stDepartment, stAccount, stSubaccount };
constexpr int GL_SEGMENT_COUNT = 4, MAX_GL_SEGMENT_WIDTH = 10;

// Which codes name the accounts that payroll wages and sales are posted to.
enum TEnumGLPayrollWagesSource { wsPayBillCodes, wsJobBillCodes };

// A segment's place in the number, 1 to 4, and how many characters it has, 1 to 10.
struct TSegmentOrderAndLength {
    int Order = 1, Length = 1;
};
using TGLSegments = std::array<TSegmentOrderAndLength, GL_SEGMENT_COUNT>; // by TEnumGLSegmentType

// The form of ledger account numbers, as the newest row of GL_CONFIGURATION has it. Screens read it again when they
// open; what only shows values uses the last one read.
class TGLConfiguration
{
public:
    void ReadFromDatabase(TJexDatabase &database);
    void SaveToDatabase(); // what was changed since it was read; before the first read it does nothing

    const TGLSegments &Segments() const { return FSegments; }
    void SetSegments(const TGLSegments &segments); // what is out of range becomes the nearest that is allowed
    int CorporationLength() const { return FSegments[stCorporation].Length; }
    int DepartmentLength() const { return FSegments[stDepartment].Length; }
    int AccountLength() const { return FSegments[stAccount].Length; }
    int SubaccountLength() const { return FSegments[stSubaccount].Length; }

    QString NullSubaccountNumber() const { return QString(SubaccountLength(), PadCharacter); } // means: there is none
    QString DisplayedSegment(const QString &value, TEnumGLSegmentType type) const; // "0007"; empty for nothing or zero
    static QString GetBatchStatusForPosting(); // the code that a batch has when it may be posted

    QChar PadCharacter = u'0', SeparatorCharacter = u'-';
    TEnumGLPayrollWagesSource PayrollWagesSource = wsPayBillCodes, ARSalesSource = wsPayBillCodes;

private:
    TGLSegments FSegments{{{1, 2}, {2, 3}, {3, 4}, {4, 2}}};
    QStringList Assignments() const;
    QStringList FDatabaseFieldNames; // in the order in which the values are read and written
    QStringList FStored;             // the assignments that would store what is stored
};

extern TGLConfiguration GLConfiguration;
