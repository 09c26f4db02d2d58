import type { SupabaseClient } from '@supabase/supabase-js'
import { subscribeToChanges } from '@/core/records'
import { followProject, followRates } from '@/core/rental'
import { concernsRentals } from '@/core/rental/concernsRentals'
import { appStore } from '@/core/state'
import { followClient } from '@/core/time-tracking'
import { type Change, type Changes, combine } from '@/data/changes'
import { createVault } from '@/data/encryption'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { createBackendSyncServer } from '@/data/sync/rows/backendSyncServer'
import { toastStore } from '@/shared/services/showToast'
import { freeze } from '@/shared/utils/freeze'
import { generateId } from '@/shared/utils/generateId'
import type { Project } from '@/types'
import { createAccountRows, lockedError } from './accountRows'
import { createForeignParts } from './foreignParts'
import { createMemoryState, type MemoryState } from './memoryState'
import { createSharedCopies } from './sharedCopies'
import { MissingRecord, ToolError } from './ToolError'

followClient()

const mostTries = 20
const longestPauseMs = 100

interface AccountPorts {
  client: SupabaseClient
  uid: string
  /** Stands with each row that the assistant writes: the person's devices take what others wrote. */
  deviceId: string
  /** Settles once the person's records may be read, and the application knows whose they are. */
  prepare: () => Promise<void>
}

export interface Account {
  /** Runs `work` on the records as they are now. */
  read<Answer>(work: () => Answer | Promise<Answer>): Promise<Answer>
  /** Runs `work`, and sends what it changes. Where somebody was faster it runs again: it names what is to be, no more. */
  write<Answer>(work: () => Answer | Promise<Answer>): Promise<Answer>
  /** Keys of the kinds of which something can't be read without the person's encryption password. */
  lockedKinds(): readonly string[]
}

/** The records of one person in a window without a screen: tools call what screens call. */
export function openAccount({ client, uid, deviceId, prepare }: AccountPorts): Account {
  const vault = createVault(uid)
  let parts = begin()

  function begin() {
    const state = createMemoryState()
    const shared = createSharedCopies({ client, uid, deviceId, state })
    const { isShared, drop: onMoved } = shared
    const server = createBackendSyncServer(client, uid)
    const own = createAccountRows({ server, state, vault, isShared, onMoved })
    const foreign = createForeignParts({ client, uid, state })
    return { state, shared, own, foreign }
  }

  async function refresh(): Promise<void> {
    await prepare()
    await vault.refresh()
    await parts.own.fetchNews()
    if (await parts.shared.fetchNews()) return parts.foreign.fetchNews()
    parts = begin()
    await refresh()
  }

  /** Runs `work` in a window of this person. Nothing has left it by then. */
  async function runIn<Answer>({ memory }: MemoryState, work: () => Answer | Promise<Answer>) {
    appStore.setState({ ...memory, state: freeze(memory.state), isLoaded: true }, true)
    toastStore.setState([], true)
    const noted: Change[] = []
    const stop = subscribeToChanges((changes) => noted.push(...changes))
    try {
      const answer = await work()
      followRentals(combine([], noted))
      const changes = combine([], noted)
      // What people read in a toast is why nothing happened, such as in a project that they only read.
      const [told] = toastStore.getState()
      if (!changes.length && told) throw new ToolError('REFUSED', String(told.message ?? told.title))
      return { answer, changes, memory: appStore.getState() }
    } catch (error) {
      throw error instanceof MissingRecord && parts.own.isLocked(error) ? lockedError() : error
    } finally {
      stop()
    }
  }

  const isSharedProject = ({ key, id }: Change) => key === projects.key && parts.shared.isShared(id)

  /** Writes changes, all or none. Answers false where somebody was faster. */
  async function send(changes: Changes, memory: MemoryState['memory']): Promise<boolean> {
    const { own, shared, foreign } = parts
    const ofShared = changes.filter(isSharedProject)
    const ofOwn = changes.filter((change) => !isSharedProject(change) && !foreign.isForeign(change))
    const ops = await own.prepare(ofOwn, memory)
    const of_others = await foreign.prepare(changes, memory)
    const snapshots = await shared.prepare(ofShared)
    if (!ops.length && !of_others.length && !snapshots.length) return true
    const change = { batch_id: generateId(), device_id: deviceId, ops, snapshots, of_others }
    const { error } = await client.rpc('apply_whole_change', change)
    if (error && error.code !== '40001') throw error
    if (!error) await Promise.all(ofShared.map(shared.noteActivity))
    return !error
  }

  return {
    async read(work) {
      await refresh()
      return (await runIn(parts.state, work)).answer
    },
    async write(work) {
      for (let tries = 1; tries <= mostTries; tries++) {
        await refresh()
        const { answer, changes, memory } = await runIn(parts.state, work)
        if (await send(changes, memory)) return answer
        // By chance, so that two who have met don't meet again.
        await new Promise((resolve) => setTimeout(resolve, Math.random() * longestPauseMs))
      }
      throw new ToolError('BUSY', 'Others write these records all the time. Try again in a minute.')
    },
    lockedKinds: () => parts.own.lockedKinds(),
  }
}

/** Own gear on a project is a sub-rental too, and follows where the project was changed. */
function followRentals(changes: Changes): void {
  for (const { key, before, after } of changes) {
    if (key !== projects.key || !after) continue
    const [was, is] = [before ?? after, after] as [Project, Project]
    if (!before || concernsRentals(was, is)) followProject(was, is)
  }
  const editedGear = changes.filter(({ key, before, after }) => key === ownedGear.key && before && after)
  if (editedGear.length) followRates(new Set(editedGear.map(({ id }) => id)))
}
