import { dayNumber } from '@common/wallTime'
import { loadDeviceCatalog, toLibraryItems, withStockOverrides } from '@/core/devices/catalogParts'
import { getRecords, getSingle } from '@/core/records'
import { needBackendClient } from '@/data/backendClient'
import { countUnitsAway } from '@/data/calendar'
import { deviceLibrary } from '@/data/records/deviceLibrary'
import { gearSets } from '@/data/records/gearSets'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { rentalHouseMergeMap } from '@/data/records/rentalHouseMergeMap'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { shareSettings } from '@/data/records/shareSettings'
import { type UserRentalHouse, userRentalHouses } from '@/data/records/userRentalHouses'
import { rentalsAhead } from '@/data/rental'
import { isSelfHouse, makeHouseResolver } from '@/data/rental-houses'
import {
  fetchOwnCatalogues,
  moveCatalogue,
  type OwnCatalogue,
  removeCatalogue,
} from '@/data/rental-houses/services/catalogues'
import { publishRentalCatalog } from '@/data/rental-houses/services/publishRentalCatalog'
import { getUserCurrency } from '@/shared/utils/currency'
import { toIsoDay } from '@/shared/utils/dates'
import type { LibraryItem } from '@/types'
import { getSelfHouse } from './selfHouse'

/** Own devices first. Throws while the catalogue is out of reach: gear would lose its names. */
async function readDevices(): Promise<readonly LibraryItem[]> {
  const { items = [], stockOverrides } = getSingle(deviceLibrary)
  const catalog = await loadDeviceCatalog()
  if (!Object.keys(catalog).length) throw new Error('The device catalogue is not here yet')
  return [...items, ...toLibraryItems(withStockOverrides(catalog, stockOverrides))]
}

interface Access {
  publicEnabled?: boolean
  sharedUserIds?: readonly string[]
}

/** Numbers alone: whose projects and renters these are stays on the device. */
function readUnitsAway() {
  const today = toIsoDay()
  const ahead = rentalsAhead(getRecords(rentalTransactions), today)
  return countUnitsAway(getRecords(projects), ahead, dayNumber(today))
}

/** Publishes a house as it is now, and may change who sees it. Throws where the server refuses. */
export async function publishHouse(
  uid: string,
  house: UserRentalHouse,
  access: Access & { knownHash?: string } = {},
): Promise<OwnCatalogue | null> {
  const answer = await publishRentalCatalog({
    uid,
    house,
    ...access,
    deviceLibrary: await readDevices(),
    ownedGear: getRecords(ownedGear),
    gearSets: getRecords(gearSets),
    currency: getUserCurrency(),
    unitsAway: house.catalogFreeDays ? readUnitsAway() : undefined,
    client: await needBackendClient(),
  })
  if (answer && 'error' in answer) throw new Error(answer.error)
  return answer
}

/**
 * Brings everything that is shared to the state of this device, and takes away what belonged to a house that is gone.
 * Only for a device that has all that the server has.
 */
export async function publishCatalogues(uid: string): Promise<void> {
  const client = await needBackendClient()
  const catalogues = new Map((await fetchOwnCatalogues(client)).map((own) => [own.houseId, own]))
  const self = getSelfHouse()
  const houses = new Map(
    [...getRecords(userRentalHouses), ...(self ? [self] : [])].map((house) => [house.id, house]),
  )
  // Who took over a deleted house's rows has nothing to do with its page.
  const merges = getRecords(rentalHouseMergeMap).filter(({ reason }) => reason !== 'deleted')
  const resolve = makeHouseResolver(merges, (id) => houses.has(id))
  for (const own of [...catalogues.values()]) {
    if (houses.has(own.houseId) || isSelfHouse({ id: own.houseId })) continue
    const heir = resolve(own.houseId)
    catalogues.delete(own.houseId)
    if (heir === own.houseId || catalogues.has(heir)) await removeCatalogue(client, own.houseId)
    else {
      await moveCatalogue(client, own.houseId, heir)
      catalogues.set(heir, { ...own, houseId: heir })
    }
  }
  const isForColleagues = getRecords(shareSettings).some((row) => row.share_owned_gear)
  for (const house of houses.values()) {
    const own = catalogues.get(house.id)
    if (own?.publicEnabled || own?.sharedUserIds.length || (house === self && isForColleagues))
      await publishHouse(uid, house, { knownHash: own?.contentHash })
  }
}
