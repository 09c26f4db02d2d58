import type { SupabaseClient } from '@supabase/supabase-js'
import { getProjectAccess } from '@/core/collab'
import { findCompanionFile } from '@/core/projects/companions'
import { subscribeToChanges } from '@/core/records'
import { consentStore } from '@/data/auth/cloudSyncConsent'
import type { Change } from '@/data/changes'
import { isUnfit } from '@/data/cloud-storage/isUnfit'
import { projectFileBucket } from '@/data/cloud-storage/projectFiles'
import { uploadFile } from '@/data/cloud-storage/uploadFile'
import { registerProject } from '@/data/collab/collabProjectMembership'
import { projects } from '@/data/records/projects'
import { type CommonVersion, commonVersions } from '@/data/records/syncMarks'
import { nameOfEntity } from '@/data/sync/entityKey'
import { deletedHash } from '@/data/sync/rows/computeHash'
import { syncDb } from '@/data/sync/syncDb'
import { createSyncNotes, putBackAt } from '@/data/sync/syncNotes'
import { eventBus } from '@/shared/services/eventBus'
import { reportInfo } from '@/shared/services/logger'
import { installFileSource, readStoredFile } from '@/shared/services/privateFiles'
import { findFileNames } from './projectFileNames'
import { sendFilesAgain } from './sendFilesAgain'

const delayMs = 2000
const pauseMs = 60_000
const pageSize = 1000
const notes = createSyncNotes(syncDb)

const noteOf = (uid: string, projectId: string) => `files ${uid} ${projectId}`

/** What of a project this device knows to be in the cloud, also when somebody else has sent it. */
export const readSentFiles = async (uid: string, projectId: string): Promise<string[]> =>
  (await notes.read<string[]>(noteOf(uid, projectId))) ?? []

const isThere = ({ message, statusCode }: { message: string; statusCode?: string }) =>
  statusCode === '409' || /exists|duplicate/i.test(message)

/** The project that was deleted here, or on another device while it stays here. */
function findDeleted({ key, id, after }: Change): string | null {
  if (key === projects.key) return after ? null : id
  const [type, entityId] = key === commonVersions.key ? nameOfEntity(id) : []
  const isDeletion = (after as CommonVersion | undefined)?.hash === deletedHash
  return isDeletion && type === projects.syncsAs ? (entityId ?? null) : null
}

/**
 * Brings the pictures of projects to the person's other devices and, with the documents, to all members of shared ones.
 * Records go on naming them as they did: what is not on a device is fetched under that name, and stays there.
 */
