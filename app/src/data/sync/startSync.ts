import { dayMs } from '@common/wallTime'
import type { StateChange } from '@/data/persistence'
import { eventBus } from '@/shared/services/eventBus'
import { reportError } from '@/shared/services/logger'
import { openBroadcastChannel } from '@/shared/services/openBroadcastChannel'
import { storageNames } from '@/shared/services/storageNames'
import { noteActivity, noteConflict, withTelemetry } from './cloud-backups/syncTelemetry'
import { createBaselineStorage, openBaselineDatabase } from './conflicts/baselineStorage'
import { createSyncEngine } from './createSyncEngine'
import { foreignData } from './foreignData'
import { enqueueSaved } from './listeners/enqueueSaved'
import { endInitialLoads, endSync, expectSync } from './listeners/initialLoads'
import { createTabLeader } from './listeners/tabLeader'
import { classifySyncError } from './outbox/classifySyncError'
import { countOfProject } from './outbox/drainOutbox'
import { createOutbox } from './outbox/outbox'
import { pageClock } from './pageClock'
import { serverRoom } from './serverRoom'
import type { DrainPorts } from './side-effects/drainSideEffects'
import { syncDb } from './syncDb'
import { installSyncEngine, updatePublicStatus } from './syncEngine'
import { syncEngineState } from './syncEngineState'
import { createSyncNotes } from './syncNotes'
import type { SyncActivity, SyncConflict, SyncPorts, SyncState, SyncVault } from './syncPorts'
import type { SyncServer } from './syncServer'

/** The account whose records sync, with its server and its keys. */
export interface SyncAccount {
  uid: string
  /** What the person knows the account by, such as its address. */
  name: string
  deviceId: string
  server: SyncServer
  vault: SyncVault
  /** Calls back when others may have written, and says when the server itself may be another one since. */
  watch: (onNews: (mayBeAnother?: boolean) => void) => () => void
  mayLeaveDevice: () => boolean
  signOut: () => void
  /** Writes a file into the cloud and answers its address. */
  upload: DrainPorts['upload']
}

interface SyncOptions extends SyncAccount {
  state: SyncState
  /** Brings everything that other tabs have saved into this page, and loads the marks of sync. */
  prepare: () => Promise<void>
  isElsewhere: SyncPorts['isElsewhere']
  afterMerge: SyncPorts['afterMerge']
  onConflict: (conflict: SyncConflict) => void
  /** What waits of the records that travel by another road; calls back when that changes. */
  elsewhere?:
    | {
        countUnsent: () => number
        listRefused: () => readonly string[]
        listHarmful: () => readonly string[]
        onUnsent: (listener: () => void) => void
      }
    | undefined
  onSavedElsewhere: (listener: (saved: readonly StateChange[]) => void) => () => void
  /** The records are known to belong to another account. */
  isForeign: boolean
}

export interface SyncSession {
  stop(): Promise<void>
}

const noRoom = classifySyncError({ status: 507 })
const baselineDatabase = openBaselineDatabase()

/** Progress is only shown of this many records: fewer are there before anybody has read the figure. */
const worthCounting = 40

/** How sync goes, files included, which travel apart from the records. */
interface WholeActivity extends SyncActivity {
  refusedFiles: readonly string[]
  harmfulFiles: readonly string[]
  /** Files wait for room on the server, while records may still travel. */
  isServerFull: boolean
}

function progressOf({ isBusy, waiting, coming }: SyncActivity) {
  const left = waiting + coming
  const total = Math.max(left, syncEngineState.progress?.total ?? 0)
  return isBusy && total >= worthCounting ? { current: total - left, total } : null
}

function show(activity: WholeActivity) {
  const { isBusy, waiting, locked, unreadable, damaged, failure, refusedFiles, harmfulFiles, isServerFull } =
    activity
  Object.assign(syncEngineState, {
    isProcessingOutbox: isBusy,
    pendingCount: waiting,
    progress: progressOf(activity),
    lockedCount: locked,
    unreadableCount: unreadable,
    damagedRecords: damaged,
    // Tabs of an older version say nothing of refused files.
    refusedFiles: refusedFiles ?? [],
    harmfulFiles: harmfulFiles ?? [],
    lastSyncError: failure ?? (isServerFull ? noRoom : null),
  })
  const uid = syncEngineState.currentUserUid
  if (!isBusy && uid) endInitialLoads(uid, !failure)
  updatePublicStatus()
}

