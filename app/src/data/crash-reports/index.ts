export {
  type CrashReport,
  type CrashReportInput,
  crashReportService,
  createCrashReportService,
  type SubmitResult,
} from './crashReportService'
