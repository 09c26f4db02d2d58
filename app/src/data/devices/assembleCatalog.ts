import type { DeviceCatalog, OpenRecord } from '@/types'

const isMap = (value: unknown): value is OpenRecord =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * Puts a value at a dotted path. An object over an object is merged into a new one, where new fields win;
 * anything else replaces what was there.
 */
export function registerDevice(catalog: DeviceCatalog, path: string, value: unknown): unknown {
  const segments = path.split('.')
  let table: OpenRecord = catalog
  for (const [index, segment] of segments.entries()) {
    if (segment === '__proto__' || segment === 'constructor' || segment === 'prototype')
      throw new Error(`Unsafe key in path: '${segment}'`)
    const current = Object.hasOwn(table, segment) ? table[segment] : undefined
    if (index === segments.length - 1) {
      table[segment] =
        isMap(current) && (isMap(value) || value === null) ? { ...current, ...(value ?? {}) } : value
    } else if (isMap(current)) {
      table = current
    } else {
      const created: OpenRecord = {}
      table[segment] = created
      table = created
    }
  }
  return table[segments.at(-1) as string]
}

/**
 * One catalogue from the files of the `catalog` folder. Each holds one table under its category, or one group
 * of `accessories`. The page's static file and the module in memory are both built with it.
 * The build reads this file as it is: it can import nothing but types.
 */
export function assembleCatalog(
  categories: readonly string[],
  files: readonly OpenRecord[],
  catalog: DeviceCatalog = {},
): DeviceCatalog {
  for (const category of [...categories, 'recordingMediaBrands', 'recordingMediaSizes']) {
    for (const file of files) {
      if (!Object.hasOwn(file, category)) continue
      const content = file[category]
      if (category !== 'accessories') registerDevice(catalog, category, content)
      else {
        for (const [group, table] of Object.entries(content as OpenRecord))
          registerDevice(catalog, `accessories.${group}`, table)
      }
    }
  }
  registerDevice(catalog, 'gearList.media', Object.keys((catalog.media as OpenRecord | undefined) ?? {}))
  return catalog
}
