import { ownValue } from '@/shared/utils/plain'
import { text } from '@/shared/utils/shape'
import type { CatalogDevice, DeviceAttribute, DeviceCatalog, LibraryItem, OpenRecord } from '@/types'
import { formatDisplayName, getUnit } from './attributeNames'
import { attributeTypeOf } from './attributeValues'
import { type CatalogRow, catalogRows } from './catalogLookup'
import { loadDeviceCatalog } from './deviceCatalogService'
import { getAttributeCategory } from './deviceCategories'
import { readStockField, specificationOf } from './stockFields'

/** Labels by attribute: thousands of devices share a few dozen attributes. */
const labels = new Map<string, { displayName: string; unit: string; category: string }>()

function labelsOf(name: string) {
  let known = labels.get(name)
  if (!known) {
    known = {
      displayName: formatDisplayName(name),
      unit: getUnit(name),
      category: getAttributeCategory(name),
    }
    labels.set(name, known)
  }
  return known
}

/** A specification as the attributes of a library item, in its order. */
export const convertToStructuredAttributes = (specification: OpenRecord): DeviceAttribute[] =>
  Object.entries(specification).map(([name, value], sortOrder) => {
    const { displayName, unit, category } = labelsOf(name)
    const type = attributeTypeOf(value)
    return { id: `attr-${name}`, name, displayName, type, value, unit, category, sortOrder }
  })

const items = new WeakMap<CatalogDevice, LibraryItem>()

/** A row of the catalogue as a library item; the same one until the row changes. */
function convertCatalogDevice({ id, key, category, subcategory, row }: CatalogRow): LibraryItem {
  let item = items.get(row)
  if (!item) {
    item = {
      id,
      name: text(row.name) || key,
      category,
      subcategory: subcategory ?? (text(row.subcategory) || undefined),
      brand: text(row.brand),
      kNumber: readStockField(row, 'kNumber') as string | null,
      aliases: readStockField(row, 'aliases') as string[],
      attributes: convertToStructuredAttributes(specificationOf(row)),
      notes: text(row.notes),
      verified_source: text(row.verified_source),
      isStock: true,
      _doNotSync: true,
      _hasOverride: row._hasOverride === true,
      _overrideUpdatedAt: ownValue(row, '_overrideUpdatedAt') as string | undefined,
      stockValue: readStockField(row, 'stockValue') as number | null,
      countryOfOrigin: readStockField(row, 'countryOfOrigin') as string | null,
      isCase: readStockField(row, 'isCase') === true,
      photoUrl: readStockField(row, 'photoUrl') as string | null,
    }
    items.set(row, item)
  }
  return item
}

const placeholders = new Set(['', '-', 'none', 'n/a'])

/** The catalogue's devices as library items, in its order. */
export const toLibraryItems = (catalog: DeviceCatalog): LibraryItem[] =>
  [...catalogRows(catalog).values()]
    .map(convertCatalogDevice)
    .filter(({ name }) => !placeholders.has(name.trim().toLowerCase()))

/** The stock devices as shipped, without the user's changes. Never rejects. */
export const loadStockDevices = async (): Promise<LibraryItem[]> => toLibraryItems(await loadDeviceCatalog())