export function connectProjectFiles(client: SupabaseClient, uid: string, mayLeaveDevice: () => boolean) {
  const files = client.storage.from(projectFileBucket)
  const stopped = new AbortController()
  let isLeading = false
  /** Files that were sent, by project; noted, so that a restart knows them too. */
  const sent = new Map<string, Set<string>>()
  /** Files that are neither here nor in the cloud: the device that has them sends them. */
  const missing = new Set<string>()
  /** Files that the server takes neither now nor later. The next start tries again. */
  const refused = new Set<string>()
  /** Came with a backup, while the server knows them as somebody else's: their pictures stay here. */
  const foreign = new Set<string>()
  /** How many of each project are on their way; whoever leaves too early would lose them. */
  const waiting = new Map<string, number>()
  let onUnsent = () => {}
  const count = (projectId: string, left: number) => {
    if ((waiting.get(projectId) ?? 0) === left) return
    waiting.set(projectId, left)
    onUnsent()
  }

  /** Papers of people who plan alone have copies elsewhere (`data/documents`). */
  const belongsHere = (projectId: string, name: string) =>
    name.startsWith('images/') || getProjectAccess(projectId).isShared

  async function find(name: string, except?: string): Promise<Blob | null> {
    for (const [projectId, names] of await findFileNames(stopped.signal)) {
      if (projectId === except || !names.has(name)) continue
      const { data } = await files.download(`${projectId}/${name}`)
      if (data) return data
    }
    return null
  }

  async function listFolder(projectId: string, folder: string): Promise<string[]> {
    const names: string[] = []
    for (;;) {
      const page = { limit: pageSize, offset: names.length }
      const { data, error } = await files.list(`${projectId}/${folder}`, page)
      if (error) throw error
      names.push(...data.map(({ name }) => `${folder}/${name}`))
      if (data.length < pageSize) return names
    }
  }

  /** Which of these files, or others beside them, the cloud has. */
  async function listSent(projectId: string, names: readonly string[]): Promise<ReadonlySet<string>> {
    const folders = new Set(names.map((name) => name.slice(0, name.lastIndexOf('/'))))
    const lists = await Promise.all([...folders].map((folder) => listFolder(projectId, folder)))
    return new Set(lists.flat())
  }

  async function sendOne(projectId: string, name: string, left: number): Promise<boolean> {
    // A copied project names pictures that this device may never have shown.
    const file =
      (await readStoredFile(name)) ?? (await findCompanionFile(name)) ?? (await find(name, projectId))
    if (!file) return false
    count(projectId, left)
    const { error } = await uploadFile(files, `${projectId}/${name}`, file)
    if (error && isUnfit(error)) {
      refused.add(name)
      return false
    }
    if (error && !isThere(error)) throw error
    return true
  }

  async function send(projectId: string, names: ReadonlySet<string>) {
    const { isShared, canEdit } = getProjectAccess(projectId)
    if (foreign.has(projectId)) return
    const done = sent.get(projectId) ?? new Set(await readSentFiles(uid, projectId))
    sent.set(projectId, done)
    const open = [...names].filter(
      (name) => !done.has(name) && !missing.has(name) && belongsHere(projectId, name),
    )
    if (!open.length || !canEdit) return
    if (!isShared) await registerProject(client, projectId, uid)
    const there = await listSent(projectId, open)
    for (const [index, name] of open.entries()) {
      if (!isLeading || !mayLeaveDevice()) return
      if (!there.has(name) && !(await sendOne(projectId, name, open.length - index))) missing.add(name)
      else await notes.write(noteOf(uid, projectId), [...done.add(name)])
    }
    count(projectId, 0)
  }

  /**
   * Whoever agrees anew has an empty cloud, and a server that was put back to an older copy lacks what came since: what was
   * sent before isn't there any more.
   */
  async function followCloud() {
    const putBack = await notes.read<number>(putBackAt)
    const cloud = `${uid} ${consentStore.getState().grantedAt}${putBack ? ` ${putBack}` : ''}`
    const known = await notes.read<string>('files go by consent')
    if (known === cloud) return
    if (known?.startsWith(uid)) {
      sent.clear()
      for (const projectId of (await findFileNames(stopped.signal)).keys())
        await notes.write(noteOf(uid, projectId), [])
      await sendFilesAgain(client, uid)
    }
    await notes.write('files go by consent', cloud)
  }

  async function sendAll() {
    if (!isLeading || !mayLeaveDevice() || navigator.onLine === false) return
    let hasFailed = false
    await followCloud().catch((error: unknown) => {
      hasFailed = true
      reportInfo({ message: 'Files wait to be sent again', error, source: 'connectProjectFiles' })
    })
    for (const [projectId, names] of await findFileNames(stopped.signal)) {
      await send(projectId, names).catch((error: unknown) => {
        if ((error as { code?: string }).code === 'project_taken') foreign.add(projectId)
        else hasFailed = true
        reportInfo({ message: 'Files of a project wait', error, source: 'connectProjectFiles' })
      })
    }
    if (hasFailed) setTimeout(plan, pauseMs)
  }

  let timer: ReturnType<typeof setTimeout> | undefined
  let running = Promise.resolve()
  function plan() {
    timer ??= setTimeout(() => {
      timer = undefined
      running = running.then(sendAll).catch((error: unknown) => {
        if (!stopped.signal.aborted)
          reportInfo({ message: 'Files were not looked for', error, source: 'connectProjectFiles' })
      })
    }, delayMs)
  }

  const stopFinding = [findCompanionFile, find].map((source) => installFileSource((path) => source(path)))
  return {
    countUnsent: () => [...waiting.values()].reduce((sum, left) => sum + left, 0),
    listRefused: () => [...refused],
    onUnsent(listener: () => void) {
      onUnsent = listener
    },
    /** Only the tab that syncs sends: it knows that the data of this device belongs to the account. */
    lead(): () => void {
      isLeading = true
      const stopFollowing = subscribeToChanges((changes) => {
        for (const change of changes) {
          const id = findDeleted(change)
          if (!id) continue
          sent.delete(id) // The files go with their project: if it comes back, they are sent anew.
          void notes.write(noteOf(uid, id), [])
        }
        plan()
      })
      const stops = (['sync:requested', 'sync:put-back'] as const).map((event) =>
        eventBus.subscribe(event, plan),
      )
      window.addEventListener('online', plan)
      plan()
      return () => {
        isLeading = false
        stopFollowing()
        for (const stop of stops) stop()
        window.removeEventListener('online', plan)
      }
    },
    stop() {
      stopped.abort()
      clearTimeout(timer)
      for (const stopSource of stopFinding) stopSource()
    },
  }
}
