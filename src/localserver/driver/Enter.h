#pragma once

#include "localserver/driver/Handles.h"

#include <new>

namespace korvelsql
{
// The shell of every function that the driver manager calls: it finds the handle, lets the work be done, and keeps what
// went wrong for SQLGetDiagRec.
template <class Kind, class Work> SQLRETURN Enter(SQLHANDLE handle, Work work)
{
    if (!handle)
        return SQL_INVALID_HANDLE;
    Kind &own = *static_cast<Kind *>(handle);
    Diagnostics &diagnostics = own.diagnostics;
    diagnostics.Clear();
    SQLRETURN result = SQL_ERROR;
    try {
        result = work(own);
    } catch (const Failure &failure) {
        diagnostics.Add(failure);
    } catch (const Error &error) {
        diagnostics.Add(DiagnosticOf(error));
    } catch (const Reported &) {
    } catch (const std::bad_alloc &) {
        diagnostics.Add(Failure{"HY001", "Memory allocation error"});
    } catch (const std::exception &error) {
        diagnostics.Add(Failure{"HY000", error.what()});
    }
    if (result == SQL_SUCCESS && !diagnostics.records.empty())
        result = SQL_SUCCESS_WITH_INFO;
    return diagnostics.result = result;
}

} // namespace korvelsql
