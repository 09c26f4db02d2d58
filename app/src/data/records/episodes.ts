import { nameOf, withFields, withShapes } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

/** An episode of a series. */
export interface Episode {
  id: string
  project_id: string
  /** Number of the episode; no other episode of the project has it. */
  number?: number
  name: string
  deleted?: boolean
  created_at?: string
  updated_at?: string
}

declare module '@/types/appState' {
  interface AppState {
    episodes: InState<typeof episodes>
  }
}

export const episodes = recordList<Episode>('episodes', {
  partOf: 'project_id',
  historyOf: ({ project_id }) => project_id,
  editedAt: 'updated_at',
  refersTo: { project_id: 'projects' },
  read: (stored) =>
    withFields(withShapes<Episode>(stored, { number: 'number' }), { name: nameOf(stored.name) }),
})
