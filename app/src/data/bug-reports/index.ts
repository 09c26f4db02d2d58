export {
  type BugReport,
  buildBugReportPayload,
  collectSystemInfo,
  type ReportDetail,
  reportDetails,
} from './bugReport'
