import { dayNumber } from '@common/wallTime'
import { type GearTitle, ownedGearTitle } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { toIsoDay } from '@/shared/utils/dates'
import type { Project } from '@/types'
import { collectGearOwnership } from './gearOwnership'
import { readReturnList, returnListKinds } from './returnLists'

export interface MissingItem {
  projectId: string
  projectName: string
  /** The row of the return checklist. */
  rowId: string
  name: string
  /** Who is waiting for it. */
  houseName?: string
  finalizedAt: string
  /** 1 on the day on which the return was finalised. */
  dayCount: number
}

/** From this day on a missing item has to be settled. */
export const overdueFromDay = 7

/** 1 on that day itself, 2 on the next. */
export const dayCountFrom = (date: string, now: number): number =>
  dayNumber(toIsoDay(now)) - dayNumber(toIsoDay(date)) + 1

interface MissingOptions {
  projects: readonly Project[]
  ownedGear?: readonly OwnedGearItem[]
  titleOf?: GearTitle
  rentalHouses?: readonly Pick<UserRentalHouse, 'id' | 'name'>[]
  now?: number
  readList?: typeof readReturnList
}

/** What never came back and stands on no invoice yet. Everything that counts or names missing items asks here. */
export function findMissingItems({
  projects,
  ownedGear = [],
  titleOf = ownedGearTitle,
  rentalHouses = [],
  now = Date.now(),
  readList = readReturnList,
}: MissingOptions): MissingItem[] {
  return projects.flatMap((project) =>
    returnListKinds.flatMap((kind) => {
      const list = project.returnLists?.[kind] ?? readList(kind, project.id)
      if (!list?.isFinalized || !list.finalizedAt) return []
      const { finalizedAt } = list
      const missing = list.items.filter(({ condition, invoicedAt }) => condition === 'missing' && !invoicedAt)
      if (!missing.length) return []
      const { itemNameByOwnedGearId, rentalHouseByRowId } = collectGearOwnership(project)
      const items = [...project.categories, ...project.temporaryGear].flatMap((category) => category.items)
      return missing.map(({ id: rowId, row }): MissingItem => {
        const owned = ownedGear.find(({ id }) => id === rowId)
        const houseId = rentalHouseByRowId.get(rowId) ?? row?.houseId
        return {
          projectId: project.id,
          projectName: project.name,
          rowId,
          name:
            kind === 'owned'
              ? itemNameByOwnedGearId.get(rowId) || (owned ? titleOf(owned) : '') || row?.name || rowId
              : (items.find(({ id }) => rowId.startsWith(`${id}:`))?.name ?? row?.name ?? rowId),
          houseName: rentalHouses.find(({ id }) => id === houseId)?.name,
          finalizedAt,
          dayCount: dayCountFrom(finalizedAt, now),
        }
      })
    }),
  )
}

export const isOverdue = ({ dayCount }: MissingItem): boolean => dayCount >= overdueFromDay
