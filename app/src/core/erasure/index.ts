// Forgets people who ask for it.

export { erasePerson } from './erasePerson'
export { eraseReturned } from './eraseReturned'
export { findTraces, type Traces } from './findTraces'
export { findLeftNames, forgetLeftNames } from './leftNames'
