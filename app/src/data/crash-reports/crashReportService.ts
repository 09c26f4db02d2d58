import { readStoredSession } from '@/data/auth'
import { type BackendClient, loadBackendClient } from '@/data/backendClient'
import { appVersion } from '@/shared/services/config'
import { getErrorReports, maskSecrets } from '@/shared/services/logger'

export interface CrashReport {
  error_name: string
  error_message: string
  error_stack: string | null
  component_stack: string | null
  app_version: string
  url: string | null
  user_agent: string | null
  timestamp: string
  /** The two fields of the person are for the screen; they are never sent. */
  user_name: string | null
  user_email: string | null
  recent_reports: { ts: string; lvl: string; msg: string; src: string | undefined; err: string | null }[]
  user_note: string | null
}

export interface CrashReportInput {
  error: unknown
  errorInfo?: { componentStack?: string | null } | null
  userNote?: string | null
}

export type SubmitResult = { success: true } | { success: false; error: string }

const maxText = 2000
const maxStack = 8000
const waitBetweenReports = 60_000

const messageOf = (error: unknown) => (error instanceof Error && error.message) || String(error)
const cut = (text: string | null | undefined, limit: number) =>
  text ? maskSecrets(text).slice(0, limit) : null

/** The page's address without query and fragment, and without the part that opens a public link. */
function pageAddress(): string | null {
  return typeof location === 'undefined' ? null : maskSecrets(location.origin + location.pathname)
}

interface CrashReportPorts {
  loadClient: () => Promise<BackendClient | null>
  readSession: typeof readStoredSession
}

/** Builds and sends reports; a test gives it a server of its own. */
export function createCrashReportService({ loadClient, readSession }: CrashReportPorts) {
  let lastSent = Number.NEGATIVE_INFINITY

  async function currentUser(): Promise<{ name: string | null; email: string | null }> {
    try {
      const user = (await readSession())?.user
      const metadata = user?.user_metadata ?? {}
      const name = metadata.display_name || metadata.full_name || metadata.name
      return { name: typeof name === 'string' ? name : null, email: user?.email ?? null }
    } catch {
      return { name: null, email: null } // A report without a name is still a report.
    }
  }

  return {
    async buildCrashReport({ error, errorInfo, userNote }: CrashReportInput): Promise<CrashReport> {
      const recent = getErrorReports().slice(-50)
      const user = await currentUser()
      return {
        error_name: (error instanceof Error && error.name) || 'UnknownError',
        error_message: cut(messageOf(error), maxText) ?? '',
        error_stack: cut(error instanceof Error ? error.stack : null, maxStack),
        component_stack: cut(errorInfo?.componentStack, maxStack),
        app_version: appVersion,
        url: pageAddress(),
        user_agent: typeof navigator === 'undefined' ? null : navigator.userAgent,
        timestamp: new Date().toISOString(),
        user_name: user.name,
        user_email: user.email,
        recent_reports: recent.map(({ timestamp, level, message, source, error: cause }) => ({
          ts: timestamp,
          lvl: level,
          msg: message,
          src: source,
          err: cause instanceof Error ? maskSecrets(`${cause.name}: ${cause.message}`) : null,
        })),
        user_note: userNote?.trim().slice(0, maxText) || null,
      }
    },

    async submitCrashReport(report: CrashReport): Promise<SubmitResult> {
      if (Date.now() - lastSent < waitBetweenReports)
        return { success: false, error: 'Please wait before submitting another report.' }
      const { user_name: _name, user_email: _email, ...row } = report
      try {
        const client = await loadClient()
        if (!client) return { success: false, error: 'Cloud reporting unavailable (offline mode)' }
        const { error } = await client.from('crash_reports').insert(row)
        if (error) return { success: false, error: error.message }
        lastSent = Date.now()
        return { success: true }
      } catch (error) {
        return { success: false, error: messageOf(error) }
      }
    },
  }
}

/** The service that the page uses. */
export const crashReportService = createCrashReportService({
  loadClient: loadBackendClient,
  readSession: readStoredSession,
})
