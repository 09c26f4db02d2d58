/** The setting that says whether this device asked for a number that it may not have got. */
export const unfinishedMark = 'order_papers_unfinished'
