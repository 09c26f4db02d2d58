import { isRecord, ownValue } from '@/shared/utils/plain'
import { deviceValue } from './deviceValue'

const listOf = (value: unknown): unknown[] => {
  if (Array.isArray(value)) return value
  if (value) return [value]
  return []
}

/** The names in a list of ports, mounts or media: each a text or a record that names its type in one of `keys`. */
export const typesIn = (value: unknown, keys: readonly string[] = ['type']): string[] =>
  listOf(value).flatMap((entry) => {
    const named = isRecord(entry) ? keys.map((key) => ownValue(entry, key)).find(Boolean) : entry
    return listOf(named)
      .map((name) => (typeof name === 'string' ? name.trim() : ''))
      .filter(Boolean)
  })

export const portTypes = (device: unknown, field: string, keys?: readonly string[]): string[] =>
  typesIn(deviceValue(device, field), keys)

export const videoOutputs = (camera: unknown): string[] =>
  portTypes(camera, 'videoOutputs', ['type', 'portType'])

export const videoInputs = (device: unknown): string[] =>
  portTypes(device, 'videoInputs', ['portType', 'type'])

export const powerInputs = (device: unknown): string[] =>
  typesIn(ownValue(deviceValue(device, 'power'), 'input'))
