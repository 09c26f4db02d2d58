import { translatePlural } from '@/i18n'
import { pause } from '@/shared/utils/pause'
import { syncDb } from '../syncDb'
import { syncEngineState } from '../syncEngineState'
import { findKind, projectOf } from '../syncedKinds'
import type { SyncState } from '../syncPorts'
import { createOutbox, type OutboxItem } from './outbox'

interface Engine {
  flushNow: () => Promise<void>
  countOfProject: (projectId: string) => Promise<number>
}

export interface DrainResult {
  drained: boolean
  reason?: 'offline_or_signed_out' | 'error' | 'timeout'
  remaining: number
}

const pollMs = 100
const wait = (ms: number) => pause(Math.max(0, ms))
const count = () =>
  createOutbox(syncDb)
    .count()
    .catch(() => -1)

/** Also while the first exchange is under way: until then nobody has looked for what the server lacks. */
const mayWait = (remaining: number): boolean => remaining !== 0 || syncEngineState.isProcessingOutbox

/** Sends until nothing waits any more, or until the time is up. */
export async function drainOutbox(
  engine: Pick<Engine, 'flushNow'> | null,
  { timeoutMs = 5000 } = {},
): Promise<DrainResult> {
  const { isOnline, currentUserUid } = syncEngineState
  let remaining = await count()
  if (!isOnline || !currentUserUid) return { drained: false, reason: 'offline_or_signed_out', remaining }
  const deadline = Date.now() + timeoutMs
  let reason: 'error' | 'timeout' = 'timeout'
  while (mayWait(remaining) && Date.now() < deadline) {
    // While another tab syncs, this one only waits for it.
    const sending = Promise.resolve(engine?.flushNow()).then(
      () => 'timeout' as const,
      () => 'error' as const,
    )
    reason = await Promise.race([sending, wait(deadline - Date.now()).then(() => 'timeout' as const)])
    remaining = await count()
    if (mayWait(remaining)) await wait(Math.min(pollMs, deadline - Date.now()))
  }
  return mayWait(remaining) ? { drained: false, reason, remaining } : { drained: true, remaining }
}

/** Sends what waits of one project, and says whether the server then has all of it. */
export async function flushProjectOutbox(
  engine: Engine | null,
  projectId: string,
  { drainTimeoutMs = 8000 } = {},
) {
  if (!projectId || !syncEngineState.currentUserUid) return { ok: true, pending: 0 }
  if (!engine) {
    const { drained, remaining } = await drainOutbox(null, { timeoutMs: drainTimeoutMs })
    return drained ? { ok: true, pending: 0 } : notSent(Math.max(1, remaining))
  }
  // A count that fails says nothing of what is there.
  const countUnsent = (otherwise: number) => engine.countOfProject(projectId).catch(() => otherwise)
  const before = await countUnsent(1)
  if (!before) return { ok: true, pending: 0 }
  await drainOutbox(engine, { timeoutMs: drainTimeoutMs })
  const pending = await countUnsent(before)
  return pending ? notSent(pending) : { ok: true, pending }
}

const notSent = (pending: number) => ({
  ok: false,
  pending,
  reason: 'pending' as const,
  message: translatePlural('sync.pending', pending, {
    one: '{count} change of this project is not in the cloud yet.',
    other: '{count} changes of this project are not in the cloud yet.',
  }),
})

/** Counts the waiting changes of a project: its own, and those of the records beside it. */
export async function countOfProject(
  { read }: Pick<SyncState, 'read'>,
  waiting: Promise<readonly OutboxItem[]>,
  projectId: string,
): Promise<number> {
  const isOfProject = ({ type, entityId }: OutboxItem) => {
    if (type === 'projects') return entityId === projectId
    const kind = findKind(type)
    const record = kind && read(kind.key, entityId)
    return !!record && projectOf(kind, record) === projectId
  }
  return (await waiting).filter(isOfProject).length
}
