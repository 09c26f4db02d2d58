import type { CallSheet } from '../records/project-sections/callSheets'

/** Their links lead to the sheets of the original: publishing or deleting a copy must not touch those. */
export const sheetsOfCopy = (sheets: readonly CallSheet[]): CallSheet[] =>
  sheets.map(({ published, _withdrawn, ...sheet }) => sheet)
