import type { SupabaseClient } from '@supabase/supabase-js'
import {
  createOwnRecords,
  createSharedProjects,
  embedContacts,
  followPlaces,
  installSharedProjects,
  nameOwnGear,
  ownRecords,
  revokeAccess,
  type SharedProjectPorts,
} from '@/core/collab'
import { mergedGear } from '@/core/devices'
import { copyFiles, createProject } from '@/core/projects'
import { asOwnProject } from '@/core/projects/asOwnProject'
import { prepareCopies } from '@/core/projects/projectParts'
import {
  getRecord,
  getRecords,
  receivedRecords,
  subscribeToChanges,
  subscribeToRecords,
  updateRecord,
} from '@/core/records'
import type { Change } from '@/data/changes'
import { createCollabProjectService } from '@/data/collab/collabProjectService'
import { ensureStaleBaselineMigration } from '@/data/collab/ensureStaleBaselineMigration'
import { followProjectRows } from '@/data/collab/followProjectRows'
import { createSharedBaselines, openSharedBaselines } from '@/data/collab/sharedBaselines'
import { watchMembership } from '@/data/collab/watchMembership'
import type { StateChange } from '@/data/persistence'
import { buildDuplicateName, copyProject } from '@/data/projects'
import { projects } from '@/data/records/projects'
import { type SharedProject, sharedProjectPlaces, sharedProjects } from '@/data/records/sharedProjects'
import { createConflictSafetyBackups } from '@/data/storage-service/conflictSafetyBackups'
import { syncEngine } from '@/data/sync'
import { createBaselineStorage, openBaselineDatabase } from '@/data/sync/conflicts/baselineStorage'
import { classifySyncError } from '@/data/sync/outbox/classifySyncError'
import { pageClock } from '@/data/sync/pageClock'
import { computeHash } from '@/data/sync/rows/computeHash'
import { syncDb } from '@/data/sync/syncDb'
import { createSyncNotes, putBackAt } from '@/data/sync/syncNotes'
import type { SyncConflict, SyncState, SyncVault } from '@/data/sync/syncPorts'
import type { SyncServer } from '@/data/sync/syncServer'
import { translate } from '@/i18n'
import { eventBus } from '@/shared/services/eventBus'
import { reportError, reportInfo } from '@/shared/services/logger'
import { stableId } from '@/shared/utils/stableId'
import type { Project } from '@/types'
import { storageService } from './boot/loadAppState'
import { connectSharedParts, forgetSharedParts } from './connectSharedParts'

interface SharingAccount {
  client: SupabaseClient
  uid: string
  deviceId: string
  vault: SyncVault
  mayLeaveDevice: () => boolean
}

const ownBaselines = createBaselineStorage(openBaselineDatabase(), Date.now)
const sharedBaselines = createSharedBaselines(openSharedBaselines())

const isShared = (type: string, id: string) => type === projects.syncsAs && !!getRecord(sharedProjects, id)

export type SharedProjects = ReturnType<typeof connectSharedProjects>

