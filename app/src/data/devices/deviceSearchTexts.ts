import { normalizeSearchText } from '@/shared/utils/searchUtils'
import type { LibraryItem } from '@/types'
import { deviceValue } from './deviceValue'

/** What is compared of a device: normalised, with a blank before and after each word. */
export interface SearchedDevice<Device = unknown> {
  device: Device
  name: string
  brand: string
  /** The name of the category, as one text that all its devices share. */
  category: string
  all: string
  /** Neighbouring words of the name as one: "D-Tap" is typed "dtap" too. */
  joined: string
  /** What is looked for as a whole word only: mounts, media, filter grades. */
  facts: string
}

export const withoutBrackets = (text: string) => text.replace(/[()[\]]/g, ' ')
export const withoutBlanks = (text: string) => text.replaceAll(' ', '')

/** "SmallHD" is found as "smallhd" and as "small hd". */
function formsOf(value: unknown): string {
  if (typeof value !== 'string') return ''
  const text = withoutBrackets(value)
  const parted = normalizeSearchText(text)
  const whole = normalizeSearchText(text.toLowerCase())
  return whole === parted ? whole : `${whole} ${parted}`
}

const textOf = (values: readonly unknown[]) => ` ${values.map(formsOf).filter(Boolean).join(' ')} `

function joinedWords(text: string): string {
  const words = text.trim().split(/ +/)
  return ` ${words.map((word, index) => `${word}${words[index + 1] ?? ''}${words[index + 2] ?? ''}`).join(' ')}`
}

const factNames = ['mountOptions', 'lensMount', 'lensType', 'supportedMedia', 'grades']

/** What the search reads of a device, for a worker: thousands of whole ones would take long to get there. */
export function searchedPartOf(device: LibraryItem): LibraryItem {
  const { id, name, brand, model, category, subcategory, details, kNumber, aliases } = device
  const facts = ['type', ...factNames].flatMap((key) => {
    const value = deviceValue(device, key)
    return value === undefined ? [] : [[key, value]]
  })
  return {
    id,
    name,
    brand,
    model,
    category,
    subcategory,
    details,
    kNumber,
    aliases,
    ...Object.fromEntries(facts),
  }
}

function factsOf(device: LibraryItem): string {
  const values = factNames.flatMap((name) => deviceValue(device, name) ?? [])
  const texts = values.map((value) => (value as { type?: unknown }).type ?? value)
  if (device.category === 'lenses') texts.push(/\d ?[-–] ?\d/.test(device.name) ? 'zoom' : 'prime')
  return textOf(texts)
}

/** What people call whole categories, beside their names on the screen. */
const otherNames: Readonly<Record<string, readonly string[]>> = {
  video: ['wireless transmitters', 'funksender', 'sender'],
  videoAssist: ['recorders', 'rekorder'],
}

/** The texts of all devices, and by the text of a category the names that it goes by. */
export function prepareSearch<Device extends LibraryItem>(
  devices: readonly Device[],
  categoryName: (category: string) => string,
) {
  const categoryTexts = new Map<string, string>()
  const kindNames = new Map<string, readonly string[]>()
  const categoryTextOf = ({ category = '', subcategory = '' }: Device): string => {
    const key = `${category}/${subcategory}`
    let text = categoryTexts.get(key)
    if (text === undefined) {
      const names = [category, subcategory]
        .filter(Boolean)
        .flatMap((id) => [id, categoryName(id), ...(otherNames[id] ?? [])])
        .map(normalizeSearchText)
      text = ` ${names.join(' ')} `
      categoryTexts.set(key, text)
      kindNames.set(
        text,
        names.map((name) => name.replace(/ies$/, 'y')),
      )
    }
    return text
  }
  const entries = devices.map((device): SearchedDevice<Device> => {
    const name = textOf([device.name])
    const brand = textOf([device.brand])
    const category = categoryTextOf(device)
    const others = [device.model, deviceValue(device, 'type'), device.details, device.kNumber]
    const all = `${name}${brand}${textOf([...others, ...(device.aliases ?? [])])}${category}`
    return { device, name, brand, category, all, joined: joinedWords(name), facts: factsOf(device) }
  })
  return { entries, kindNames }
}
