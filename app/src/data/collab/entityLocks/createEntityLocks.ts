import { type PageSelf, type RoomLine, senderOf } from '../presence/roomLine'

const event = 'entity-lock'
const heartbeatMs = 5000
const silenceMs = 15_000
const idleMs = 10_000
/** Claims that cross each other on their way are younger than this. */
const settledMs = 1000

/** Somebody else's hold on a field or record. Nobody waits for their own other windows. */
export interface LockClaim extends PageSelf {
  entityId: string
  timestamp: number
}

/** Field or record to whoever edits it on another page. */
export type LockLedger = ReadonlyMap<string, LockClaim>

interface Contender {
  instanceId: string
  isSettled: boolean
}

/** Who holds a field keeps it; of two who take it at the same moment, the lower id does. No clock is asked. */
export function keepsLock(mine: Contender, theirs: Contender): boolean {
  if (mine.isSettled !== theirs.isSettled) return mine.isSettled
  return mine.instanceId < theirs.instanceId
}

interface Ports {
  line: RoomLine
  self: PageSelf
  /** Every field that is locked together with one, and itself. */
  groupOf: (entityId: string) => readonly string[]
  /** Whoever only reads the project holds nothing there, whatever their page says. */
  mayHold: (uid: string) => boolean
}

interface HeldClaim extends LockClaim {
  isSettled: boolean
  silence: ReturnType<typeof setTimeout>
}

/** What is being edited in a project, and by whom. A lock never outlives the typing by much. */
export function createEntityLocks({ line, self, groupOf, mayHold }: Ports) {
  const claims = new Map<string, HeldClaim>()
  const listeners = new Set<() => void>()
  let ledger: LockLedger = new Map()
  let own: { entityId: string; isSettled: boolean; timers: ReturnType<typeof setTimeout>[] } | null = null
  let idle: ReturnType<typeof setTimeout> | undefined

  const publish = () => {
    const next = new Map<string, HeldClaim>()
    for (const claim of claims.values()) {
      const other = next.get(claim.entityId)
      if (!other || keepsLock(claim, other)) next.set(claim.entityId, claim)
    }
    ledger = next
    for (const listener of listeners) listener()
  }
  const say = () => {
    if (own) line.send(event, { ...self, entityId: own.entityId, isSettled: own.isSettled })
  }
  /** Says also that nothing is held here: what had said so may have been lost with a connection. */
  const repeat = () => (own ? say() : line.send(event, { ...self, entityId: null }))
  const drop = () => {
    clearTimeout(idle)
    for (const timer of own?.timers ?? []) clearTimeout(timer)
    own = null
  }
  /** Gives a lock back; without an id, whatever is held here. */
  const release = (entityId = own?.entityId) => {
    if (!own || own.entityId !== entityId) return
    drop()
    line.send(event, { ...self, entityId: null })
  }
  const findHolder = (entityId: string): LockClaim | undefined => {
    for (const id of groupOf(entityId)) {
      const claim = ledger.get(id)
      if (claim && mayHold(claim.uid)) return claim
    }
  }
  const forget = (instanceId: string) => {
    clearTimeout(claims.get(instanceId)?.silence)
    if (claims.delete(instanceId)) publish()
  }

  const stopHearing = line.hear(event, (message) => {
    const sender = senderOf(message, self)
    if (!sender || sender.uid === self.uid || !mayHold(sender.uid)) return
    const { instanceId } = sender
    const { entityId } = message
    if (typeof entityId !== 'string') return forget(instanceId)
    const isSettled = message.isSettled === true
    if (own && groupOf(own.entityId).includes(entityId)) {
      if (keepsLock({ ...self, isSettled: own.isSettled }, { instanceId, isSettled })) {
        say()
        return forget(instanceId)
      }
      release() // A third page may have heard of both.
    }
    const known = claims.get(instanceId)
    clearTimeout(known?.silence)
    const silence = setTimeout(() => forget(instanceId), silenceMs)
    if (known?.entityId === entityId && known.isSettled === isSettled) {
      Object.assign(known, { silence, timestamp: Date.now() }) // the same claim: nobody has to draw it again
      return
    }
    claims.set(instanceId, { ...sender, entityId, isSettled, silence, timestamp: Date.now() })
    publish()
  })
  const stopJoining = line.onJoined(repeat)

  return {
    getLedger: () => ledger,
    findHolder,
    /** Who holds anything whose id begins so, such as one of a project's dates. */
    findHolderBelow: (beginning: string): LockClaim | undefined =>
      [...ledger.values()].find(({ entityId, uid }) => entityId.startsWith(beginning) && mayHold(uid)),
    subscribe(listener: () => void): () => void {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    /** Takes a lock on entering a field, and keeps it with everything that is done there. */
    claim(entityId: string) {
      if (findHolder(entityId)) return
      if (own?.entityId !== entityId) {
        drop()
        const claim = { entityId, isSettled: false, timers: [setInterval(say, heartbeatMs)] }
        claim.timers.push(
          setTimeout(() => {
            claim.isSettled = true
          }, settledMs),
        )
        own = claim
        say()
      }
      clearTimeout(idle)
      idle = setTimeout(() => release(), idleMs)
    },
    release,
    /** Says again what is held here, for somebody who has just come. */
    repeat,
    /** Whoever has left holds nothing. */
    forget,
    close() {
      release()
      stopJoining()
      stopHearing()
      for (const { silence } of claims.values()) clearTimeout(silence)
      listeners.clear()
    },
  }
}
