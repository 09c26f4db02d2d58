/*
 * Reads a camera setup out of a value of unknown shape: anything but a record gives undefined, and
 * fields not named here are left behind.
 */
import { isRecord } from '@/shared/utils/plain'
import { text } from '@/shared/utils/shape'
import type { CameraSetup } from '@/types'

/**
 * Filtering makes a new array, so the result shares none with the input: ['a', 3] becomes ['a'],
 * and a non-array becomes [].
 */
const texts = (value: unknown): string[] =>
  Array.isArray(value) ? value.filter((entry): entry is string => typeof entry === 'string') : []

/** The core devices of a package as a copy of their own. */
export function normalizeCameraSetup(value: unknown): CameraSetup | undefined {
  if (!isRecord(value)) return undefined
  return {
    camera: text(value.camera),
    monitor: text(value.monitor),
    wirelessTransmitter: text(value.wirelessTransmitter),
    distanceSensor: text(value.distanceSensor),
    batteryPlate: text(value.batteryPlate),
    battery: text(value.battery),
    batteryHotswap: text(value.batteryHotswap),
    fizMotors: texts(value.fizMotors),
    fizControllers: texts(value.fizControllers),
  }
}
