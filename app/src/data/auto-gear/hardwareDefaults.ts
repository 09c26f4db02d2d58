import { isRecord, ownValue } from '@/shared/utils/plain'
import type { CameraPackage, HardwareDefaults } from '@/types'
import { lensControlOf } from './packageContext'

export const builtInHardware: Readonly<HardwareDefaults> = {
  smallMonitorBattery: '',
  largeMonitorBattery: '',
  defaultSmallMonitor: 'SmallHD Ultra 7',
  defaultLargeMonitor: 'SmallHD Cine 18',
  defaultFocusMonitor: 'TV Logic F7HS',
  defaultIosVideo: 'Teradek - Serv 4K v2',
}

export const hardwareFields = Object.keys(builtInHardware) as (keyof HardwareDefaults)[]

const trimmed = (source: unknown, field: string): string => {
  const value = ownValue(source, field)
  return typeof value === 'string' ? value.trim() : ''
}

/** Whether a package uses its own devices instead of the user's. */
export function overridesHardware(preferences: unknown): boolean {
  if (!isRecord(preferences)) return false
  const { overrideHardwareDefaults: flag } = preferences
  return typeof flag === 'boolean' ? flag : hardwareFields.some((field) => trimmed(preferences, field))
}

/** One source for all six: what the winning one leaves empty is built in, never taken from the other. */
export function resolveHardwareDefaults(preferences: unknown, globalDefaults: unknown): HardwareDefaults {
  const source = overridesHardware(preferences) ? preferences : globalDefaults
  return Object.fromEntries(
    hardwareFields.map((field) => [field, trimmed(source, field) || builtInHardware[field]]),
  ) as unknown as HardwareDefaults
}

/**
 * Where whoever pulls a camera's focus sees its picture; nobody needs one without remote control. The built-in one is
 * there only if the gear list has it.
 */
export function focusMonitorOf(
  cameraPackage: CameraPackage,
  globalDefaults: unknown,
  isListed: (name: string) => boolean = () => false,
): string {
  if (!lensControlOf(cameraPackage).length) return ''
  const { powerPrefs } = cameraPackage
  const chosen = trimmed(overridesHardware(powerPrefs) ? powerPrefs : globalDefaults, 'defaultFocusMonitor')
  const { defaultFocusMonitor: builtIn } = builtInHardware
  return chosen || (isListed(builtIn) ? builtIn : '')
}
