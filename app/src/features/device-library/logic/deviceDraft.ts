import {
  type AttributeInput,
  attributeTypeOf,
  deviceTemplateService,
  isFactName,
  isReservedName,
  SchemaLoader,
} from '@/data/devices'
import { limits } from '@/data/recordCheck'
import { isRecord, isSafeKey } from '@/shared/utils/plain'
import { readQuantity } from '@/shared/utils/quantity'
import type { DeviceAttribute, LibraryItem, OpenRecord } from '@/types'
import { isKnown } from './deviceFacts'
import { type Sockets, socketNames, socketsOf, withSockets } from './powerSockets'

/** An attribute while it is edited: numbers and lists are the text that somebody types. */
export interface DraftAttribute {
  attribute: DeviceAttribute
  input: AttributeInput
  /** Ports and mounts are records, everything else is a text; "" is not known. */
  draft: string | OpenRecord[]
}

export interface DeviceDraft {
  device: LibraryItem
  attributes: DraftAttribute[]
  /** The replacement value as text. */
  stockValue: string
}

export type DraftFault = 'noName' | 'badName' | 'noGroup' | 'badNumber' | 'tooLong'

const inputOfType = { boolean: 'boolean', number: 'number', array: 'tags', string: 'text' } as const

function inputOf({ name, type, value }: DeviceAttribute): AttributeInput {
  if (Array.isArray(value) && value.some(isRecord)) return 'object'
  const { input } = deviceTemplateService.getAttributeConfig(name)
  // Files bring ports as plain words; and nobody types the tables of the catalogue.
  const isOfWords = input === 'object' && (isKnown(value) || !SchemaLoader.getPartNames(name).length)
  const isNoSwitch = input === 'boolean' && isKnown(value) && type !== 'boolean'
  // What users named themselves is known by its value alone.
  return input === 'text' || isOfWords || isNoSwitch ? inputOfType[type] : input
}

function draftOf(input: AttributeInput, value: unknown): DraftAttribute['draft'] {
  if (input === 'object') return Array.isArray(value) ? value.filter(isRecord) : []
  if (Array.isArray(value)) return value.join(', ')
  return value === null || value === undefined ? '' : String(value)
}

export function draftAttribute(attribute: DeviceAttribute): DraftAttribute {
  const input = inputOf(attribute)
  return { attribute, input, draft: draftOf(input, attribute.value) }
}

/** An attribute that has no value yet. */
export function emptyAttribute(name: string, displayName?: string): DeviceAttribute {
  const config = deviceTemplateService.getAttributeConfig(name)
  const { type, unit, category } = config
  return {
    id: `attr-${name}`,
    name,
    displayName: displayName || config.displayName,
    type,
    unit,
    category,
    value: '',
  }
}

const isEmpty = ({ draft }: DraftAttribute) => draft.length === 0

/** Whether an emptied attribute has to stay, as it hides what the catalogue says there. */
export const hidesCatalog = (
  { isStock, stockDeviceId }: LibraryItem,
  { attribute }: DraftAttribute,
): boolean => Boolean(isStock || stockDeviceId) && 'sortOrder' in attribute

/** Adds what is worth knowing of the category and drops the empty attributes of the one before. */
export function withCategoryAttributes(
  attributes: readonly DraftAttribute[],
  device: LibraryItem,
): DraftAttribute[] {
  const { category = '', subcategory = '' } = device
  // Some groups, such as chargers, have attributes of their own.
  const known = SchemaLoader.getCategorySchema(subcategory) ? subcategory : category
  const schema = SchemaLoader.getCategorySchema(known)
  const sockets = schema?.groups.power && !device.isStock ? socketNames : []
  const common = [...SchemaLoader.getCommonAttributes(known), ...sockets].filter((name) => name !== 'brand')
  const kept = attributes.filter(
    (entry) => !isEmpty(entry) || common.includes(entry.attribute.name) || hidesCatalog(device, entry),
  )
  const names = new Set(kept.map(({ attribute }) => attribute.name))
  const missing = common.filter((name) => !names.has(name))
  return [...kept, ...missing.map((name) => draftAttribute(emptyAttribute(name)))]
}

/** The power sockets of an own device. Those of a stock device are the catalogue's alone. */
const draftSockets = (device: LibraryItem): DraftAttribute[] =>
  device.isStock
    ? []
    : Object.entries(socketsOf(device)).map(([name, value]) =>
        draftAttribute({ ...emptyAttribute(name), value }),
      )

