// Sub-rentals of own gear, with their papers.

export { readBookedTwice } from './bookedTwice'
export {
  cancelSubrentalInvoice,
  collectIssuedPaper,
  issueSubrentalInvoice,
  type PaperDoubts,
  readPaperDoubts,
  replaceSubrentalInvoice,
  taxSubrentalAs,
} from './issuedInvoices'
export { lenderOf, useLender } from './lender'
export {
  changeMaintenance,
  deleteMaintenance,
  isMaintenance,
  logMaintenance,
  type MaintenanceFields,
  readMaintenance,
} from './logMaintenance'
export {
  addPartialNote,
  addUnitToNote,
  changeNote,
  closeNote,
  damagedGearOf,
  deletePartialNote,
  noteOwner,
  reopenNote,
  returnIdOf,
} from './notes'
export { type NumberedDocument, numberDocument } from './numbers'
export { collectSubrentalPaper, paperLanguageOf, prepareDocument, withPaperGroups } from './papers'
export { followProject, followRates, settleSetPrices } from './projectLink'
export {
  deleteSubrentals,
  dropSubrentalFiles,
  forgetSubrentalFiles,
  purgeSubrentals,
  takeOffGearList,
} from './removal'
export { type RenterContact, saveSubrental } from './saveSubrental'
export {
  createSubrental,
  newSubrental,
  type SubrentalChanges,
  type SubrentalFields,
  settlePrices,
  updateSubrental,
} from './subrentals'
export { dropThumbnail, keepThumbnail } from './thumbnails'
