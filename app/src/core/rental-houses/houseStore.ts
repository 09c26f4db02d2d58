import {
  addRecord,
  getRecord,
  getRecords,
  getSingle,
  inOneStep,
  removeRecord,
  updateRecord,
  updateRecords,
  updateSingle,
} from '@/core/records'
import type { Changes } from '@/data/changes'
import { dedupeRentalHouses } from '@/data/normalizers/dedupeRentalHouses'
import { leadToHouses } from '@/data/normalizers/leadToHouses'
import { isLiveProject } from '@/data/projects'
import { preferences } from '@/data/records/preferences'
import { projects } from '@/data/records/projects'
import { rentalHouseMergeMap } from '@/data/records/rentalHouseMergeMap'
import { type UserRentalHouse, userRentalHouses } from '@/data/records/userRentalHouses'
import {
  type HouseFields,
  keepNameOfHouse,
  lateKeyOf,
  mergeHouses,
  projectsOfHouse,
} from '@/data/rental-houses'
import { nowIso } from '@/shared/utils/plain'
import type { Project } from '@/types'

/** No project's undo history takes these steps: `takeBack` undoes them from where they were made. */
const apart = { isAutomatic: true }
/** Where a row stands for another house, the project does not count as edited. */
const asReferences = { ...apart, skipLocked: true, keepEditTime: true }

export const addRentalHouse = (fields: Omit<UserRentalHouse, 'id'>): UserRentalHouse =>
  addRecord(userRentalHouses, { created_at: nowIso(), isUserCreated: true, ...fields }, apart)

export const updateRentalHouse = (id: string, fields: Partial<UserRentalHouse>): Changes =>
  inOneStep(() => void updateRecord(userRentalHouses, id, fields, apart), apart)

/** A house of the directory is stored as soon as it is needed: rows of gear lists name it by its id. */
export function keepRentalHouse(house: UserRentalHouse): UserRentalHouse {
  return (
    getRecord(userRentalHouses, house.id) ??
    addRecord(userRentalHouses, { ...house, created_at: nowIso() }, apart)
  )
}

/** Adds houses from a file. Of one that is known `into` keeps what it says, and learns the rest. */
export const importRentalHouses = (
  houses: readonly { fields: HouseFields; into: UserRentalHouse | undefined }[],
): Changes =>
  inOneStep(() => {
    for (const { fields, into } of houses) {
      if (!into) addRentalHouse(fields)
      else {
        const { id } = keepRentalHouse(into)
        const found = { ...fields, id, isUserCreated: true }
        updateRecord(userRentalHouses, id, (house) => mergeHouses([house, found]) ?? house, apart)
      }
    }
  }, apart)

/** Notes with the house how late its gear came: colleagues see the appointment, and this is nothing for them. */
export const noteLateDays = (id: string, projectId: string, days: number | null): void =>
  void updateRecord(
    userRentalHouses,
    id,
    (house) => {
      const { [lateKeyOf(projectId)]: _, ...others } = house.late_days ?? {}
      return { ...house, late_days: days ? { ...others, [lateKeyOf(projectId)]: days } : others }
    },
    apart,
  )

export const starRentalHouse = (house: UserRentalHouse): Changes =>
  inOneStep(() => {
    const { id, favorite } = keepRentalHouse(house)
    updateRecord(userRentalHouses, id, { favorite: !favorite }, apart)
  }, apart)

/** Where a house supplies something: worth knowing before it is deleted. */
export const findHouseUses = (id: string): Project[] =>
  projectsOfHouse(getRecords(projects).filter(isLiveProject), id)

/**
 * Deletes a house. What it supplies comes from its successor from then on; without one the rows keep the name of the
 * house that is gone.
 */
export const deleteRentalHouse = (id: string, successor?: UserRentalHouse): Changes =>
  inOneStep(() => {
    const house = getRecord(userRentalHouses, id)
    if (!house) return
    const successorId = successor && keepRentalHouse(successor).id
    if (successorId) {
      // Devices that have not heard of this yet may still name the old one.
      const merge = {
        id,
        from_house_id: id,
        to_house_id: successorId,
        merged_at: nowIso(),
        reason: 'deleted',
      }
      removeRecord(rentalHouseMergeMap, id, apart)
      addRecord(rentalHouseMergeMap, merge, apart)
    }
    updateRecords(
      projects,
      (all) =>
        successorId ? leadToHouses(all, new Map([[id, successorId]])) : keepNameOfHouse(all, id, house.name),
      asReferences,
    )
    removeRecord(userRentalHouses, id, apart)
  }, apart)

/** Joins houses that are surely one, such as those that two devices have written down. */
export const tidyRentalHouses = (): Changes =>
  inOneStep(() => {
    const tidied = dedupeRentalHouses(
      getRecords(userRentalHouses),
      getRecords(rentalHouseMergeMap),
      { projects: getRecords(projects), preferences: getSingle(preferences) },
      { reason: 'equal' },
    )
    updateRecords(userRentalHouses, () => tidied.userRentalHouses, apart)
    updateRecords(rentalHouseMergeMap, () => tidied.rentalHouseMergeMap, apart)
    updateRecords(projects, () => tidied.projects, asReferences)
    if (tidied.preferences) updateSingle(preferences, () => tidied.preferences ?? {}, apart)
  }, apart)
