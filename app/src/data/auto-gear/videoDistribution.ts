import { trimmedText } from '@/shared/utils/shape'
import { largestSmallMonitor, type MonitorSize } from './deviceLookup'

const iosVideo = 'IOS Video'

/** Who gets the camera's picture. The stored value is the text itself. */
export const VIDEO_DISTRIBUTION: readonly string[] = [
  'Director Monitor 7" handheld',
  'Director Monitor 17"',
  'DoP Monitor 7" handheld',
  'Gaffer Monitor 7" handheld',
  'Script Monitor 7" handheld',
  'Client Monitor 17"',
  'Video Village Monitor 17"',
  iosVideo,
]

export const isIosVideo = (entry: string): boolean => entry.toLowerCase() === iosVideo.toLowerCase()

export interface DistributedMonitor {
  /** "Director" */
  role: string
  /** "Director Monitor" */
  label: string
  size: MonitorSize
  isHandheld: boolean
}

const monitor = /^(.*?)\s*\bmonitor(?:\s+([\d.]+)\s*(?:"|″|in\b)?)?(\s+handheld)?$/i

/** The monitor that an entry asks for; undefined for anything else. */
export function readDistributedMonitor(entry: unknown): DistributedMonitor | undefined {
  const match = monitor.exec(trimmedText(entry))
  if (!match) return undefined
  const role = match[1] ?? ''
  const isHandheld = Boolean(match[3])
  const isLarge = !isHandheld && Number(match[2]) > largestSmallMonitor
  return { role, label: `${role} Monitor`.trim(), size: isLarge ? 'large' : 'small', isHandheld }
}
