import { historyFolder } from '../hash-lists/ascHistory'

/**
 * Files that may be another later on, on a card as on a drive, with nothing wrong: the Mac changes the one whenever it
 * looks into the folder, and each new generation of hash lists the others.
 */
export const changesLater = (path: string): boolean =>
  /(^|\/)\.DS_Store$/.test(path) || `/${path}`.includes(`/${historyFolder}/`)
