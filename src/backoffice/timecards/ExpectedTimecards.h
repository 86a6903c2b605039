#pragma once

class TBatchForm;

// Asks for a customer, division, order, group or branch and lists the timecards that are expected of it, to enter those
// that are missing one after another into the batch.
void EnterExpectedTimecards(TBatchForm &batch);
