/*
 * Writes one change of place to a list of projects and shows a single toast for all of them. The
 * exported actions differ in the fields and texts they hand to `change`, which writes through
 * `put`. Undo goes through `put` as well, with the values from before.
 */
import { findProject, updateProject } from '@/core/projects'
import { translate, translatePlural } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { nowIso } from '@/shared/utils/plain'
import type { Project } from '@/types'

/** What the board does to one or several projects: each says what it did and offers the way back. */

type Place = Pick<Project, 'archived' | 'deletedAt' | 'folderId'>

function put(id: string, place: Place): void {
  // `in` looks at the key and not at its value, so `archived: false` and `deletedAt: null` count
  // too; a mere move to a folder asks to keep the time of the last edit.
  const keepLastEdited = !('archived' in place || 'deletedAt' in place)
  updateProject(id, (project) => ({ ...project, ...place }), { skipHistory: true, keepLastEdited })
}

/**
 * Ids without a project drop out, and if none is left there is no toast. `projects` holds the
 * records from before the writing, and undo takes from them only the fields named in `place`, so
 * other edits made since then stay.
 */
function change(ids: readonly string[], place: Place, message: (name: string) => string): void {
  const projects = ids.flatMap((id) => findProject(id) ?? [])
  if (!projects.length) return
  for (const { id } of projects) put(id, place)
  const undo = () => {
    for (const project of projects) {
      put(
        project.id,
        Object.fromEntries(
          (Object.keys(place) as (keyof Place)[]).map((field) => [field, project[field]]),
        ) as Place,
      )
    }
  }
  showToast({
    type: 'success',
    message: message(projects[0]?.name || translate('project.untitled', 'Untitled project')),
    action: { label: translate('actions.undo', 'Undo'), onClick: undo },
  })
}

/** Names a single project and counts several. */
const say = (key: string, count: number, one: string, other: string) => (name: string) =>
  translatePlural(`dashboard.done.${key}`, count, { one, other }, { name })

export const archive = (ids: readonly string[]) =>
  change(ids, { archived: true }, say('archived', ids.length, '{name} archived', '{count} projects archived'))

export const unarchive = (ids: readonly string[]) =>
  change(
    ids,
    { archived: false },
    say('unarchived', ids.length, '{name} is active again', '{count} projects are active again'),
  )

/**
 * The time is read once, so all projects of one call share it.
 */
export const moveToTrash = (ids: readonly string[]) =>
  change(
    ids,
    { deletedAt: nowIso() },
    say('trashed', ids.length, '{name} moved to the trash', '{count} projects moved to the trash'),
  )

/**
 * Leaves `archived` and `folderId` alone: a project archived before it was trashed comes back
 * archived.
 */
export const restore = (ids: readonly string[]) =>
  change(
    ids,
    { deletedAt: null },
    say('restored', ids.length, '{name} restored', '{count} projects restored'),
  )

export const moveTo = (ids: readonly string[], folderId: string | null) =>
  change(ids, { folderId }, say('moved', ids.length, '{name} moved', '{count} projects moved'))
