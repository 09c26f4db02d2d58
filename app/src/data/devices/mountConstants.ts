const BATTERY_MOUNT_ALIASES: Record<string, readonly string[]> = {
  'V-Mount': ['V-Lock', 'V-Mount'],
  'Gold-Mount': ['Anton Bauer', 'Gold-Mount', 'Gold Mount'],
  'B-Mount': ['B-Mount', 'ARRI B-Mount'],
}

const batteryMounts = new Map(
  Object.entries(BATTERY_MOUNT_ALIASES).flatMap(([mount, aliases]) =>
    aliases.map((alias) => [alias.toLowerCase(), mount]),
  ),
)

/** One name for the mounts that makers call differently; "" for none. */
export function normalizeBatteryMount(mount: unknown): string {
  const name = typeof mount === 'string' ? mount.trim() : ''
  return batteryMounts.get(name.toLowerCase()) ?? name.toUpperCase()
}

/** From each mount to the sensor, in millimetres. A lens made for a longer way leaves room for an adapter. */
const FLANGE_DISTANCE_MAP = new Map(
  Object.entries({
    PV: 57.15,
    PL: 52,
    B4: 48,
    LPL: 44,
    EF: 44,
    F: 46.5,
    SP: 52,
    M: 27.8,
    L: 20,
    RF: 20,
    'E-MOUNT': 18,
    MFT: 19.25,
    X: 17.7,
    Z: 16,
    XPL: 60,
    DL: 12,
  }),
)

export const normalizeLensMount = (mount: string): string => mount.trim().toUpperCase()

/** Nominal, in mm; undefined for a mount that nobody noted. */
export const flangeDistanceOf = (mount: string): number | undefined =>
  FLANGE_DISTANCE_MAP.get(normalizeLensMount(mount))

/** The lens mounts whose flange distance is known, as the catalogue writes them. */
export const lensMounts: readonly string[] = [...FLANGE_DISTANCE_MAP.keys()].map((mount) =>
  mount === 'E-MOUNT' ? 'E-mount' : mount,
)

export function isAdaptable(lensMount: string, cameraMount: string): boolean {
  const lens = flangeDistanceOf(lensMount)
  const camera = flangeDistanceOf(cameraMount)
  return lens !== undefined && camera !== undefined && lens >= camera
}

/** Highest first. */
const sdiTypes = ['12G-SDI', '6G-SDI', '3G-SDI', 'HD-SDI', 'SDI']

/** The signals that an input takes: its own and every lower one. */
const SDI_COMPATIBILITY: Record<string, readonly string[]> = Object.fromEntries(
  sdiTypes.map((type, place) => [type, sdiTypes.slice(place)]),
)

/** The SDI type of a port, "HDMI" for every kind of that, and "" for anything else. */
function videoSignal(port: string): string {
  const name = port.trim().toUpperCase()
  if (name.includes('HDMI')) return 'HDMI'
  if (!name.includes('SDI')) return ''
  return sdiTypes.find((type) => name.includes(type.replace('-SDI', ''))) ?? 'SDI'
}

export interface SignalVerdict {
  compatible: boolean
  /** The output sends more than the input takes; it has to be set lower. */
  degraded: boolean
}

export function checkSignalCompatibility(output?: string | null, input?: string | null): SignalVerdict {
  const from = videoSignal(output ?? '')
  const to = videoSignal(input ?? '')
  const isHdmi = from === 'HDMI' && to === 'HDMI'
  const compatible = isHdmi || !!SDI_COMPATIBILITY[to]?.includes(from)
  return { compatible, degraded: !compatible && !!SDI_COMPATIBILITY[from]?.includes(to) }
}
