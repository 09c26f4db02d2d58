import { nameOf, withFields, withShapes } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

/** A lighting and camera plan; what stands on it are `floorPlanNodes`. */
export interface FloorPlan {
  id: string
  project_id: string
  name: string
  /** The scenes that are shot at the place of this plan. */
  scene_ids?: string[]
  /** Canvas units per metre: a door of 40 is 0.8 m wide at 50. */
  scale_ppm?: number
  sort_index?: string
  deleted?: boolean
  created_at?: string
  updated_at?: string
}

declare module '@/types/appState' {
  interface AppState {
    floorPlans: InState<typeof floorPlans>
  }
}

export const floorPlans = recordList<FloorPlan>('floorPlans', {
  partOf: 'project_id',
  historyOf: ({ project_id }) => project_id,
  editedAt: 'updated_at',
  refersTo: { project_id: 'projects', scene_ids: 'scenes' },
  defaults: () => ({ scene_ids: [], scale_ppm: 50 }),
  read: (stored) =>
    withFields(
      withShapes<FloorPlan>(stored, { scene_ids: 'texts', scale_ppm: 'number', sort_index: 'text' }),
      {
        name: nameOf(stored.name),
      },
    ),
})
