#pragma once

#include "platform/forms/Form.h"

// Fields that several screens have alike. Each set declares them as a screen does; a prefix keeps their names apart
// where a screen has more fields of such names.
//
//     struct TAvailabilityFields : FieldSet {
//         using FieldSet::FieldSet;
//         TJexNumEdit *pdnumWage = Make<TJexNumEdit>("pdnumWage");
class FieldSet
{
public:
    FieldSet(TForm &screen, const QByteArray &prefix) : FScreen(screen), FPrefix(prefix) {}

protected:
    template <class T> T *Make(const QByteArray &name) { return FScreen.Own<T>((FPrefix + name).constData()); }
    TForm &FScreen;
    const QByteArray FPrefix;
};
