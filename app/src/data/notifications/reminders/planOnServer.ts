import { consentMirror, getCurrentUid, getOwnerUid } from '@/data/auth'
import { needBackendClient } from '@/data/backendClient'
import { getSetting, setSetting } from '@/shared/services/settings'
import type { Reminder } from './reminder'

const toldKey = 'reminders.onServer'
const mostReminders = 200
/** The clock of a device may be ahead of the server's: what it has just rung still waits there for others. */
const clockErrorMs = 5 * 60_000

let latest: readonly Reminder[] | null = null

/** The server may still hold a plan of this device: then one without reminders has to reach it, too. */
const hasPlanOnServer = (): boolean => getSetting<string | null>(toldKey, null) !== null

export const forgetPlanOnServer = () => void setSetting(toldKey, null)

const routeOf = ({ route, projectId }: Reminder) =>
  route ?? (projectId ? `/project/${encodeURIComponent(projectId)}?tab=calendar` : '/')

function rowOf(reminder: Reminder) {
  const { tag, type = 'system', title, body, date, until, isSilent = false } = reminder
  return {
    tag,
    type,
    title,
    body,
    route: routeOf(reminder),
    is_silent: isSilent,
    rings_at: date.toISOString(),
    until: (until ?? new Date(date.getTime() + 24 * 60 * 60_000)).toISOString(),
  }
}

/**
 * Tells the server what is planned, if that has changed: it rings on devices that want messages while no page is open there.
 * Without a plan it only catches up on what a missing network has left undone.
 */
export async function planOnServer(plan = latest): Promise<void> {
  latest = plan
  const uid = getCurrentUid()
  const { status, grantedAt } = consentMirror.get()
  if (!plan || !uid || uid !== getOwnerUid() || status !== 'granted') return
  const now = Date.now()
  const isAhead = ({ date, until, isUrgent }: Reminder) =>
    // What moved up so far that its time has passed is said at once.
    date.getTime() > now - clockErrorMs || (isUrgent && until && until.getTime() > now)
  const rows = plan
    .filter((reminder) => reminder.tag && !reminder.isForPagesOnly && isAhead(reminder))
    .sort((one, other) => one.date.getTime() - other.date.getTime())
    .slice(0, mostReminders)
    .map(rowOf)
  // With a consent the server erases its plan: after the next one it needs it anew.
  const facts = JSON.stringify([uid, rows, grantedAt])
  if (facts === getSetting<string | null>(toldKey, null) || (!rows.length && !hasPlanOnServer())) return
  if (!navigator.onLine) return
  await (await needBackendClient()).rpc('plan_reminders', { plan: rows }).throwOnError()
  setSetting(toldKey, rows.length ? facts : null)
}
