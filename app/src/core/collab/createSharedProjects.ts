import type { AfterMerge, Change } from '@/data/changes'
import type { CollabServer, SharedProjectHead } from '@/data/collab'
import type { SharedBaselines } from '@/data/collab/sharedBaselines'
import { withoutBudget } from '@/data/collab/sharedForm'
import { type SharedProject, sharedProjects } from '@/data/records/sharedProjects'
import { type CommonVersion, commonVersions, type DeletionMark, deletedHere } from '@/data/records/syncMarks'
import { STORAGE_VERSION } from '@/data/schema'
import { entityKey } from '@/data/sync'
import { createRetryPauses } from '@/data/sync/retryPauses'
import type { SyncClock, SyncState } from '@/data/sync/syncPorts'
import { reattachVersionSnapshots, splitProjectVersions } from '@/data/sync/versions/projectVersionRows'
import type { LostRight } from '@/shared/services/eventBus'
import { differenceOf } from '@/shared/utils/difference'
import type { Project } from '@/types'
import { createSnapshotTravel } from './createSnapshotTravel'
import { partsOf, projectParts, readProject } from './projectParts'

/** The owner's own record of a project, as it last was on this device and on the server. */
export interface OwnVersion {
  data: object
  schemaVersion: number | null
  rev: number
}

export interface SharedProjectPorts {
  uid: string
  server: CollabServer
  baselines: SharedBaselines
  state: SyncState
  clock: Pick<SyncClock, 'now' | 'after'>
  mayLeaveDevice(): boolean
  /** Adds the names of people and houses from this person's records, which others don't have. */
  embedNames(projectId: string): void
  /** Reads what stood in the project before sharing began: edits that were made offline since rest on it. */
  readOwnVersion(projectId: string): Promise<OwnVersion | null>
  /** Sends what waits of the owner's own records. */
  flushOwn(): Promise<void>
  /** Keeps what all had last, on which the owner's record builds. Has to happen before that record may travel again. */
  buildOn(projectId: string, common: object | null): Promise<void>
  /** Makes the project a record of its owner again, once nobody else has it any more. */
  returnToOwner(projectId: string): Promise<void>
  /** Takes away a project that the server no longer lists for this person. `copyId` names what was set aside of it. */
  revokeAccess(projectId: string, name: string, copyId?: string): Promise<void>
  /** Whether the records beside a project, such as its shots, were edited here and never sent. */
  hasUnsentParts(projectId: string): Promise<boolean>
  /** Puts those records back as the server has them, for somebody who may only read them by now. */
  dropUnsentParts(projectId: string): Promise<void>
  /** Keeps a project that only this device has as one of its person's own. Answers its new id. */
  setAside(project: Project): Promise<string>
  /** Says what somebody may no longer do in a project, and where their last edits are. */
  tellSetAside(projectId: string, name: string, copyId: string, loss: LostRight): void
  /** Takes a project out of the trash that this device had deleted for good, and others have edited since. */
  takeFromTrash(projectId: string): void
  afterMerge?: AfterMerge
  /** Called before this device gives a project back to a server that was put back to an older copy. */
  onPutBack?(): Promise<void>
  /** Keeps both versions of a project where one of them does not stand. */
  onConflict(conflict: {
    entityId: string
    mine: object
    theirs: object
    common: object | undefined
    /** What stands has the work of both: nobody needs to hear of it. */
    isUnited?: boolean
  }): void
  onFailure(error: unknown): void
  /** How many projects have edits that the others lack. */
  onUnsent(count: number): void
}

const editDelayMs = 400
const longestDelayMs = 2000
const lookDelayMs = 300
const mostTries = 20

/**
 * Keeps the projects that several people plan equal on all their devices. Each step may be the last one: what is
 * stored by then is always enough to go on from.
 */
