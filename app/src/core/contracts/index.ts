// Writes contracts and keeps record and signed copy together.

export {
  addContract,
  checkSignatures,
  deleteContract,
  handOverContract,
  isContractShown,
  isWriter,
  rejectContract,
  reopenContract,
  signaturesOf,
  updateContract,
  useContracts,
} from './contractStore'
export {
  type AgreedPay,
  addContractTimesheets,
  unpaidContracts,
  useContractQuestions,
  useTimesheetOf,
} from './contractTimesheets'
export { endOldLinks } from './endOldLinks'
export {
  addSignedScan,
  findScanProblem,
  forgetScansOfOthers,
  readSignedScan,
  revertAnalogUploadForDroppedUpload,
} from './signedScans'
export {
  awaitsContractor,
  offerContract,
  shareContract,
  signContract,
  takeSharedContracts,
  takeSignature,
} from './signing'
