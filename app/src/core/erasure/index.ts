// Forgets people who ask for it.

export { erasePerson } from './erasePerson'
export { eraseReturned } from './eraseReturned'
export { findTraces, type Traces } from './findTraces'
export { findLeftNames, forgetBankTexts, forgetLeftNames } from './leftNames'
