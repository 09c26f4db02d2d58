import type { SupabaseClient } from '@supabase/supabase-js'
import { getProjectAccess, projectOfPart } from '@/core/collab'
import { getRecord, getRecords, receivedRecords, subscribeToChanges } from '@/core/records'
import { partKinds } from '@/data/projectParts'
import { isLongList } from '@/data/records'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import { reportInfo } from '@/shared/services/logger'
import { installFileSource, readStoredFile } from '@/shared/services/privateFiles'
import { getSetting, setSetting } from '@/shared/services/settings'

const bucket = 'project-assets'
const delayMs = 3000
/** What records say of a picture or a document: its place in the private files of whoever added it. */
const reference = /\{OPFS\}:((?:images|documents\/[^/"\\]+)\/[^/"\\]+)/g

/** Everything that stands in a project and beside it, as far as this page has loaded it. */
function textOf(projectId: string): string {
  const parts = partKinds
    .filter(({ key }) => !isLongList(key))
    .flatMap(({ key }) =>
      receivedRecords.readAll(key).filter((part) => projectOfPart(key, part) === projectId),
    )
  return JSON.stringify([getRecord(projects, projectId), parts])
}

const isThere = ({ message, statusCode }: { message: string; statusCode?: string }) =>
  statusCode === '409' || /exists|duplicate/i.test(message)

/** Gives the members of shared projects the pictures and documents that their records name. Answers how to stop. */
export function connectSharedFiles(client: SupabaseClient, mayLeaveDevice: () => boolean): () => void {
  const planned = new Map<string, ReturnType<typeof setTimeout>>()
  const files = client.storage.from(bucket)

  async function share(projectId: string) {
    const { isShared, canEdit } = getProjectAccess(projectId)
    if (!isShared || !canEdit || !mayLeaveDevice()) return
    const settingKey = `sharing.files.${projectId}`
    const sent = new Set(getSetting<string[]>(settingKey, []))
    for (const [, path = ''] of textOf(projectId).matchAll(reference)) {
      const file = sent.has(path) ? null : await readStoredFile(path)
      if (!file) continue // sent already, or somebody else has it
      const { error } = await files.upload(`${projectId}/${path}`, file)
      if (error && !isThere(error)) throw error
      setSetting(settingKey, [...sent.add(path)])
    }
  }

  function plan(projectId: string) {
    clearTimeout(planned.get(projectId))
    const timer = setTimeout(() => {
      planned.delete(projectId)
      share(projectId).catch((error: unknown) =>
        // The next edit, or the next start, tries again.
        reportInfo({ message: 'Files of a shared project wait', error, source: 'connectSharedFiles' }),
      )
    }, delayMs)
    planned.set(projectId, timer)
  }

  async function find(path: string): Promise<Blob | null> {
    if (!`{OPFS}:${path}`.match(reference)) return null
    for (const { id } of getRecords(sharedProjects)) {
      const { data } = textOf(id).includes(path) ? await files.download(`${id}/${path}`) : { data: null }
      if (data) return data
    }
    return null
  }

  const planAll = () => {
    for (const { id } of getRecords(sharedProjects)) plan(id)
  }
  installFileSource(find)
  const stopFollowing = subscribeToChanges((changes, { received }) => {
    for (const { key, id, before, after } of changes) {
      if (key === sharedProjects.key && after) plan(id)
      const projectId = key === projects.key ? id : projectOfPart(key, after ?? before)
      if (!received && projectId && getRecord(sharedProjects, projectId)) plan(projectId)
    }
  })
  window.addEventListener('online', planAll)
  planAll()
  return () => {
    installFileSource(null)
    stopFollowing()
    window.removeEventListener('online', planAll)
    for (const timer of planned.values()) clearTimeout(timer)
  }
}
