import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import type { Category, Project, ProviderAssignment } from '@/types'
import { mapSuppliers } from './mapSuppliers'

type Houses = ReadonlyMap<string, Pick<UserRentalHouse, 'color'>>

function inColorOfHouse(supplier: ProviderAssignment, houses: Houses): ProviderAssignment {
  const house = supplier.type === 'rental' ? houses.get(supplier.rentalHouseIds?.[0] ?? '') : undefined
  if (!house) return supplier
  const { color } = house
  if (color) {
    return supplier.isOwnColor && supplier.color === color
      ? supplier
      : { ...supplier, color, isOwnColor: true }
  }
  if (!supplier.isOwnColor) return supplier
  const { color: _color, isOwnColor: _isOwnColor, ...plain } = supplier
  return plain
}

/**
 * The project with the colours that the user has given to rental houses. Colleagues don't have these houses, so the colours
 * travel with the rows. The same project where nothing changes.
 */
export function withHouseColors(project: Project, houses: Houses): Project {
  let isChanged = false
  const paint = (categories: Category[]) =>
    mapSuppliers(categories, (supplier) => {
      const next = inColorOfHouse(supplier, houses)
      isChanged ||= next !== supplier
      return next
    })
  const categories = paint(project.categories)
  const temporaryGear = paint(project.temporaryGear)
  return isChanged ? { ...project, categories, temporaryGear } : project
}
