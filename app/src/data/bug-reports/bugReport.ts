import { appVersion } from '@/shared/services/config'
import { getErrorReports, maskSecrets } from '@/shared/services/logger'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'

/** What goes along with a report unless its writer leaves it out. */
export const reportDetails = ['version', 'device', 'page', 'errors'] as const
export type ReportDetail = (typeof reportDetails)[number]

export interface BugReport {
  id: string
  kind: 'fault' | 'wish'
  subject: string
  description: string
  steps_to_reproduce: string | null
  system_info: Record<string, string | number | boolean | null>
  recent_reports: { ts: string; lvl: string; msg: string; src: string | undefined; err: string | null }[]
  screenshots: { name: string; data: string }[]
  /** The person's name and address reach the mail alone. */
  user_name: string | null
  user_email: string | null
}

interface ReportInput {
  kind: BugReport['kind']
  subject: string
  description: string
  stepsToReproduce?: string
  userName?: string
  userEmail?: string
  screenshots?: BugReport['screenshots']
  /** The page that it is about. */
  page?: string
  details?: readonly ReportDetail[]
}

/** The page's address without query and fragment, and without the part that opens a public link. */
const pageWithoutSecrets = (page: string) => maskSecrets(page.replace(/[?#].*/, ''))

/** The facts that the writer lets go along, and the time. */
export function collectSystemInfo(page: string, details: readonly ReportDetail[] = reportDetails) {
  const has = (detail: ReportDetail) => details.includes(detail)
  return {
    ...(has('version') && { app_version: appVersion }),
    ...(has('device') && {
      user_agent: navigator.userAgent,
      screen_resolution: `${screen.width}×${screen.height}`,
      viewport: `${innerWidth}×${innerHeight}`,
      device_pixel_ratio: devicePixelRatio,
      online: navigator.onLine,
      language: navigator.language,
    }),
    ...(has('page') && page && { url: pageWithoutSecrets(page) }),
    timestamp: nowIso(),
  }
}

const recentReports = (): BugReport['recent_reports'] =>
  getErrorReports()
    .slice(-50)
    .map(({ timestamp, level, message, source, error }) => ({
      ts: timestamp,
      lvl: level,
      msg: message.slice(0, 500),
      src: source,
      err: error instanceof Error ? maskSecrets(`${error.name}: ${error.message}`).slice(0, 500) : null,
    }))

/** What the form holds, as it is sent. */
export function buildBugReportPayload({
  kind,
  subject,
  description,
  stepsToReproduce = '',
  userName = '',
  userEmail = '',
  screenshots = [],
  page = '',
  details = reportDetails,
}: ReportInput): BugReport {
  return {
    id: generateId(),
    kind,
    subject: subject.trim(),
    description: description.trim(),
    steps_to_reproduce: stepsToReproduce.trim() || null,
    system_info: collectSystemInfo(page, details),
    recent_reports: details.includes('errors') ? recentReports() : [],
    screenshots,
    user_name: userName.trim() || null,
    user_email: userEmail.trim() || null,
  }
}
