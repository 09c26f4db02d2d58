import { z } from 'zod'
import { addOwnedGear, gearOfDevice, updateOwnedGear } from '@/core/owned-gear'
import { getRecord } from '@/core/records'
import { countUnits, mostUnits, unitValues, withUnitValue } from '@/data/owned-gear'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { devicesById } from '@/shared/hooks/device/useLibraryDevices'
import type { LibraryItem } from '@/types'
import { ToolError } from '../account/ToolError'
import { defineTool } from '../defineTool'
import { namedBefore } from '../records/before'
import { readDevices } from '../records/devices'
import { need } from '../records/kinds'
import { describeRecord } from '../records/namedRecord'
import { day } from '../records/pages'

const price = z.number().min(0).max(100_000_000).nullable().optional()

const item = z.strictObject({
  id: z.string().optional().describe('An item that is there already. Without it a new one is added'),
  label: z
    .string()
    .trim()
    .min(1)
    .max(500)
    .nullable()
    .optional()
    .describe('What the owner calls it; null for the name of its device'),
  deviceId: z.string().nullable().optional().describe('The device that it is, as "find_devices" answers it'),
  quantity: z.int().min(1).max(mostUnits).optional(),
  serialNumbers: z
    .array(z.string().max(200))
    .max(mostUnits)
    .optional()
    .describe('One for each unit. A new item without quantity has as many units'),
  purchaseDate: day
    .nullable()
    .optional()
    .describe('Of the first unit, and of all that have no day of their own'),
  purchasePrice: price.describe('For one unit, net'),
  replacementValue: price.describe('For one unit'),
  rentPerDay: price.describe('What the owner asks for one unit and day, net'),
  notes: z.string().max(20_000).optional(),
})

/** Only what the assistant has named: everything else of the item stays. */
const fieldsOf = (given: z.infer<typeof item>): Partial<OwnedGearItem> => {
  const { serialNumbers, purchaseDate } = given
  const fields = {
    label: given.label,
    device_library_item_id: given.deviceId,
    quantity: given.quantity,
    quantity_total: given.quantity,
    serial_numbers: serialNumbers,
    serial_number: serialNumbers && (serialNumbers[0] ?? null),
    purchase_date: purchaseDate,
    purchase_price: given.purchasePrice,
    replacement_value: given.replacementValue,
    list_price_per_day: given.rentPerDay,
    notes: given.notes,
  }
  const named = Object.entries(fields).filter(([, value]) => value !== undefined)
  return Object.fromEntries(named.map(([field, value]) => [field, value ?? undefined]))
}

/** The device that the assistant names, or means by its whole name. */
function deviceOf(
  { deviceId, label }: z.infer<typeof item>,
  devices: readonly LibraryItem[],
): LibraryItem | undefined {
  if (deviceId) {
    const found = devicesById(devices).get(deviceId)
    if (found) return found
    throw new ToolError('NOT_FOUND', `There is no device "${deviceId}". Look for it with "find_devices".`)
  }
  const name = label?.toLowerCase()
  return deviceId === undefined && name
    ? devices.find((device) => device.name.toLowerCase() === name)
    : undefined
}

/** Numbers of units that nobody counts would be seen nowhere. */
function checkSerials(serialNumbers: readonly string[] = [], units: number): void {
  if (serialNumbers.length <= units) return
  const counts = `${serialNumbers.length} serial numbers for a quantity of ${units}`
  throw new ToolError('INVALID', `There are ${counts}. Name the right quantity, too.`)
}

/** A new item as its form makes it: with what is known of its device. */
function newItem(given: z.infer<typeof item>, devices: readonly LibraryItem[]): Partial<OwnedGearItem> {
  const device = deviceOf(given, devices)
  if (!device && !given.label) throw new ToolError('INVALID', 'A new item needs a label or a deviceId.')
  const { serialNumbers, quantity = serialNumbers?.length || undefined } = given
  checkSerials(serialNumbers, quantity ?? 1)
  return { ...(device && gearOfDevice(device)), ...fieldsOf({ ...given, quantity }) }
}

/** An item that is called like its device is called like the new one. */
function labelFor(known: OwnedGearItem, given: z.infer<typeof item>, devices: readonly LibraryItem[]) {
  const device = given.deviceId ? deviceOf(given, devices) : undefined
  const before = devicesById(devices).get(known.device_library_item_id ?? '')
  return device && before && known.label === before.name ? { label: device.name } : {}
}

function changesOf(
  known: OwnedGearItem,
  given: z.infer<typeof item>,
  devices: readonly LibraryItem[],
): Partial<OwnedGearItem> {
  // The record keeps the numbers of units that are gone: they may come back as they were.
  const units = given.quantity ?? countUnits(known)
  checkSerials(given.serialNumbers, Math.max(units, known.serial_numbers?.length ?? 0))
  return {
    ...labelFor(known, given, devices),
    ...fieldsOf(given),
    // Where each unit has a day of its own, that of the first one stands in their list, too.
    ...(given.purchaseDate !== undefined &&
      known.purchase_dates?.length &&
      withUnitValue(known, 'purchaseDate', 0, given.purchaseDate ?? '')),
  }
}

/** What this tool can change, under the names that it takes. */
const toldFields = (item: OwnedGearItem) => ({
  label: item.label || null,
  deviceId: item.device_library_item_id ?? null,
  quantity: item.quantity_total ?? item.quantity ?? 1,
  serialNumbers: item.serial_numbers ?? (item.serial_number ? [item.serial_number] : []),
  purchaseDate: unitValues(item, 'purchaseDate')[0] || null,
  purchasePrice: item.purchase_price ?? null,
  replacementValue: item.replacement_value ?? null,
  rentPerDay: item.list_price_per_day ?? null,
  notes: item.notes ?? '',
})

const told = (id: string) => {
  const found = getRecord(ownedGear, id)
  return found ? [{ ...describeRecord(ownedGear, found), id }] : []
}
const answered = z.array(z.looseObject({ id: z.string() }))

export default defineTool({
  title: 'Add or change own gear',
  description:
    'Adds items to what the user owns, or changes those that are named by their ids. null takes a price or a day away.',
  input: z.strictObject({ items: z.array(item).min(1).max(200) }),
  output: z.object({
    items: answered,
    before: answered.describe('What was changed, as it was before: `items` that take it back'),
  }),
  writes: true,
  run: ({ items }, { account, about }) =>
    account.write(async () => {
      const devices = await readDevices()
      const before = items.flatMap((given) => {
        if (!given.id) return []
        const item = need('ownedGear', given.id) as OwnedGearItem
        return { id: item.id, ...namedBefore(given, toldFields(item)) }
      })
      const wanted = items.filter(({ id }) => !id).map((given) => newItem(given, devices))
      for (const given of items) {
        if (!given.id) continue
        const known = need('ownedGear', given.id) as OwnedGearItem
        updateOwnedGear([given.id], changesOf(known, given, devices))
      }
      const added = addOwnedGear(wanted)
      const ids = [...before, ...added].map(({ id }) => id)
      if (ids.length === 1 && ids[0]) about('ownedGear', ids[0])
      return { items: ids.flatMap(told), before }
    }),
})