export const toDraft = (device: LibraryItem): DeviceDraft => ({
  device,
  attributes: withCategoryAttributes(
    [...(device.attributes ?? []).map(draftAttribute), ...draftSockets(device)],
    device,
  ),
  stockValue: device.stockValue === null || device.stockValue === undefined ? '' : String(device.stockValue),
})

export const hasBadNumber = ({ input, draft }: DraftAttribute): boolean =>
  input === 'number' && typeof draft === 'string' && draft.trim() !== '' && readQuantity(draft) === undefined

/** A part with a field as somebody types it. What followed from the old size of a sensor mode goes with that. */
export function withPartField(part: OpenRecord, name: string, text: string): OpenRecord {
  const { diagonalMm, aspectRatio, ...rest } = part
  const kept = name === 'widthMm' || name === 'heightMm' ? rest : part
  return { ...kept, [name]: text }
}

/** Sizes are numbers, as in the catalogue. */
const withSizes = (part: OpenRecord): OpenRecord =>
  Object.fromEntries(
    Object.entries(part).map(([name, value]) => [
      name,
      typeof value === 'string' && name.endsWith('Mm') ? (readQuantity(value) ?? '') : value,
    ]),
  )

function draftValue({ input, draft, attribute }: DraftAttribute): unknown {
  if (typeof draft !== 'string')
    return draft.filter((part) => Object.values(part).some(Boolean)).map(withSizes)
  const text = draft.trim()
  if (!text) return ''
  if (input === 'number') return readQuantity(text) ?? attribute.value
  if (input === 'boolean') return text === 'true'
  if (input === 'tags' || input === 'multiselect') {
    return text
      .split(',')
      .map((part) => part.trim())
      .filter(Boolean)
  }
  return text
}

const grouped = ['fiz', 'accessories']

/** What keeps the draft from being saved. */
export function faultOf({ device, attributes, stockValue }: DeviceDraft): DraftFault | undefined {
  if (!device.name.trim()) return 'noName'
  if (isReservedName(device.name.trim())) return 'badName'
  if (!device.isStock && grouped.includes(device.category ?? '') && !device.subcategory) return 'noGroup'
  if (attributes.some(hasBadNumber) || (stockValue.trim() && readQuantity(stockValue) === undefined))
    return 'badNumber'
  // Other devices would refuse the whole library.
  if ((device.details?.length ?? 0) > limits.longText) return 'tooLong'
  return undefined
}

const socketsFrom = (entries: readonly DraftAttribute[]): Sockets =>
  Object.fromEntries(
    socketNames.map((name) => {
      const entry = entries.find(({ attribute }) => attribute.name === name)
      return [name, entry ? (draftValue(entry) as OpenRecord[]) : []]
    }),
  )

/** The device as it was edited. */
export function fromDraft({ device, attributes, stockValue }: DeviceDraft): LibraryItem {
  const isSocket = ({ attribute }: DraftAttribute) => socketNames.includes(attribute.name)
  const facts = attributes.filter((entry) => !isSocket(entry))
  const edited = facts.flatMap((entry, sortOrder): DeviceAttribute[] => {
    const value = draftValue(entry)
    const isGone = value === '' || (Array.isArray(value) && value.length === 0)
    if (isGone && !hidesCatalog(device, entry)) return []
    const type = isGone ? entry.attribute.type : attributeTypeOf(value)
    return [{ ...entry.attribute, value, type, sortOrder }]
  })
  return {
    ...(device.isStock ? device : withSockets(device, socketsFrom(attributes.filter(isSocket)))),
    name: device.name.trim(),
    brand: device.brand?.trim() ?? '',
    stockValue: readQuantity(stockValue) ?? null,
    attributes: edited,
  }
}

/** The key under which a typed name is kept: "Rain cover" is "rainCover", and "Power", which is taken, "ownPower". */
export function attributeNameOf(text: string): string | undefined {
  const [first = '', ...rest] = text
    .normalize('NFKD')
    .replace(/\p{M}/gu, '')
    .split(/[^\p{L}\p{N}]+/u)
    .filter(Boolean)
  const name = [
    first.toLowerCase(),
    ...rest.map((word) => word[0]?.toUpperCase() + word.slice(1).toLowerCase()),
  ].join('')
  if (!name || !isSafeKey(name)) return undefined
  return isFactName(name) ? name : `own${name[0]?.toUpperCase()}${name.slice(1)}`
}
