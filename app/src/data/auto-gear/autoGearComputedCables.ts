/*
 * Picks cables and sun hoods for the devices named in a context. For video, the port types of the
 * first camera and of the device must agree on SDI or HDMI, or the device gets no cable. For lens
 * control, the devices are walked as a chain from that camera, and each link is counted towards
 * one cable kind. Sun hoods need no catalogue, only the monitor names.
 */
import { deviceNumber, deviceTable, portTypes } from '@/data/devices'
import type { RequiredItem } from '@/data/projects'
import { nameKey, trimmedText } from '@/shared/utils/shape'
import type { CatalogDevice } from '@/types'
import type { AutoGearContext } from './autoGearContext'
import { type Catalog, lookUp, lookUpIn, monitorTables } from './deviceLookup'

const support = 'Monitoring Support'

const videoCables = { SDI: 'Ultraslim BNC Cable 0.5 m', HDMI: 'Ultraslim HDMI 0.5 m' }

/** How the picture of the first camera gets to a device; SDI goes before HDMI. */
function signalTo(
  device: CatalogDevice | undefined,
  { cameras = [] }: Partial<AutoGearContext>,
  catalog: Catalog,
): keyof typeof videoCables | undefined {
  const upper = (types: string[]) => types.map((type) => type.toUpperCase())
  const outputs = upper(
    portTypes(lookUp(catalog, 'cameras', cameras[0]), 'videoOutputs', ['type', 'portType']),
  )
  const inputs = upper(portTypes(device, 'videoInputs', ['portType', 'type']))
  // A part of the type is enough for SDI, so "3G-SDI" counts, while HDMI below must match the
  // whole type.
  const hasSdi = (types: string[]) => types.some((type) => type.includes('SDI'))
  if (hasSdi(outputs) && hasSdi(inputs)) return 'SDI'
  return outputs.includes('HDMI') && inputs.includes('HDMI') ? 'HDMI' : undefined
}

/** A video cable and a spare for each monitor on the camera. */
export function suggestMonitorCables(context: Partial<AutoGearContext>, catalog: Catalog): RequiredItem[] {
  const { monitors = [] } = context
  return monitors.flatMap((name) => {
    const signal = signalTo(lookUpIn(catalog, monitorTables, name), context, catalog)
    const label = monitors.length > 1 ? name : 'Onboard monitor'
    // An undefined signal may end up in this text, but the next line then drops the item.
    const notes = `${signal} monitor + spare (${label})`
    return signal ? [{ name: videoCables[signal], qty: 2, category: support, notes }] : []
  })
}

/** The same for what sends the picture on. */
export const suggestTransmitterCables = (
  context: Partial<AutoGearContext>,
  catalog: Catalog,
): RequiredItem[] =>
  (context.wireless ?? []).flatMap((name) => {
    const signal = signalTo(lookUpIn(catalog, ['video', 'iosVideo'], name), context, catalog)
    return signal
      ? [{ name: videoCables[signal], qty: 2, category: support, notes: `Video for ${name}` }]
      : []
  })

export function suggestSunHoods({ monitors = [] }: Partial<AutoGearContext>): RequiredItem[] {
  const names = new Map<string, string>()
  for (const name of monitors) {
    // Names with the same key share one hood under the first spelling, and names with an empty key
    // get none.
    if (nameKey(name) && !names.has(nameKey(name))) names.set(nameKey(name), trimmedText(name))
  }
  return [...names.values()].map((name) => ({
    name: 'Sun Hood',
    qty: 1,
    category: support,
    notes: `Sun hood for ${name}`,
  }))
}

const usualLength = 0.5

/** A cable with the same plug at both ends, as near to half a metre as there is. */
function cableBetween(port: string, catalog: Catalog): string | undefined {
  // A cable without a length counts as 0.5 m, so its distance is 0 and it goes before one of 0.3
  // m, which is 0.2 away.
  const distance = (device: unknown) =>
    Math.abs((deviceNumber(device, 'lengthM') ?? usualLength) - usualLength)
  return Object.entries(deviceTable(catalog, 'accessories.cables.fiz'))
    .filter(([, device]) => {
      const ends = portTypes(device, 'connectors')
      // Exactly two ends, both of this port, keep out adapters and splitters.
      return ends.length === 2 && ends.every((end) => end === port)
    })
    .sort(([, a], [, b]) => distance(a) - distance(b))[0]?.[0]
}

/** The motor cable of the maker, or of this series, for motors whose ports nobody wrote down. */
const makersCable = (motor: string, catalog: Catalog): string | undefined =>
  Object.keys(deviceTable(catalog, 'accessories.cables.fiz')).find((name) => {
    const [series = '', ...rest] = nameKey(name).split(' motor')
    // A name without " motor" leaves no rest and is passed over; otherwise the motor's key must
    // begin with what stands before that word.
    return rest.length > 0 && nameKey(motor).startsWith(series)
  })

/** The cables that chain camera, controllers and motors, and a spare of each kind. */
export function suggestFizCables(context: Partial<AutoGearContext>, catalog: Catalog): RequiredItem[] {
  const devicesIn = (table: string) =>
    (context.lensControl ?? []).flatMap((name) => {
      const device = lookUp(catalog, table, name)
      return device ? [{ name, device, ports: portTypes(device, 'fizConnectors') }] : []
    })
  const motors = devicesIn('fiz.motors')
  // Order matters: each device is linked to the ports left by those before it, so controllers come
  // between camera and motors.
  const chain = [...devicesIn('fiz.controllers'), ...motors]
  let ports = portTypes(lookUp(catalog, 'cameras', context.cameras?.[0]), 'fizConnectors')
  const links = new Map<string, number>()
  for (const { name, device, ports: own } of chain) {
    const shared = own.find((port) => ports.includes(port))
    const isMotor = motors.some((motor) => motor.device === device)
    // A shared port decides first. Only a motor with no listed ports falls back on its series;
    // known ports that don't match give no cable.
    const cable = shared
      ? cableBetween(shared, catalog)
      : isMotor && !own.length
        ? makersCable(name, catalog)
        : undefined
    if (cable) links.set(cable, (links.get(cable) ?? 0) + 1)
    // A device without listed ports leaves the earlier ones in force, so the next device is still
    // compared with something.
    if (own.length) ports = own
  }
  // One spare per kind, not per link: two links with the same cable give 3.
  return [...links].map(([name, count]) => ({
    name,
    qty: count + 1,
    category: 'FIZ',
    notes: 'Lens control + spare',
  }))
}
