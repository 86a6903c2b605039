#pragma once

// Bills the timecard batches that this connection has checked out: builds the invoices, shows them, and approves or
// rejects them. Does nothing when none is checked out.
void BuildInvoices();
