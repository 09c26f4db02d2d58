export { type CardVerdict, verdictOf } from './copy/cardVerdict'
export { checkFsAccessSupport, type FsAccessSupport } from './copy/checkFsAccessSupport'
export { type CopyError, type CopyErrorCode, mapCopyError } from './copy/copyFailures'
export type {
  CardSurvey,
  CollisionReport,
  CopyDestination,
  CopyJob,
  CopyProblem,
  CopyProgress,
  CopyStop,
  DriveProgress,
  ProblemKind,
} from './copy/copyTypes'
export { tellingProblems } from './copy/tellingProblems'
export { isSound, type VerifyProblemKind, type VerifyReport } from './verify/verifyReport'
