import { catalogRows, deviceValue, getLoadedDeviceCatalog, typesIn } from '@/data/devices'
import { isEqual } from '@/shared/utils/difference'
import { isRecord, ownValue } from '@/shared/utils/plain'
import type { LibraryItem, OpenRecord } from '@/types'

/** The form shows the parts of the field `power` as attributes, each under a name that nobody can type. */
const partOf: Readonly<Record<string, string>> = {
  power_input: 'input',
  power_plates: 'batteryPlateSupport',
  power_outputs: 'powerDistributionOutputs',
}

export const socketNames = Object.keys(partOf)

export type Sockets = Record<string, OpenRecord[]>

/** A copy has the sockets of its stock device until somebody changes them. */
function powerOf({ power, stockDeviceId }: LibraryItem): unknown {
  if (isRecord(power) || !stockDeviceId) return power
  return deviceValue(catalogRows(getLoadedDeviceCatalog() ?? {}).get(stockDeviceId)?.row, 'power')
}

/** The catalogue writes sockets that share a voltage as one, with a list of types. */
function socketsIn(part: unknown): OpenRecord[] {
  return [part ?? []].flat().flatMap((entry): OpenRecord[] => {
    const types = typesIn([entry])
    const rest = isRecord(entry) ? entry : {}
    if (types.length === 0) return Object.values(rest).some(Boolean) ? [rest] : []
    return types.map((type) => ({ ...rest, type }))
  })
}

export function socketsOf(device: LibraryItem): Sockets {
  const power = powerOf(device)
  return Object.fromEntries(
    Object.entries(partOf).map(([name, part]) => [name, socketsIn(ownValue(power, part))]),
  )
}

/** The device with the sockets of its form. An empty list stays, as it hides what the stock device has. */
export function withSockets(device: LibraryItem, sockets: Sockets): LibraryItem {
  if (isEqual(socketsOf(device), sockets)) return device
  const power = Object.entries(partOf).map(([name, part]) => [part, sockets[name] ?? []])
  return { ...device, power: Object.fromEntries(power) }
}
