// What people write to support, with what helps to understand it.

export {
  type BugReport,
  buildBugReportPayload,
  collectSystemInfo,
  type ReportDetail,
  reportDetails,
} from './bugReport'
