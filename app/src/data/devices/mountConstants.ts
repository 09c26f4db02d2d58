const batteryMountAliases: Record<string, readonly string[]> = {
  'V-Mount': ['V-Lock', 'V-Mount'],
  'Gold-Mount': ['Anton Bauer', 'Gold-Mount', 'Gold Mount'],
  'B-Mount': ['B-Mount', 'ARRI B-Mount'],
}

const batteryMounts = new Map(
  Object.entries(batteryMountAliases).flatMap(([mount, aliases]) =>
    aliases.map((alias) => [alias.toLowerCase(), mount]),
  ),
)

/** One name for the mounts that makers call differently; "" for none. */
export function normalizeBatteryMount(mount: unknown): string {
  const name = typeof mount === 'string' ? mount.trim() : ''
  return batteryMounts.get(name.toLowerCase()) ?? name.toUpperCase()
}

/** From the mount to the sensor, in millimetres. A lens made for a longer way leaves room for an adapter. */
const flangeDistances = new Map(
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

export function isAdaptable(lensMount: string, cameraMount: string): boolean {
  const lens = flangeDistances.get(normalizeLensMount(lensMount))
  const camera = flangeDistances.get(normalizeLensMount(cameraMount))
  return lens !== undefined && camera !== undefined && lens >= camera
}

/** Highest first; plain SDI comes last. */
const sdiMarks = ['12G', '6G', '3G', 'HD']

interface VideoSignal {
  family: 'hdmi' | 'sdi' | 'other'
  /** Place among the SDI signals: an input takes its own and every lower one. */
  tier: number
}

function videoSignal(port: string): VideoSignal {
  const name = port.trim().toUpperCase()
  if (name.includes('HDMI')) return { family: 'hdmi', tier: 0 }
  if (!name.includes('SDI')) return { family: 'other', tier: 0 }
  const place = sdiMarks.findIndex((mark) => name.includes(mark))
  return { family: 'sdi', tier: place < 0 ? 0 : sdiMarks.length - place }
}

export interface SignalVerdict {
  compatible: boolean
  /** The output sends more than the input takes; it has to be set lower. */
  degraded: boolean
}

export function checkSignalCompatibility(output?: string | null, input?: string | null): SignalVerdict {
  const neither = { compatible: false, degraded: false }
  if (!output || !input) return neither
  const [from, to] = [videoSignal(output), videoSignal(input)]
  if (from.family !== to.family || from.family === 'other') return neither
  return { compatible: from.tier <= to.tier, degraded: from.tier > to.tier }
}
