import { fetchFunction } from '@/data/auth'
import { enqueueSideEffect, listSideEffects } from '@/data/sync/side-effects/queue'
import { syncDb } from '@/data/sync/syncDb'
import { reportWarn } from '@/shared/services/logger'
import { setSetting } from '@/shared/services/settings'
import { storageNames } from '@/shared/services/storageNames'
import type { BugReport } from '../bugReport'

const kind = 'bug-report'

/** "refused": the server will never take this one. "unreachable": it may take it later. */
type Answer = 'taken' | 'refused' | 'busy' | 'unreachable'

async function sendToServer(report: BugReport): Promise<Answer> {
  try {
    const response = await fetchFunction('report-bug', { body: report, timeout: 30_000 })
    // The login page of a hotel answers, too.
    if (response.ok) return (await response.json()).received ? 'taken' : 'unreachable'
    if (response.status === 429) return 'busy'
    return response.status < 500 ? 'refused' : 'unreachable'
  } catch {
    return 'unreachable' // No answer, or no server: the report waits.
  }
}

/** Reports of faults and wishes, also by people without an account: the queue of sync delivers for accounts alone. */
export function createBugReportService(send: (report: BugReport) => Promise<Answer>) {
  let running: Promise<void> | undefined

  async function deliver() {
    const waiting = await listSideEffects(kind)
    let left = waiting.length
    for (const { id, payload } of waiting) {
      const answer = await send(payload as BugReport)
      if (answer === 'busy' || answer === 'unreachable') break
      if (answer === 'refused') reportWarn({ message: 'A report was refused', source: 'bugReportService' })
      await (await syncDb.open()).delete('sideEffects', id)
      left -= 1
    }
    setSetting(storageNames.waitingReports, left || null)
  }

  return {
    /** Answers "waiting" when it goes out as soon as the server can be reached. */
    async submitBugReport(report: BugReport): Promise<'sent' | 'waiting' | 'refused' | 'busy'> {
      const answer = await send(report)
      if (answer === 'taken') return 'sent'
      if (answer !== 'unreachable') return answer
      await enqueueSideEffect(kind, report, { clientToken: report.id })
      setSetting(storageNames.waitingReports, 1)
      return 'waiting'
    },
    /** Sends what waits; one that arrives twice counts once. */
    deliverBugReports: (): Promise<void> => {
      running ??= deliver().finally(() => {
        running = undefined
      })
      return running
    },
  }
}

export const bugReportService = createBugReportService(sendToServer)
