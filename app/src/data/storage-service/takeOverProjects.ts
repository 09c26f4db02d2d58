import type { ProjectCopy } from '@/data/companions'
import { documentsOfCopy } from '@/data/documents'
import { nameCopies, recordsToCopy } from '@/data/projectParts'
import { replaceIds } from '@/data/projects'
import { translate } from '@/i18n'
import { isEqual } from '@/shared/utils/difference'
import { stableId } from '@/shared/utils/stableId'
import type { AppState, Project } from '@/types'

export interface TakenOver {
  state: AppState
  copies: ProjectCopy[]
}

/** Who saved a backup, where the file tells. */
export interface Saver {
  uid: unknown
  name?: unknown
}

/** Whether another account has saved a backup than the one that reads it. */
export const isOfAnother = ({ uid: savedBy }: Saver, uid: string | null): boolean =>
  typeof savedBy === 'string' && savedBy !== '' && savedBy !== uid

/**
 * Gives the projects of somebody else's backup, with their parts, ids of the reader's own: on the server an id stands for
 * one project of one person. The same backup gets the same ids again. Where the project itself is here, or may still come
 * because others share it, the copy says whose it is: people would go on in the wrong one. Who is not signed in may be that
 * person: then the projects keep their ids, and say whose they are.
 */
export function takeOverProjects(
  state: AppState,
  saver: Saver,
  uid: string | null,
  current: AppState,
): TakenOver {
  const { uid: savedBy, name } = saver
  if (!isOfAnother(saver, uid)) return { state, copies: [] }
  if (!uid) {
    const projects = state.projects.map((project) => ({ ownerUid: String(savedBy), ...project }))
    return { state: { ...state, projects }, copies: [] }
  }
  const person =
    typeof name === 'string' && name ? name : translate('storage.otherAccount', 'from another account')
  return withOwnIds(state, state.projects, uid, current, { uid: savedBy, name: person })
}

/**
 * Makes projects of somebody else that are no longer shared with this person their own, after a restore or a sign-in.
 * Under its old id one would belong to nobody here, and its files would reach no cloud.
 */
export function takeOverLost(state: AppState, uid: string | null, current: AppState): TakenOver {
  const { sharedProjects = [] } = current
  const lost = state.projects.filter(
    ({ id, ownerUid }) => uid && ownerUid && ownerUid !== uid && !sharedProjects.some((one) => one.id === id),
  )
  // What is shared the server says, and no backup.
  const restored = { ...state, sharedProjects }
  return uid && lost.length ? withOwnIds(restored, lost, uid, current) : { state: restored, copies: [] }
}

/** Records without any of these ids stay the same objects. A `saver` marks copies of what people share. */
function withOwnIds(
  state: AppState,
  theirs: readonly Project[],
  uid: string,
  current: AppState,
  saver?: Saver,
): TakenOver {
  const ownId = (id: string) => stableId(`${uid}/${id}`)
  const ids = new Map<string, string>()
  for (const { id } of theirs) {
    ids.set(id, ownId(id))
    nameCopies(recordsToCopy(state, id), id, ids, ownId)
  }
  const renamed = (value: unknown) => {
    const next = replaceIds(value, ids)
    return isEqual(next, value) ? value : next
  }
  const copies: ProjectCopy[] = []
  const lists = Object.entries(state).map(([key, value]) => [
    key,
    Array.isArray(value) && key !== 'projects' ? value.map(renamed) : value,
  ])
  const projects = state.projects.map((from) => {
    if (!theirs.includes(from)) return from
    const to = replaceIds(from, ids) as Project
    if (from.documents) to.documents = documentsOfCopy(from.documents, from.id, to.id)
    delete to.ownerUid
    const isTwin = current.projects.some(
      ({ id, name }) => id === from.id || (name === from.name && id !== to.id),
    )
    const isShared = !!from.ownerUid && from.ownerUid !== saver?.uid
    if (saver && (isTwin || isShared)) to.name = `${from.name} (${saver.name})`
    copies.push({ from, to, ids, isMoved: !current.projects.some(({ id }) => id === from.id) })
    return to
  })
  return { state: { ...Object.fromEntries(lists), projects }, copies }
}
