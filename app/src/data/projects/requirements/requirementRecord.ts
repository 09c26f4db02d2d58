import { deepClone, isRecord, isSafeKey, ownValue } from '@/shared/utils/plain'
import type { OpenRecord, ProjectRequirements } from '@/types'

/** The requirements of a new project. Merge into a copy only: `readRequirements` makes one. */
export const defaultRequirements: ProjectRequirements = {
  cameraSpecs: { deliveryResolution: '', aspectRatio: [], baseFrameRate: '' },
  lenses: {
    manufacturer: '',
    series: '',
    selectedLenses: [],
    assignToPackages: false,
    assignDatePeriods: false,
  },
}

type Container = Record<string, unknown>

/**
 * Merges the source into the target in place. Lists replace lists, empty values count, and keys that reach a
 * prototype are left out.
 */
export function mergeRequirements(target: unknown, source: unknown): unknown {
  if (typeof source !== 'object' || source === null) return target
  const isSameKind = isRecord(target) || (Array.isArray(target) && Array.isArray(source))
  const base = (isSameKind ? target : Array.isArray(source) ? [] : {}) as Container
  for (const [key, value] of Object.entries(source)) {
    if (!isSafeKey(key)) continue
    base[key] = isRecord(value)
      ? mergeRequirements(base[key], value)
      : Array.isArray(value)
        ? [...value]
        : value
  }
  return base
}

/** The requirements as the tab shows them: what is stored over the defaults. */
export function readRequirements(stored: unknown): ProjectRequirements {
  const requirements = mergeRequirements(
    deepClone(defaultRequirements),
    isRecord(stored) ? stored : {},
  ) as ProjectRequirements
  const { lenses } = requirements
  // Where nothing says so, lenses with cameras are meant for these: the default must not take them away.
  if (lenses && ownValue(ownValue(stored, 'lenses'), 'assignToPackages') === undefined)
    lenses.assignToPackages = !!lenses.selectedLenses?.some((lens) => lens?.cameraPackageIds?.length)
  return requirements
}

/** A copy with the value at a path such as "lenses.selectedLenses.0.name"; only the way there is copied. */
export function setRequirementPath<T extends object>(record: T, path: string, value: unknown): T {
  const [key = '', ...rest] = path.split('.')
  const copy = (Array.isArray(record) ? [...record] : { ...record }) as Container
  if (!isSafeKey(key)) return record
  const child = copy[key]
  copy[key] = rest.length
    ? setRequirementPath(typeof child === 'object' && child !== null ? child : {}, rest.join('.'), value)
    : value
  return copy as T
}

/** The value at a path; undefined as soon as a step is missing. */
export function getRequirementPath(record: unknown, path: string): unknown {
  let value = record
  for (const key of path.split('.')) {
    if (typeof value !== 'object' || value === null || !Object.hasOwn(value, key)) return undefined
    value = (value as OpenRecord)[key]
  }
  return value ?? undefined
}
