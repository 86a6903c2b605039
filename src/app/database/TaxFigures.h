#pragma once

#include "app/database/Scripts.h"

class TJexDatabase;

// Takes over a file of dated tax figures in place of its earlier version. Lines: "# remark"; "> BLOCK", a tab and the
// names of the columns, with tabs between them; then a line a row, "~" for an empty value. Amounts are whole cents,
// rates whole units of 1/10,000,000. A block goes into the table PR_TAX_FIGURE_BLOCK; blocks and columns without one
// are for readers. The column "Figures" holds several by name: "PEAmount=292500; TAXPercent=495000".
void LoadTaxFigures(TJexDatabase &database, const Script &file);
