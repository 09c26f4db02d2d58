import type { RentalHouseMerge } from '@/data/records/rentalHouseMergeMap'
import { type UserRentalHouse, userRentalHouses } from '@/data/records/userRentalHouses'
import { mapRecords, rowsOf } from '@/shared/utils/shape'
import type { AppState, Project } from '@/types'
import { dedupeRentalHouses } from '../normalizers/dedupeRentalHouses'
import readProject from '../records/readers/projects'
import type { Migration } from './index'

const version = 252

/** Earlier versions wrote a house down once more whenever a row named it. */
export function migrateDedupeRentalHouses(state: AppState | null | undefined): Partial<AppState> {
  if (!state) return { version }
  const { projects, preferences } = state
  const merged = dedupeRentalHouses(
    // A damaged row keeps nothing out.
    mapRecords<UserRentalHouse>(state.userRentalHouses, (house) => userRentalHouses.read?.(house) ?? house),
    rowsOf<RentalHouseMerge>(state.rentalHouseMergeMap),
    { projects: mapRecords<Project>(projects, readProject), preferences },
    { includeFuzzy: false, reason: 'migrate-v252-dedupe-rental-houses' },
  )
  return { ...merged, preferences: merged.preferences ?? preferences, version } as Partial<AppState>
}

export default { version, migrate: migrateDedupeRentalHouses } satisfies Migration
