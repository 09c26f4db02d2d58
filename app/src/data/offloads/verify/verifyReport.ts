export type VerifyProblemKind =
  | 'differs'
  | 'missing'
  | 'unreadable'
  /** The path has two dots in a row, and such ones are never opened. */
  | 'name-not-allowed'

export interface VerifyReport {
  /** The hash lists that were found, each with what is wrong with it. */
  lists: { path: string; files: number; fault: string | null }[]
  /** How many files the lists name. */
  files: number
  /** Files that are equal; then those of which a list knows only the size, which is right. */
  equal: number
  sizeOnly: number
  readBytes: number
  problems: { path: string; kind: VerifyProblemKind }[]
  /** Files in the same folders that no list names. */
  unlisted: string[]
}

/** Whether each file that a list names is there and equal, and each list whole. */
export const isSound = ({ lists, files, equal, problems }: VerifyReport): boolean =>
  files > 0 && equal === files && !problems.length && lists.every(({ fault }) => !fault)
