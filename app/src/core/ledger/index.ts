export { useBookSources, useBooks, useMoneyBooks } from './books'
export {
  deleteAccount,
  postEntry,
  reverseEntry,
  saveAccount,
  tellPaymentsApart,
  toggleAccount,
  YearLockedError,
} from './editJournal'
export { buildGobdArchive } from './gobdArchive'
export { beginBooks, lockYear, waitForServer } from './lockYear'
