import { list, mapList } from '@/shared/utils/shape'
import type { AppState } from '@/types'
import { scrubLensNamesFromProject } from '../normalizers/gearListNormalizer'
import { scrubLensNamesFromProjectVersions } from '../normalizers/versionHistoryNormalizer'
import type { Migration } from './index'

export const LENS_NAMES_VERSION = 251

/** Runs only once: what stands in those rows today was written by a person, and comes back at the next start. */
export const migrateLensNames = (state: AppState): Partial<AppState> =>
  scrubLensNamesFromProjectVersions({
    ...state,
    projects: mapList(list(state.projects), scrubLensNamesFromProject),
  })

/** Takes the names of lenses out of rows for other gear, where an early version had written them. */
export default { version: LENS_NAMES_VERSION, migrate: migrateLensNames } satisfies Migration
