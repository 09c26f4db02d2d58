export { bookLists, useBooks, useMoneyBooks } from './books'
export {
  deleteAccount,
  postEntry,
  reverseEntry,
  saveAccount,
  toggleAccount,
  YearLockedError,
} from './editJournal'
export { beginBooks, lockYear, waitForServer } from './lockYear'