export function createSharedProjects(ports: SharedProjectPorts) {
  const { uid, server, state, clock } = ports
  const travel = createSnapshotTravel(ports)
  let isStopped = false
  let hearing: Promise<readonly SharedProjectHead[]> | null = null
  const pauses = createRetryPauses()
  let cancelRetry = () => {}
  let cancelLook: (() => void) | null = null
  const ending = new Map<string, Promise<void>>()
  const keeping = new Map<string, Promise<void>>()
  const running = new Map<string, Promise<void>>()
  const waiting = new Map<string, { hasNews: boolean; turn: Promise<void> }>()
  const unsent = new Set<string>()
  const planned = new Map<string, { since: number; cancel: () => void }>()

  const all = () => state.readAll(sharedProjects.key) as readonly SharedProject[]
  const find = (id: string) => state.read(sharedProjects.key, id) as SharedProject | undefined
  const findProject = (id: string) => state.read('projects', id) as Project | undefined

  /** Settles once the server has said which projects are shared, and this device goes by it. */
  function hear(): Promise<readonly SharedProjectHead[]> {
    const asked = hearing ?? listProjects()
    hearing = asked
    asked.catch(() => {
      if (hearing === asked) hearing = null
    })
    return asked
  }

  async function listProjects() {
    const heads = await server.listProjects()
    const listed = new Set(heads.map(({ projectId }) => projectId))
    for (const known of all()) {
      if (!listed.has(known.id) && !(await waitsForInvitation(known))) await end(known)
    }
    for (const head of heads) await register(head)
    return heads
  }

  /**
   * A server that was put back to an older copy lists no project that somebody has joined since. What this person wrote there
   * may be on this device alone, so it stays. The owner's device goes on with a record of its own.
   */
  async function waitsForInvitation(known: SharedProject): Promise<boolean> {
    const { id } = known
    if (known.ownerUid === uid || known.isLeft || !findProject(id)) return false
    // Its owner may have ended it since.
    if (!(await travel.isLost(id))) return false
    if (known.isLost) return true
    await travel.expectOlderCopy(id)
    const before = find(id)
    if (before) state.commit([{ key: sharedProjects.key, id, before, after: { ...before, isLost: true } }])
    await state.saved()
    return true
  }

  /** Asks anew, and brings all projects up to date, also those that nobody has open. */
  function refresh(): Promise<void> {
    pauses.reset()
    return tryAgain()
  }

  async function tryAgain(): Promise<void> {
    if (isStopped) return
    cancelRetry()
    try {
      hearing = null
      const heads = await hear()
      await Promise.all(heads.map(catchUp))
      pauses.reset()
    } catch (error) {
      retryLater(error)
      for (const shared of all()) await lookForUnsent(shared)
    }
  }

  /** With many shared projects, asking for each of them would keep a small server busy at every start. */
  async function catchUp(head: SharedProjectHead): Promise<void> {
    await running.get(head.projectId)?.catch(() => {}) // It may be fetching just that; whoever asked hears of its failure.
    const shared = find(head.projectId)
    const isAsListed = !!shared && (await travel.isAsListed(shared, head))
    await synchronize(head.projectId, !isAsListed)
  }

  /** Called when others may have written unheard, as before a channel was open. Many open at once: one list serves all. */
  function onMissed() {
    if (isStopped || cancelLook) return
    cancelLook = clock.after(lookDelayMs, () => {
      cancelLook = null
      void tryAgain()
    })
  }

  /** Looks for edits from before the last start, which must not look as if they had been sent. Asks no server. */
  async function lookForUnsent(shared: SharedProject) {
    const isSent = await travel.isSent(shared).catch(() => true) // the next turn of the project will tell
    if (!isSent && !running.has(shared.id)) noteUnsent(shared.id, true)
  }

  function noteUnsent(id: string, isUnsent: boolean) {
    if (isStopped || unsent.has(id) === isUnsent) return
    if (isUnsent) unsent.add(id)
    else unsent.delete(id)
    ports.onUnsent(unsent.size)
  }

  function retryLater(error: unknown) {
    if (isStopped) return
    ports.onFailure(error)
    cancelRetry()
    cancelRetry = clock.after(pauses.next(), () => void tryAgain())
  }

  async function register(head: SharedProjectHead): Promise<void> {
    const { projectId: id, ownerUid, role, canViewBudget, canViewAllContracts, endsAt } = head
    if (!find(id)) await beginFromOwnRecord(id, ownerUid)
    else if (canViewBudget && !find(id)?.canViewBudget) await travel.beginBudget(id)
    const shared = find(id)
    if (shared && shared.role !== 'viewer' && role === 'viewer') await keepEdits(shared)
    if (shared?.canViewBudget && !canViewBudget) await keepOnce(`budget/${id}`, () => keepPlan(shared))
    const before = find(id)
    const { schemaVersion = 0, isLost: _isBack, ...known } = before ?? {}
    const after: SharedProject = {
      ...known,
      id,
      ownerUid,
      role,
      canViewBudget,
      canViewAllContracts,
      endsAt,
      // After an update this device can write the project again.
      ...(schemaVersion > STORAGE_VERSION && { schemaVersion }),
    }
    if (!differenceOf(before, after)) return
    const changes: Change[] = [{ key: sharedProjects.key, id, before, after }]
    const project = findProject(id)
    const losesBudget = before?.canViewBudget && !canViewBudget
    if (losesBudget && project)
      changes.push({ key: 'projects', id, before: project, after: withoutBudget(project) })
    state.commit(changes)
    await state.saved()
    if (losesBudget) await travel.forget(id, ['budget'])
  }

  /** A project that is here already was a record of its owner until now, or came from a backup. */
  async function beginFromOwnRecord(id: string, ownerUid: string) {
    const project = findProject(id)
    if (!project) return
    // Of a member's project a backup holds an older copy: what all have stands.
    if (ownerUid !== uid && project.ownerUid === ownerUid) return travel.forget(id)
    if (ownerUid !== uid) {
      await ports.setAside(project) // it has nothing to do with the shared one of the same id
      state.commit([{ key: 'projects', id, before: project }])
      return
    }
    const own = await ports.readOwnVersion(id)
    // After a start from a backup the project is older than what was agreed on: it would take back what others did since.
    if (!own) return travel.forget(id)
    const { versionRows } = await splitProjectVersions(project)
    const snapshots = new Map(versionRows.map((row) => [row.id, row.snapshot]))
    const common = readProject(reattachVersionSnapshots(own.data, snapshots), own.schemaVersion)
    for (const part of ['project', 'budget'] as const)
      await travel.agree(id, part, projectParts[part].take(common, undefined), null)
  }

  /** The list of a full session is proof: whoever is not on it has no access any more. The news may come twice. */
  function end(known: SharedProject): Promise<void> {
    const turn = ending.get(known.id) ?? endNow(known).finally(() => ending.delete(known.id))
    ending.set(known.id, turn)
    return turn
  }

  async function endNow(known: SharedProject) {
    const { id, ownerUid } = known
    if (!find(id)) return
    if (ownerUid !== uid && !known.isLeft) await letGo(known)
    // This device may have been away: its edits go on top of what the others did last.
    if (ownerUid === uid && findProject(id)) {
      for (const part of partsOf(known)) await travel.pullSharedProject(known, part, true)
    }
    for (let isKept = ownerUid !== uid; !isKept; ) {
      const project = findProject(id)
      await ports.buildOn(id, await travel.readAgreed(known))
      // A project that was moved meanwhile, as into the trash of another device, would look like an edit of this one.
      isKept = findProject(id) === project
    }
    const before = find(id)
    // Without this record the project is an own one again, and syncs like all of these.
    if (before) state.commit([{ key: sharedProjects.key, id, before }])
    await state.saved()
    if (ownerUid === uid) await ports.returnToOwner(id)
    await travel.forget(id)
    noteUnsent(id, false)
  }

  /** What somebody edited before they heard that they may no longer do so is nowhere else: it stays with them. */
  async function copyUnsent(known: SharedProject, project: Project | undefined) {
    const isSent = (await travel.isSent(known)) && !(await ports.hasUnsentParts(known.id))
    return project && !isSent ? ports.setAside(project) : undefined
  }

  async function letGo(known: SharedProject) {
    const { id } = known
    const project = findProject(id)
    await ports.revokeAccess(id, project?.name ?? '', await copyUnsent(known, project))
  }

  /**
   * Has to happen while this person still counts as an editor: what a viewer changes is taken back without a copy. The
   * news may come twice.
   */
  const keepEdits = (known: SharedProject) => keepOnce(known.id, () => keepEditsNow(known))

  function keepOnce(key: string, keep: () => Promise<void>): Promise<void> {
    const turn = keeping.get(key) ?? keep().finally(() => keeping.delete(key))
    keeping.set(key, turn)
    return turn
  }

  async function keepEditsNow(known: SharedProject) {
    const { id } = known
    const project = findProject(id)
    const copyId = await copyUnsent(known, project)
    if (!project || !copyId) return
    const agreed = await travel.readAgreed(known)
    if (agreed && findProject(id) === project)
      state.commit([{ key: 'projects', id, before: project, after: agreed }])
    await ports.dropUnsentParts(id)
    ports.tellSetAside(id, project.name ?? '', copyId, 'read-only')
  }

  /** The same for amounts that somebody planned before they heard that they no longer see the budget: it goes from here. */
  async function keepPlan(known: SharedProject) {
    const project = findProject(known.id)
    if (!project || (await travel.isSent(known, ['budget']))) return
    const copyId = await ports.setAside(project)
    ports.tellSetAside(known.id, project.name ?? '', copyId, 'no-budget')
  }

  /** Fetches and sends until both sides are equal. One turn that has yet to begin serves all who ask meanwhile. */
  function synchronize(id: string, hasNews = true): Promise<void> {
    const next = waiting.get(id)
    if (next) {
      next.hasNews ||= hasNews
      return next.turn
    }
    const asked = { hasNews, turn: Promise.resolve() }
    asked.turn = (running.get(id) ?? Promise.resolve())
      .catch(() => {}) // Whoever has asked for the turn before hears of its failure.
      // Whoever may only read by now keeps their edits first: they must not meet those of others any more.
      .then(() => hearing?.catch(() => {}))
      .then(() => {
        waiting.delete(id)
        return runTurn(id, asked.hasNews)
      })
      .then(async () => {
        const shared = find(id)
        const isHeld = !!(shared?.schemaVersion || shared?.isLost) && !(await travel.isSent(shared))
        if (!planned.has(id) && !waiting.has(id)) noteUnsent(id, isHeld)
      })
    waiting.set(id, asked)
    running.set(id, asked.turn)
    const clean = () => {
      if (running.get(id) === asked.turn) running.delete(id)
    }
    asked.turn.then(clean, clean)
    return asked.turn
  }

  async function runTurn(id: string, hasNews: boolean) {
    const left = find(id)
    if (left?.isLeft && (await leaveNow(left))) return
    const known = find(id)
    if (known?.isLost) return
    if (known && known.role !== 'viewer') ports.embedNames(id)
    const parts = known ? partsOf(known) : []
    // News of all parts come before anything is sent: a full server may refuse that for days.
    for (const part of hasNews || left?.isLeft ? parts : []) {
      const shared = find(id)
      if (!shared || isStopped) return
      await travel.pullSharedProject(shared, part)
    }
    for (const part of parts) {
      for (let tries = 0; ; tries++) {
        const shared = find(id)
        if (!shared || isStopped) return
        if (tries) await travel.pullSharedProject(shared, part)
        if (await travel.push(find(id) ?? shared, part)) break
        if (tries >= mostTries) throw new Error(`The shared project ${id} does not come to rest`)
      }
    }
  }

  /** Answers false where the project stays, because others have edited it since this device deleted it. */
  async function leaveNow(known: SharedProject): Promise<boolean> {
    const isOwner = known.ownerUid === uid
    const leaving = isOwner ? deleteForGood(known) : server.leave(known.id, false).then(() => true)
    const isGone = await leaving.catch(async (error) => {
      const heads = await server.listProjects()
      if (heads.some(({ projectId }) => projectId === known.id)) throw error
      return true
    })
    if (isGone) await end(known)
    else await bringBack(known.id)
    return isGone
  }

  async function deleteForGood(known: SharedProject): Promise<boolean> {
    const { id } = known
    const remove = async () =>
      server.deleteForGood(id, { ...(await travel.readVersions(id)), ...knownParts(id) })
    // The server counts some versions on by itself, without any edit.
    return (await remove()) || (!(await travel.hasNews(known)) && (await remove()))
  }

  const marksOfRemoval = (id: string) =>
    (state.readAll(deletedHere.key) as readonly DeletionMark[]).filter(
      (mark) => mark.goneWith === id || mark.id === entityKey('projects', id),
    )

  /** The versions that this device had of the records that went with the project. */
  function knownParts(id: string) {
    const versions = marksOfRemoval(id).flatMap((mark) => {
      const version = state.read(commonVersions.key, mark.id) as CommonVersion | undefined
      return version ? [[mark.id, version.rev] as const] : []
    })
    return { parts: Object.fromEntries(versions) }
  }

  /** Without their marks the project and all that went with it are missing here, and are fetched again. */
  async function bringBack(id: string) {
    ports.takeFromTrash(id)
    const before = find(id)
    if (!before) return
    const { isLeft: _isLeft, ...after } = before
    state.commit([
      { key: sharedProjects.key, id, before, after },
      ...marksOfRemoval(id).map((mark) => ({ key: deletedHere.key, id: mark.id, before: mark })),
    ])
    await state.saved()
  }

  /** Sends an edit soon, but not at once: letters of one word travel together. */
  function onEdit(id: string) {
    const shared = find(id)
    if (isStopped || !shared) return
    if (!findProject(id) && !shared.isLeft)
      state.commit([{ key: sharedProjects.key, id, before: shared, after: { ...shared, isLeft: true } }])
    noteUnsent(id, true)
    const before = planned.get(id)
    before?.cancel()
    const since = before?.since ?? clock.now()
    const delay = Math.max(0, Math.min(editDelayMs, since + longestDelayMs - clock.now()))
    const cancel = clock.after(delay, () => {
      planned.delete(id)
      synchronize(id, false).catch(retryLater)
    })
    planned.set(id, { since, cancel })
  }

  /** Lets others join the project from now on. */
  async function share(id: string): Promise<void> {
    if (find(id)) return
    const shared: SharedProject = {
      id,
      ownerUid: uid,
      role: 'owner',
      canViewBudget: true,
      canViewAllContracts: true,
    }
    await travel.forget(id) // the page may have gone before an earlier sharing had wholly ended
    await server.register(id)
    for (let tries = 0; ; tries++) {
      ports.embedNames(id)
      await ports.flushOwn()
      if (await travel.push(shared, 'project')) break
      await refresh() // another device was first
      if (find(id)) return
      if (tries >= mostTries) throw new Error(`The project ${id} does not come to rest`)
    }
    state.commit([{ key: sharedProjects.key, id, after: shared }])
    await state.saved()
    await synchronize(id)
  }

  /** What others did until now stays in the owner's project. */
  async function stopSharing(id: string): Promise<void> {
    const known = find(id)
    if (!known) return
    await synchronize(id)
    await server.leave(id, true)
    await end(known)
    await server.register(id) // files of the project stay open to the owner
  }

  return {
    hear,
    refresh,
    onEdit,
    share,
    stopSharing,
    synchronize,
    /** Called when others have written. */
    onNews: (id: string) => void synchronize(id).catch(retryLater),
    onMissed,
    async stop() {
      isStopped = true
      cancelRetry()
      cancelLook?.()
      for (const { cancel } of planned.values()) cancel()
      await Promise.allSettled(running.values())
    },
  }
}
