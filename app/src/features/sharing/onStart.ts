import { subscribeToChanges } from '@/core/records'
import type { Change } from '@/data/changes'
import { eventBus } from '@/shared/services/eventBus'
import type { Project } from '@/types'

const archivedIn = (changes: readonly Change[]): Project[] =>
  changes.flatMap(({ key, before, after }) => {
    const [was, is] = [before, after] as (Project | undefined)[]
    return key === 'projects' && was && !was.archived && is?.archived ? [is] : []
  })

let archived: Project[] = []

/** Whoever archives several projects at once changes one after the other. */
function noteArchived(projects: readonly Project[]): void {
  if (!projects.length) return
  if (!archived.length)
    queueMicrotask(() => {
      const all = archived
      archived = []
      void import('./tellOpenLinks').then((module) => module.tellOpenLinks(all))
    })
  archived.push(...projects)
}

/** Invitations, removals and open questions reach people on any page. Nothing of it loads before the server tells of one. */
export default function listenForSharing(): void {
  const load = () => import('./announceSharing')
  eventBus.subscribe('collab:invites-changed', () => void load().then((module) => module.announceInvites()))
  // Before the project goes: removing its files takes seconds, in which the page may be closed.
  eventBus.subscribe(
    'COLLAB.ACCESS_REVOKING',
    (event) => void load().then((module) => module.announceRemoval(event)),
  )
  eventBus.subscribe(
    'COLLAB.EDITS_SET_ASIDE',
    (event) => void load().then((module) => module.announceLostRight(event)),
  )
  subscribeToChanges((changes, { received }) => {
    if (!received) noteArchived(archivedIn(changes))
    const asked = changes.filter(({ key }) => key === 'syncQuestions')
    if (asked.length) void load().then((module) => module.announceQuestions(asked))
    const shared = changes.filter(({ key }) => key === 'sharedProjects')
    if (!shared.length) return
    void load().then(async (module) => {
      await module.announceEnds(shared)
      await module.announceLosses(shared)
      await module.forgetRemovals(shared)
    })
  })
}
