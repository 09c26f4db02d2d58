export {
  countDueNow,
  editExternal,
  financialsOf,
  getDunned,
  getExternal,
  unaskedCustomerOf,
  useIsTakenOverLate,
  useOverdue,
  withKnownCustomer,
} from './dunned'
export { addExternal, deleteExternal, payExternal, readBill, readTakenOver } from './externalInvoices'
export {
  breakdownOf,
  collectLetterPaper,
  draftLetter,
  type LetterWishes,
  languageOfLetter,
  mailOf,
  mayClaimInterest,
  needsBaseRate,
  readLetterPdf,
  withdrawLetter,
  writeLetter,
} from './letters'
export { settleFees, useOpenFees } from './openFees'
export {
  isLetterObsolete,
  noteLetterByHand,
  noteLetterMailed,
  renewLetter,
  sendLetter,
  tokenOf,
} from './sending'
