import { ownValue } from '@/shared/utils/plain'
import { type CatalogRow, catalogRows } from './catalogLookup'
import { getLoadedDeviceCatalog } from './deviceCatalogService'
import { type CategorySchema, deviceSchemas } from './deviceSchemas'
import { deviceValue } from './deviceValue'
import { specificationOf } from './stockFields'

const maxSuggestions = 30

function stockRows(category?: string): CatalogRow[] {
  const rows = [...catalogRows(getLoadedDeviceCatalog() ?? {}).values()]
  return category ? rows.filter((row) => row.category === category || row.subcategory === category) : rows
}

/** What the device editor knows of each category; suggestions come from the loaded catalogue. */
export const SchemaLoader = {
  getCategories: (): string[] => Object.keys(deviceSchemas),

  getCategorySchema: (category: string): CategorySchema | null =>
    (ownValue(deviceSchemas, category) as CategorySchema | undefined) ?? null,

  /** Attributes that any device of the category should have. */
  getCommonAttributes(category: string): string[] {
    const schema = SchemaLoader.getCategorySchema(category)
    return schema ? [...schema.required, ...schema.recommended] : []
  },

  getNestedGroupAttributes: (category: string, group: string): string[] => [
    ...((ownValue(SchemaLoader.getCategorySchema(category)?.groups, group) as string[] | undefined) ?? []),
  ],

  /** The parts of ports, mounts and the like, which are the same in each category; of other attributes none. */
  getPartNames(attribute: string): string[] {
    const groups = Object.values(deviceSchemas).map(({ groups }) => ownValue(groups, attribute))
    return [...((groups.find(Boolean) as string[] | undefined) ?? [])]
  },

  /** Attributes at "cameras", in a group ("cameras.power"), or of one model ("cameras.ARRI ALEXA 35"). */
  getAttributesForPath(path: string): string[] {
    const [category = '', ...rest] = path.split('.')
    const schema = SchemaLoader.getCategorySchema(category)
    if (!schema) return []
    const name = rest.join('.')
    if (Object.hasOwn(schema.groups, name)) return SchemaLoader.getNestedGroupAttributes(category, name)
    const model = stockRows(category).find(({ key }) => key === name)
    return [
      ...new Set([
        ...SchemaLoader.getCommonAttributes(category),
        ...schema.optional,
        ...(model ? Object.keys(specificationOf(model.row)) : []),
      ]),
    ]
  },

  /** Texts that stock devices of the category, or of all, have there; the most frequent first. */
  getAttributeSuggestions(category: string | undefined, attribute: string): string[] {
    const counts = new Map<string, number>()
    for (const { row } of stockRows(category)) {
      const value = deviceValue(row, attribute)
      for (const text of Array.isArray(value) ? value : [value]) {
        if (typeof text === 'string' && text) counts.set(text, (counts.get(text) ?? 0) + 1)
      }
    }
    return [...counts]
      .sort(([a, countA], [b, countB]) => countB - countA || a.localeCompare(b))
      .slice(0, maxSuggestions)
      .map(([text]) => text)
  },
}
