// Reports of crashes, which leave the device only if its owner agreed.

export {
  type CrashReport,
  type CrashReportInput,
  crashReportService,
  createCrashReportService,
  type SubmitResult,
} from './crashReportService'
