import { needBackendClient } from '@/data/backendClient'
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { reportWarn } from '@/shared/services/logger'
import { sendChangeRequest, type UnsentChangeRequest } from './changeRequests'
import { sendMessage, type UnsentMessage } from './chat/chatMessages'
import { sendComment, type UnsentComment } from './comments/comments'

interface WaitingRows {
  projectId: string
  table: 'project_activity_log' | 'project_edit_history'
  rows: readonly { details?: object | null }[]
  /** The time by the clock of this device, which only measures how long the rows waited. */
  editedAt?: number
}

const soonMinutes = 5

function withAge({ rows, editedAt = Date.now() }: WaitingRows) {
  const minutesBefore = Math.round((Date.now() - editedAt) / 60_000)
  return minutesBefore < soonMinutes
    ? [...rows]
    : rows.map((row) => ({ ...row, details: { ...row.details, minutesBefore } }))
}

/** Projects that refused an entry: they are not asked again while the page lives. */
const denied = new Set<string>()

/** Classes of errors that no other try would mend: the row itself is wrong, or its writer may not write there. */
const isHopeless = (code: string | undefined) => /^(22|23|42|PGRST1|PGRST2)/.test(code ?? '')

/** The log is a help: nobody is bothered with an entry that can't be written. */
const mostTries = 4

const writeActivity: EffectHandler = async (payload, { attempt }) => {
  const waiting = payload as WaitingRows
  const { projectId, table } = waiting
  if (denied.has(projectId)) return
  const client = await needBackendClient()
  const { error } = await client.from(table).insert(withAge(waiting))
  // The activity had arrived, and only the answer got lost.
  if (!error || error.code === '23505') return
  if (!isHopeless(error.code) && attempt < mostTries) throw new Error(error.message, { cause: error })
  if (error.code === '42501' || /row-level security/i.test(error.message)) denied.add(projectId)
  reportWarn({ message: 'Failed to log activity', error, source: 'writeActivity', context: { projectId } })
}

export const sideEffects: Record<string, EffectHandler> = {
  'project-activity': writeActivity,
  'chat-message': async (payload) => sendMessage(await needBackendClient(), payload as UnsentMessage),
  'project-comment': async (payload) => sendComment(await needBackendClient(), payload as UnsentComment),
  'change-request': async (payload) =>
    sendChangeRequest(await needBackendClient(), payload as UnsentChangeRequest),
}
