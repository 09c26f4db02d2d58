/*
 * Keeps a list of project ids per user, in state and in storage, and turns it into the projects to
 * show. The address tells which project is open; an effect puts its id in front, and a second
 * effect writes the changed list. State carries the storage key it belongs to, and both effects
 * compare that key before they touch a list, so that lists of two users never mix.
 */
import { useEffect, useMemo, useState } from 'react'
import { useLocation } from 'react-router'
import { appStorage } from '@/shared/services/settings'
import type { Project } from '@/types'

const baseKey = 'recentProjects'
const longestList = 10

type RecentProject = Pick<Project, 'id' | 'slug' | 'archived' | 'deletedAt'>

function readList(key: string): string[] | null {
  const text = appStorage.get(key)
  if (text === null) return null
  try {
    const list: unknown = JSON.parse(text)
    return Array.isArray(list) ? list.filter((id) => typeof id === 'string') : []
  } catch {
    // Text that cannot be parsed counts as an empty list, not as a missing one, so the shared list
    // is not taken over in its place.
    return []
  }
}

const writeList = (key: string, ids: readonly string[]) => appStorage.set(key, JSON.stringify(ids))

/** An older version kept one list for everybody; the first to come takes it over. */
function loadFirstList(key: string): string[] {
  const own = readList(key)
  if (own) return own
  const shared = readList(baseKey)
  if (shared) writeList(key, shared)
  return shared ?? []
}

function projectIdAt(pathname: string, projects: readonly RecentProject[]): string | undefined {
  const match = /^\/(project|p)\/([^/]+)/.exec(pathname)
  if (!match?.[2]) return undefined
  // The long address holds the id itself. The short one may hold a slug or an id and needs the
  // loaded projects; until one matches, nothing is noted.
  if (match[1] === 'project') return match[2]
  return projects.find(({ slug, id }) => slug === match[2] || id === match[2])?.id
}

const noProjects: readonly never[] = []

/** The projects that this user opened last, the latest first. */
export function useRecentProjects<T extends RecentProject>(
  projects: readonly T[] = noProjects,
  user?: { id?: string; email?: string } | null,
): { recentProjects: T[] } {
  const { pathname } = useLocation()
  const key = `${baseKey}_v2_${user?.id ?? 'anonymous'}`
  const [list, setList] = useState(() => ({ key, ids: loadFirstList(key) }))
  // Another user's list must not be seen, nor written under this key.
  const current = list.key === key ? list : { key, ids: readList(key) ?? [] }
  // Setting state while rendering makes React render again at once; this pass already works with
  // the right list.
  if (current !== list) setList(current)

  const openId = projectIdAt(pathname, projects)
  useEffect(() => {
    if (openId === undefined) return
    setList((before) => {
      // Answering the same object tells React that nothing changed.
      if (before.key !== key || before.ids[0] === openId) return before
      // With c, a, b in the list, opening b gives b, c, a: the id moves and is not doubled. The
      // oldest falls out beyond ten.
      return { key, ids: [openId, ...before.ids.filter((id) => id !== openId)].slice(0, longestList) }
    })
  }, [openId, key])

  useEffect(() => {
    // An empty list is not written, nor one that storage already holds.
    if (list.key === key && list.ids.length && list.ids.join() !== readList(key)?.join())
      writeList(key, list.ids)
  }, [list, key])

  const email = user?.email
  useEffect(() => {
    if (email) appStorage.remove(`${baseKey}_v2_${email}`)
  }, [email])

  const recentProjects = useMemo(() => {
    const byId = new Map(projects.map((project) => [project.id, project]))
    // Ids of archived, deleted or unknown projects are skipped here but stay in the list, so a
    // project made active again is back in its place.
    return current.ids.flatMap((id) => {
      const project = byId.get(id)
      return project && !project.archived && !project.deletedAt ? project : []
    })
  }, [projects, current.ids])
  return { recentProjects }
}
