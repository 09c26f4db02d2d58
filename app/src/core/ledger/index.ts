export { keepBeginning } from './beginnings'
export { useBookSources, useBooks, useLastCashYear, useMoneyBooks } from './books'
export {
  deferToNextYear,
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
export { nameOfPerson } from './nameOfPerson'
