import { type BackendClient, needBackendClient } from '@/data/backendClient'
import { toPlain } from '@/data/sync/outbox/prepareOps'
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'
import { messageOf } from '@/shared/utils/plain'
import { sendChangeRequest, type UnsentChangeRequest } from './changeRequests'
import { sendMessage, type UnsentMessage } from './chat/chatMessages'
import { sendComment, type UnsentComment } from './comments/comments'
import { minutesSince } from './minutesSince'

interface WaitingRows {
  projectId: string
  table: 'project_activity_log' | 'project_edit_history'
  rows: readonly { details?: object | null }[]
  /** The time by the clock of this device, which only measures how long the rows waited. */
  editedAt?: number
}

function withAge({ rows, editedAt }: WaitingRows) {
  const minutesBefore = minutesSince(editedAt)
  return minutesBefore
    ? rows.map((row) => ({ ...row, details: { ...row.details, minutesBefore } }))
    : [...rows]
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
  const { error } = await client.from(table).insert(withAge(waiting).map(toPlain))
  // The activity had arrived, and only the answer got lost.
  if (!error || error.code === '23505') return
  if (!isHopeless(error.code) && attempt < mostTries) throw new Error(error.message, { cause: error })
  if (error.code === '42501' || /row-level security/i.test(error.message)) denied.add(projectId)
  reportWarn({ message: 'Failed to log activity', error, source: 'writeActivity', context: { projectId } })
}

/** Only members see who plans a project. */
async function hasLeft(client: BackendClient, projectId: string): Promise<boolean> {
  const { data } = await client.from('project_members').select('uid').eq('project_id', projectId).limit(1)
  return data?.length === 0
}

type Unsent = UnsentMessage | UnsentComment | UnsentChangeRequest

const textOf = (unsent: Unsent) =>
  'text' in unsent ? unsent.text : [unsent.title, unsent.content].filter(Boolean).join(': ')

/** What somebody wrote offline in a project that they are no longer in reaches nobody: they get it back, and hear why. */
const write =
  <Text extends Unsent>(
    kind: string,
    send: (client: BackendClient, text: Text) => Promise<unknown>,
  ): EffectHandler =>
  async (payload) => {
    const client = await needBackendClient()
    try {
      await send(client, payload as Text)
    } catch (error) {
      const unsent = payload as Text
      if (!(await hasLeft(client, unsent.projectId))) throw error
      eventBus.publish('sync:side-effect-set-aside', {
        kind,
        reason: messageOf(error),
        payload,
        isRefused: true,
        text: textOf(unsent),
      })
    }
  }

export const sideEffects: Record<string, EffectHandler> = {
  'project-activity': writeActivity,
  'chat-message': write<UnsentMessage>('chat-message', sendMessage),
  'project-comment': write<UnsentComment>('project-comment', sendComment),
  'change-request': write<UnsentChangeRequest>('change-request', sendChangeRequest),
}
