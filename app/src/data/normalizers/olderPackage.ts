import { isRecord } from '@/shared/utils/plain'
import { list, record, withFields } from '@/shared/utils/shape'
import type { CameraPackage } from '@/types'
import { normalizeCameraPackage } from './cameraPackageNormalizer'

/** The package's lists of records are left out: a text is none. */
const { storageMedia, specialSetups, setupTransitions, matteboxFilter, userButtons, ...packageShape } =
  normalizeCameraPackage({})

/** A value of the wrong type in the type that its place has, where it says the same in both. */
function asIn(expected: unknown, value: unknown): unknown {
  if (isRecord(expected) && isRecord(value)) {
    const known = Object.keys(value).filter((key) => Object.hasOwn(expected, key))
    return withFields(value, Object.fromEntries(known.map((key) => [key, asIn(expected[key], value[key])])))
  }
  if (typeof expected === 'string') return typeof value === 'number' ? String(value) : value
  if (typeof value !== 'string' || !value.trim()) return value
  if (Array.isArray(expected)) return [value]
  const number = Number(value.replace(',', '.'))
  return expected === null && Number.isFinite(number) ? number : value
}

/** Older forms wrote frame rates as texts and one choice where there can be several now. */
export function readOlderPackage(stored: CameraPackage): CameraPackage {
  const cameraPackage = asIn(packageShape, stored) as CameraPackage
  const receivers: unknown = cameraPackage.videoDistribution
  if (!Array.isArray(receivers) || !receivers.length) return cameraPackage
  // Who gets the picture is one of the monitoring requirements now.
  const monitoring = record(cameraPackage.monitoring)
  const videoDistribution = [...new Set([...list(monitoring.videoDistribution), ...receivers])]
  return { ...cameraPackage, monitoring: { ...monitoring, videoDistribution } }
}