/** Syncs the records of one person until it is stopped: in the tab that leads, while the others only save. */
export function startSync(options: SyncOptions): SyncSession {
  const { uid, name, deviceId, server, vault, state, mayLeaveDevice } = options
  const outbox = createOutbox(syncDb)
  let latest: SyncActivity | null = null
  const withElsewhere = (activity: SyncActivity): WholeActivity => {
    const unsent = options.elsewhere?.countUnsent() ?? 0
    return {
      ...activity,
      refusedFiles: options.elsewhere?.listRefused() ?? [],
      harmfulFiles: options.elsewhere?.listHarmful() ?? [],
      waiting: activity.waiting + unsent,
      isServerFull: unsent > 0 && serverRoom.getState().isFull,
    }
  }
  const engine = createSyncEngine({
    deviceId,
    state,
    server: withTelemetry(server),
    vault,
    outbox,
    baselines: createBaselineStorage(baselineDatabase, Date.now),
    notes: createSyncNotes(syncDb),
    catchUp: options.prepare,
    clock: pageClock,
    mayLeaveDevice,
    isElsewhere: options.isElsewhere,
    afterMerge: options.afterMerge,
    onConflict(conflict) {
      noteConflict()
      options.onConflict(conflict)
    },
    report(own) {
      latest = own
      const activity = withElsewhere(own)
      const hasEnded = syncEngineState.isProcessingOutbox && !activity.isBusy && !activity.failure
      show(activity)
      if (hasEnded) eventBus.publish('SYNC.COMPLETED', { at: Date.now() })
      noteActivity(activity)
      leader.tell(activity)
    },
  })
  /** Queues a change. One that can't be queued is found at the next start, but only if the record is on the disk. */
  const enqueueChange: typeof engine.enqueueChange = (...change) =>
    engine.enqueueChange(...change).catch((error: unknown) => {
      const reason = error instanceof Error ? error.message : String(error)
      eventBus.publish('sync:persistence-degraded', { reason })
      throw error
    })
  const showElsewhere = () => {
    if (!latest || !duties.length) return
    const activity = withElsewhere(latest)
    show(activity)
    leader.tell(activity)
  }
  options.elsewhere?.onUnsent(showElsewhere)
  const stopFollowingRoom = serverRoom.subscribe(showElsewhere)
  let doubtedAt = Date.now()
  const flushNow = () => {
    if (Math.abs(Date.now() - doubtedAt) > dayMs) {
      doubtedAt = Date.now()
      engine.doubtServer()
    }
    return engine.processOutbox()
  }
  const flush = () => void flushNow().catch(() => {}) // reported, and tried again

  /** Ends what this tab does only while it leads. */
  let duties: (() => void)[] = []
  let beginning: Promise<void> = Promise.resolve()

  function listen() {
    // Before sync has begun, nothing would leave, and yet everything would count as sent.
    installSyncEngine({
      enqueueChange,
      flushNow: () => beginning.then(flushNow),
      sendAgain: () => beginning.then(engine.sendAgain),
      countOfProject: async (projectId) => {
        await beginning
        return countOfProject(state, outbox.getAll(), projectId)
      },
    })
    duties = [
      () => installSyncEngine(null),
      options.onSavedElsewhere((saved) => enqueueSaved({ enqueueChange }, saved)),
    ]
  }

  let isStopped = false
  async function tellOwner() {
    if (isStopped) return // the next person may be signed in by now
    endSync()
    const { signOut } = options
    const known = await engine.findOwner()
    if (!isStopped) foreignData.setState({ found: { kind: 'foreign', ...known, signOut } })
  }

  async function lead() {
    if (!(await engine.init(uid, name, listen))) return tellOwner()
    const stopWatching = options.watch((mayBeAnother) => {
      if (mayBeAnother) engine.doubtServer()
      flush()
    })
    duties.push(stopWatching)
  }

  async function follow() {
    await beginning // cut off half-way, it would begin after its end
    for (const end of duties.splice(0)) end()
    await engine.stop()
  }

  syncEngineState.deviceId = deviceId
  if (options.isForeign) {
    // Their owner may be signed in in another tab, which goes on syncing them: this one never waits for the lead.
    options
      .prepare()
      .then(tellOwner)
      .catch((error: unknown) =>
        reportError({ message: 'Whose data this is could not be told', error, source: 'startSync' }),
      )
    return {
      async stop() {
        isStopped = true
        stopFollowingRoom()
      },
    }
  }
  expectSync(uid)
  const leader = createTabLeader<WholeActivity>({
    locks: navigator.locks,
    channel: openBroadcastChannel(storageNames.syncLock),
    isInFront: () => document.visibilityState === 'visible',
    onLead: () => {
      beginning = lead().catch((error: unknown) =>
        reportError({ message: 'Sync could not start', error, source: 'startSync' }),
      )
    },
    onLoss: follow,
    onNews: show,
  })
  const comeToFront = () => {
    if (document.visibilityState !== 'visible') return
    leader.takeOver()
    flush()
  }
  document.addEventListener('visibilitychange', comeToFront)
  const stopAsking = eventBus.subscribe('sync:requested', flush)
  const stopClaiming = eventBus.subscribe('sync:lead-needed', () => leader.takeOver(true))
  leader.init()
  return {
    async stop() {
      isStopped = true
      document.removeEventListener('visibilitychange', comeToFront)
      stopAsking()
      stopClaiming()
      stopFollowingRoom()
      await leader.stop()
      endSync()
    },
  }
}