/** Connects the projects that a person shares with others. Loaded only for people who have an account. */
export function connectSharedProjects({ client, uid, deviceId, vault, mayLeaveDevice }: SharingAccount) {
  const state: SyncState = { ...receivedRecords, saved: storageService.settle }
  const keepBoth = (
    { type, entityId: id, mine: local, theirs: remote, common: base }: SyncConflict,
    isTold = false,
  ) => void createConflictSafetyBackups(vault, uid, { type, id, local, remote, base, isTold })
  let unsent = 0
  let onUnsent = () => {}

  /** All devices of a person make the same copy of the same content: one is enough. */
  async function setAside(project: Project): Promise<string> {
    const content = await computeHash(project)
    const newId = (id: string) => stableId(`${uid}/set-aside/${content}/${id}`)
    const ids = new Map([[project.id, newId(project.id)]])
    const writeParts = prepareCopies(project.id, ids, newId)
    const copy = asOwnProject(copyProject(project, ids, newId), project)
    const there = getRecord(projects, copy.id ?? '')
    if (there) return there.id
    // Whoever is invited again has both, and has to tell them apart.
    const name = buildDuplicateName(project.name, getRecords(projects), translate)
    const own = createProject({ ...copy, name })
    await writeParts()
    await copyFiles({ from: project, to: own, ids })
    return own.id
  }

  const server = createCollabProjectService(client, uid, deviceId)
  const { readOwnVersion, buildOn } = createOwnRecords({ state, baselines: ownBaselines, server })
  const ports: SharedProjectPorts = {
    uid,
    server,
    baselines: sharedBaselines,
    state,
    clock: pageClock,
    mayLeaveDevice,
    embedNames(id) {
      nameOwnGear(id, uid)
      embedContacts(id, uid)
    },
    readOwnVersion,
    flushOwn: syncEngine.flushNow,
    buildOn,
    returnToOwner(id) {
      return syncEngine.enqueueChange('projects', id, !getRecord(projects, id), true)
    },
    async revokeAccess(id, name, copyId) {
      await revokeAccess(id, name, copyId)
      await forgetSharedParts(id)
    },
    hasUnsentParts: (id) => parts.hasUnsent(id),
    dropUnsentParts: (id) => parts.dropUnsent(id),
    setAside,
    tellSetAside: (projectId, projectName, copyId, loss) =>
      eventBus.publish('COLLAB.EDITS_SET_ASIDE', { projectId, projectName, copyId, loss }),
    takeFromTrash(id) {
      if (getRecord(sharedProjectPlaces, id)?.deletedAt)
        updateRecord(sharedProjectPlaces, id, { deletedAt: null }, { isAutomatic: true })
    },
    afterMerge: mergedGear,
    onUnsent(count) {
      unsent = count
      onUnsent()
    },
    async onPutBack() {
      await createSyncNotes(syncDb).write(putBackAt, Date.now())
      eventBus.publish('sync:put-back')
    },
    onConflict: ({ isUnited, ...conflict }) => keepBoth({ type: 'projects', ...conflict }, isUnited),
    onFailure(error) {
      const { kind } = classifySyncError(error)
      const report = kind === 'transient' ? reportInfo : reportError
      report({ message: 'Shared projects wait for their next turn', error, source: 'connectSharedProjects' })
    },
  }
  let driver = createSharedProjects(ports)
  const parts = connectSharedParts(client, {
    deviceId,
    state,
    clock: pageClock,
    mayLeaveDevice,
    baselines: ownBaselines,
    onConflict: (conflict) => keepBoth(conflict),
  })
  /** After a start from a backup the project alone says whose it is, until the server has been asked. */
  const isForeign = (projectId: string) => {
    const { ownerUid = uid } = getRecord(sharedProjects, projectId) ?? getRecord(projects, projectId) ?? {}
    return ownerUid !== uid
  }

  /** Follows the channel of each shared project for as long as it is one. */
  function followChannels(): () => void {
    const stops = new Map<string, () => void>()
    const follow = () => {
      const all = getRecords(sharedProjects).filter(({ isLost }) => !isLost)
      const ids = new Set(all.map(({ id }) => id))
      for (const [id, stop] of stops) {
        if (ids.has(id)) continue
        stop()
        stops.delete(id)
      }
      for (const shared of all) {
        if (!stops.has(shared.id)) stops.set(shared.id, followProject(shared))
      }
    }
    const stopFollowing = subscribeToRecords([sharedProjects.key], follow)
    follow()
    return () => {
      stopFollowing()
      for (const stop of stops.values()) stop()
    }
  }

  function followProject({ id, ownerUid }: SharedProject): () => void {
    const stopParts = isForeign(id) ? parts.follow(id, ownerUid) : null
    const stopHearing = followProjectRows<{ updated_by_device_id?: string }>(
      id,
      { event: 'INSERT', table: 'project_changes' },
      (row) => {
        if (row.updated_by_device_id !== deviceId) driver.onNews(id)
      },
      () => driver.onMissed(),
    )
    return () => {
      stopParts?.()
      stopHearing()
    }
  }

  const onEdits = (changes: readonly Pick<Change, 'key' | 'id'>[]) => {
    for (const { key, id } of changes) {
      if (key === projects.key) driver.onEdit(id)
    }
  }

  return {
    isElsewhere: (type: string, id: string) =>
      isShared(type, id) || (type === projects.syncsAs && isForeign(id)),
    /** Asks the server which projects are shared, and changes nothing here. */
    async listShared(): Promise<SharedProject[]> {
      const heads = await server.listProjects()
      return heads.map(({ projectId, ...head }) => ({ id: projectId, ...head }))
    },
    /** Shared projects with edits that the others don't have yet. */
    countUnsent: () => unsent,
    onUnsent(listener: () => void) {
      onUnsent = listener
    },
    /** The records that the person syncs as their own. */
    ownRecords: (records: SyncState) => ownRecords(records, isForeign),
    /** The owner's records, which may not travel before it is known which of them are shared. */
    withSharedProjects: (server: SyncServer): SyncServer => ({
      ...server,
      async fetchRows(after, limit) {
        // The owner's record has rested since sharing began. Taken in first, it would stand for what all had last, and a
        // backup that this device has started from would bring back what others have removed since.
        const [rows] = await Promise.all([server.fetchRows(after, limit), driver.hear()])
        // Another device has deleted the project for good. Only once it counts as an own one again, its edits here can
        // keep it, with all that belongs to it.
        if (rows.some(({ type, entity_id, deleted }) => deleted && isShared(type, entity_id)))
          await driver.refresh()
        return rows
      },
      async applyBatch(id, device, ops) {
        await driver.hear()
        const answers = await server.applyBatch(id, device, ops)
        // The server writes no record of a project that is shared since, although nobody else has changed it.
        const isHeld = ops.some(({ type, entity_id, base_rev }) => {
          const answer = answers.find((one) => one.type === type && one.entity_id === entity_id)
          return type === 'projects' && answer && 'row' in answer && (answer.row?.rev ?? null) === base_rev
        })
        if (isHeld) await driver.refresh()
        return answers
      },
    }),
    /** What was edited in other tabs is sent from this one too. */
    onSavedElsewhere(saved: readonly StateChange[]) {
      const changes = saved.flatMap((change) =>
        change.kind === 'record' ? [{ key: change.key, id: change.id, after: change.value }] : [],
      )
      onEdits(changes)
      parts.onEdits(changes)
    },
    /** Keeps shared projects in step for as long as this tab leads. */
    lead(): () => void {
      const current = driver // the next one must not begin because this one's work comes late
      const refresh = () => void current.refresh()
      const stops = [
        followPlaces(),
        followChannels(),
        subscribeToChanges((changes, { received }) => {
          if (received) return
          onEdits(changes)
          parts.onEdits(changes)
        }),
        eventBus.subscribe('sync:requested', refresh),
        watchMembership(client, uid, refresh),
      ]
      window.addEventListener('online', refresh)
      installSharedProjects(current)
      void ensureStaleBaselineMigration().then(refresh)
      return () => {
        installSharedProjects(null)
        window.removeEventListener('online', refresh)
        for (const stop of stops) stop()
        void current.stop()
        unsent = 0
        driver = createSharedProjects(ports) // Whoever signs in next needs a driver that knows nothing.
      }
    },
  }
}
