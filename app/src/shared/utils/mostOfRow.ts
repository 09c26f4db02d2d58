/** The most units of one row of gear. Whatever is longer was meant for another field, such as a scanned bar code. */
export const mostOfRow = 9999

/** Whole units from 1 to what a row takes; 1 for anything else, such as nonsense in a file from outside. */
export const unitsOfRow = (value: unknown): number =>
  Math.min(mostOfRow, Math.max(1, Math.trunc(Number(value)) || 1))
