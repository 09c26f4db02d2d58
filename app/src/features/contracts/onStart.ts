import { getRecords, subscribeToChanges, subscribeToRecords } from '@/core/records'
import { getOwnerUid, subscribeToOwner } from '@/data/auth'
import { type Contract, contracts } from '@/data/records/contracts'
import { sharedProjects } from '@/data/records/sharedProjects'
import { SYNC_EVENTS, syncEngine } from '@/data/sync'
import { eventBus } from '@/shared/services/eventBus'

/** Long enough for all that one signature changes. */
const pause = 500

export default function startContracts(): void {
  followSignatures()
  payContracts()
  followRemovals()
  eventBus.subscribe('sync:side-effect-set-aside', ({ kind, payload }) => {
    if (kind === 'storage-upload' && (payload as { bucket?: string }).bucket === 'contract-uploads')
      void import('./tellDroppedScan').then(({ tellDroppedScan }) => tellDroppedScan(payload))
  })
}

/** Others sign only what was sent, or what lies in a shared project. */
function followSignatures(): void {
  let followed: string | null = null
  let stop: Promise<() => void> | null = null
  const look = () => {
    const isNeeded =
      getRecords(sharedProjects).length > 0 ||
      getRecords(contracts).some((contract) => contract.status !== 'draft' || contract.sharedAt !== undefined)
    const uid = isNeeded ? getOwnerUid() : null
    if (uid === followed) return
    followed = uid
    void stop?.then((end) => end())
    stop = uid ? import('./followContracts').then(({ followContracts }) => followContracts(uid)) : null
  }
  subscribeToOwner(look)
  subscribeToRecords([sharedProjects.key, contracts.key], look)
  look()
}

/** Also another device of this person hears that they may no longer read a contract. */
function followRemovals(): void {
  subscribeToChanges((changes) => {
    const gone = changes.flatMap(({ key, before, after }) =>
      key === contracts.key && before && !after ? [before as Contract] : [],
    )
    if (gone.length) void import('@/core/contracts').then((core) => core.forgetScansOfOthers(gone))
  })
}

/** What somebody has signed is what their timesheet pays. */
function payContracts(): void {
  let timer: ReturnType<typeof setTimeout> | undefined
  const look = async () => {
    const uid = getOwnerUid()
    if (!uid || !getRecords(contracts).some(({ contractorUid }) => contractorUid === uid)) return
    const { addContractTimesheets } = await import('@/core/contracts')
    addContractTimesheets()
  }
  const lookSoon = () => {
    clearTimeout(timer)
    timer = setTimeout(() => void look(), pause)
  }
  subscribeToOwner(lookSoon)
  subscribeToRecords([contracts.key], lookSoon)
  syncEngine.subscribe(SYNC_EVENTS.INITIAL_LOADS_COMPLETE, lookSoon)
  lookSoon()
}
