import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { isRecord } from '@/shared/utils/plain'
import { text } from '@/shared/utils/shape'
import { houseDirectory } from './houseDirectory'

interface HouseOption {
  name: string
  details: string
  value: string
}

const joined = (...parts: unknown[]) => parts.map(text).filter(Boolean).join(' | ')

/** The one text by which a field remembers a house. */
export function formatRentalHouseOption(house: unknown): string {
  if (!isRecord(house)) return house === '[object Object]' ? '' : text(house)
  return text(house.value) || joined(house.name, house.details)
}

export const toRentalHouseOptions = (houses: readonly Partial<UserRentalHouse>[]): HouseOption[] =>
  houses.flatMap(({ name, address, phone }) => {
    const details = joined(address, phone)
    return name ? { name, details, value: formatRentalHouseOption({ name, details }) } : []
  })

/** The houses of the directory, for fields that keep a text. */
export const rentalHouseOptions: readonly HouseOption[] = toRentalHouseOptions(houseDirectory)
