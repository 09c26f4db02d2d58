import type { AppState } from '@/types'
import { mapIds } from '../normalizers/mapIds'
import type { Migration } from './index'

export const TEXT_IDS_VERSION = 251

/** Early versions counted their records. What refers to one has to change with it, or the link is lost. */
export const migrateTextIds = (state: AppState): Partial<AppState> =>
  mapIds(state, (id) => (typeof id === 'number' ? String(id) : id))

/** Writes ids as texts that an early version had counted, and whatever refers to them. */
export default { version: TEXT_IDS_VERSION, migrate: migrateTextIds } satisfies Migration
