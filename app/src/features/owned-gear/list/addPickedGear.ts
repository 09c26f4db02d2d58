/*
 * Adds the picked devices to the owned gear in one call and tells the user about it in toasts.
 * What is owned already has to be read before the adding, since afterwards the new items would be
 * found as well.
 */
import { addOwnedGear, gearOfDevice } from '@/core/owned-gear'
import { getRecords } from '@/core/records'
import { isOwnedGearDeleted, libraryIdOf } from '@/data/owned-gear'
import { ownedGear } from '@/data/records/ownedGear'
import { translate, translatePlural } from '@/i18n'
import type { PickedDevice } from '@/shared/components/DevicePicker'
import { showToast } from '@/shared/services/showToast'

/** Adds an item for each chosen device, and says what was there before. Answers the ids of the new ones. */
export function addPickedGear(picked: readonly PickedDevice[]): string[] {
  const owned = new Set(
    getRecords(ownedGear)
      .filter((item) => !isOwnedGearDeleted(item))
      .map(libraryIdOf),
  )
  // A pick from the library is looked up by its device id; one without a device counts as owned if
  // it carries a record.
  const twice = picked.filter(({ device, ownedGear: record }) => (device ? owned.has(device.id) : record))
  const added = addOwnedGear(
    picked.map(({ device, name, quantity }) => ({
      ...(device ? gearOfDevice(device) : { label: name }),
      quantity,
    })),
  )
  if (twice.length) {
    showToast({
      message: translate('ownedGear.inInventory', 'Already in inventory: {names}. Adding another unit.', {
        names: twice.map(({ name }) => name).join(', '),
      }),
    })
  }
  // A single duplicate gets both toasts. Three picks with one duplicate among them get only the
  // toast above.
  if (added.length === 1 || !twice.length) {
    showToast({
      message: translatePlural('ownedGear.added', added.length, {
        one: 'Item added — fill in details',
        other: '{count} items added — fill in details for each',
      }),
    })
  }
  return added.map(({ id }) => id)
}
