import { withShapes } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

/** A script as it was imported. */
export interface Script {
  id: string
  project_id: string
  /** The episode that was open when the script was imported. */
  episode_id?: string | null
  /** Number of the episode, as older scripts have it. */
  episode_number?: number
  /** Name of the file, or "" for typed text. */
  name?: string
  text?: string
  deleted?: boolean
  created_at?: string
  updated_at?: string
}

declare module '@/types/appState' {
  interface AppState {
    scripts: InState<typeof scripts>
  }
}

export const scripts = recordList<Script>('scripts', {
  texts: { text: 'lines' },
  partOf: 'project_id',
  historyOf: ({ project_id }) => project_id,
  editedAt: 'updated_at',
  refersTo: { project_id: 'projects', episode_id: 'episodes' },
  read: (stored) => withShapes(stored, { name: 'text', text: 'text', episode_number: 'number' }),
})
